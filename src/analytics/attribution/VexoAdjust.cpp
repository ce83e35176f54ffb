/*
 * Passes game events to the attribution SDK and collects the attribution that it reports.
 * Initialize stores the getter of the user id and starts the SDK, while RegisterEvent maps the
 * game's event numbers to tokens. Both public send methods check their input, build an
 * AttributionEvent and end in the private SendAdjustEvent. That one reads the user id anew for
 * each event, and drops the event if there is none.
 */
#include "analytics/attribution/VexoAdjust.h"

#include "engine/base/Log.h"
#include "engine/scene/World.h"

COMPONENT_FIELDS(VexoAdjust, m_appToken, m_sendInBackground, m_eventBuffering, m_launchDeferredDeeplink)

void VexoAdjust::OnWake() {
  engine::World::Get().Keep(GetObject());
  // A token from an override replaces the scene's one. This has to happen before Initialize, which
  // copies m_appToken into the SDK's settings.
  if (auto token = GetAppToken(); !token.empty()) m_appToken = token;
}

void VexoAdjust::Initialize(std::function<std::string()> getUserID) {
  m_GetUserID = std::move(getUserID);
  auto& sdk = AttributionSdk::Get();
  if (!sdk.start) return;
  engine::Guard("VexoAdjust", [&] {
    sdk.start({.appToken = m_appToken,
               .sendInBackground = m_sendInBackground,
               .eventBuffering = m_eventBuffering,
               .launchDeferredDeeplink = m_launchDeferredDeeplink,
               .onAttributionChanged = engine::Bind(this, [this](const Texts& news) { OnAttributionChanged(news); })});
  });
}

void VexoAdjust::OnAttributionChanged(const Texts& attribution) {
  for (auto* key : {"network", "adgroup", "campaign", "creative", "clickLabel", "trackerName", "trackerToken"}) {
    auto* value = attribution.Find(key);
    // The first text for a key stays: after "a" for network, a later "b" is ignored. An empty text
    // doesn't take the place, so a later one can still fill it.
    if (value && !value->empty() && !m_attributionDictionary.contains(key)) m_attributionDictionary[key] = *value;
  }
}

void VexoAdjust::RegisterEvent(int eventID, const std::string& adjustEventID) {
  // The first registration of a number stands; a second one is logged and ignored.
  if (adjustEvents.contains(eventID))
    return engine::LogError("Error adjust eventID already exists: {} {}", eventID, adjustEventID);
  adjustEvents[eventID] = adjustEventID;
}

void VexoAdjust::SendAdjustEvent(int ownEventID, const Texts& partnerParameters) {
  auto* token = adjustEvents.Find(ownEventID);
  if (!token) return engine::LogWarning("Couldn't find definition for AdjustEvent: {}", ownEventID);
  // RegisterEvent accepts an empty token, so it comes to light only here, on sending.
  if (token->empty()) return engine::LogError("Error invalid ajdust event string for: {}", ownEventID);
  AttributionEvent event{.token = *token};
  for (auto& [name, value] : partnerParameters)
    if (!value.empty()) event.partnerParameters[name] = value;
  SendAdjustEvent(std::move(event));
}

void VexoAdjust::SendAdjustRevenueEvent(const std::string& transactionId, double currencyAmount,
                                        const std::string& currencyCode) {
  std::string token = GetRevenueEventString();
  if (token.empty())
    return engine::LogWarning("Cannot Log Adjust Revenue Event, as no Adjust Event string was defined");
  if (transactionId.empty() || currencyCode.empty())
    return engine::LogError("Failed To Send Adjust Revenue Event due to incomplete transaction data.");
  SendAdjustEvent(
      {.token = token, .revenue = currencyAmount, .currency = currencyCode, .transactionId = transactionId});
}

void VexoAdjust::SendAdjustEvent(AttributionEvent event) {
  engine::Guard("VexoAdjust", [&] {
    std::string userId = m_GetUserID ? m_GetUserID() : "";
    auto& sdk = AttributionSdk::Get();
    if (userId.empty() || !sdk.trackEvent) return;
    event.callbackParameters["user_id"] = userId;
    sdk.trackEvent(event);
  });
}

void VexoAdjust::ClearGpdrData() {
  auto& sdk = AttributionSdk::Get();
  if (sdk.forgetMe) engine::Guard("VexoAdjust", sdk.forgetMe);
}
