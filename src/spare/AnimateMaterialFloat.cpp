/*
 * Lists the fields of AnimateMaterialFloat for the component system.
 */
#include "spare/AnimateMaterialFloat.h"

COMPONENT_FIELDS(AnimateMaterialFloat, m_ImageRef, FloatPropertyName, TargetValue)
