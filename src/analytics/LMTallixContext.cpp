/*
 * Reads device ids and the attribution id afresh on each call, and gives an empty text where none
 * is found.
 */
#include "analytics/LMTallixContext.h"

#include "analytics/attribution/AttributionSdk.h"
#include "engine/base/Log.h"

LMTallixContext::LMTallixContext(engine::Handle<CasualGame> game, std::function<Player()> getPlayer, Facts facts)
    : RuntimeContext(std::move(facts)), m_game(std::move(game)), m_getPlayer(std::move(getPlayer)) {}

LMTallixContext::Text LMTallixContext::GetDeviceIdentifier(const std::string& name) const {
  auto* value = m_vexoDevice.Identifiers().Find(name);
  return value ? Text(*value) : Text();
}

LMTallixContext::Text LMTallixContext::GetAdjustId() const {
  std::string id;
  // Where no SDK is set, getAdid is empty and id stays "".
  if (auto& getAdid = AttributionSdk::Get().getAdid) engine::Guard("attribution", [&] { id = getAdid(); });
  return id;
}
