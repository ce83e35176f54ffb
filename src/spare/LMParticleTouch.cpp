/*
 * Lists the particle field of LMParticleTouch for the component system.
 */
#include "spare/LMParticleTouch.h"

#include "engine/scene/SceneFile.h"

COMPONENT_FIELDS(LMParticleTouch, m_TouchParticles)
