#include "analytics/LMTallixContext.h"

LMTallixContext::LMTallixContext(engine::Handle<CasualGame> game, std::function<Player()> getPlayer, Facts facts)
    : RuntimeContext(std::move(facts)), m_game(std::move(game)), m_getPlayer(std::move(getPlayer)) {}

LMTallixContext::Text LMTallixContext::GetDeviceIdentifier(const std::string& name) const {
  auto* value = m_vexoDevice.Identifiers().Find(name);
  return value ? Text(*value) : Text();
}
