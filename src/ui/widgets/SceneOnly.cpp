// Widgets that only scene files name. Somebody has to include them, or no scene could have one.
#include "ui/texts/LMToolTip.h"
#include "ui/widgets/AnimateMaterialFloat.h"
#include "ui/widgets/HoverToggle.h"
#include "ui/widgets/LMParticleTouch.h"
