#include "ui/widgets/HoverToggle.h"

COMPONENT_FIELDS(HoverToggle, toolTipObject)
