#include "engine/scene/Arranger.h"

#include "engine/base/Log.h"
#include "engine/scene/World.h"

namespace engine {

COMPONENT_FIELDS(Arranger)

std::vector<Handle<Arranger>> Arranger::s_stale;
bool Arranger::s_arranging = false;

void Arranger::OnEnable() {
  ++GetObject().m_arrangers;
  MarkAll(GetObject());
}
void Arranger::OnDisable() { --GetObject().m_arrangers; }

void Arranger::MarkAll(const Object& object) {
  for (auto& component : object.GetComponents()) {
    auto* arranger = dynamic_cast<Arranger*>(component.get());
    if (!arranger || !arranger->IsRunning() || std::exchange(arranger->m_stale, true)) continue;
    s_stale.push_back(arranger);
    World::NoteChange();
  }
}

void Arranger::RunStale() {
  s_arranging = true;
  // One makes others stale: a text its row, a row its column. Two that never agree must not hold up the game.
  constexpr std::size_t kMost = 100'000;
  for (std::size_t i = 0; i < s_stale.size(); ++i) {
    auto arranger = s_stale[i];
    if (!arranger) continue;
    arranger->m_stale = false;
    if (i >= kMost) continue;
    if (i == kMost - 1) LogError("{}: its layout finds no end", arranger->GetObject().GetName());
    if (arranger->IsRunning()) Guard(arranger->GetObject().GetName(), [&] { arranger->Arrange(); });
  }
  s_stale.clear();
  s_arranging = false;
}

}  // namespace engine
