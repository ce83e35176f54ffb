/*
 * Lists the tooltip field of LMToolTip for the component system.
 */
#include "spare/LMToolTip.h"

COMPONENT_FIELDS(LMToolTip, Tooltip)
