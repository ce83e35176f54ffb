/*
 * Names the component field m_Lifetime; the methods are defined in VFXController.cpp.
 */
#include "screens/round/effects/VisualEffect.h"

COMPONENT_FIELDS(VisualEffect, m_Lifetime)
