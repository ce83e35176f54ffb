/*
 * Lists Tooltip as the one field of the LMToolTip component.
 */
#include "ui/texts/LMToolTip.h"

COMPONENT_FIELDS(LMToolTip, Tooltip)
