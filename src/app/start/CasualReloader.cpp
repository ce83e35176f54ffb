#include "app/start/CasualReloader.h"

#include "engine/scene/World.h"

void CasualReloader::OnStart() { engine::World::Get().LoadScene(BootstrapScene); }
