#include "ui/widgets/AnimateMaterialFloat.h"

COMPONENT_FIELDS(AnimateMaterialFloat, m_ImageRef, FloatPropertyName, TargetValue)
