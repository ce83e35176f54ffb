#include "engine/motion/AnimViewBehaviours.h"  // so that motion files find them
