/*
 * Lists the tooltip field of HoverToggle for the component system.
 */
#include "spare/HoverToggle.h"

COMPONENT_FIELDS(HoverToggle, toolTipObject)
