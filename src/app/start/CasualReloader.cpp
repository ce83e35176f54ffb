/*
 * Loads the scene named in BootstrapScene as soon as it starts.
 */
#include "app/start/CasualReloader.h"

#include "engine/scene/World.h"

COMPONENT_FIELDS(CasualReloader, BootstrapScene)

void CasualReloader::OnStart() { engine::World::Get().LoadScene(BootstrapScene); }
