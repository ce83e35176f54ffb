// Tells the attribution service what the player did, and keeps what it says about the install. Nothing is sent before
// the player has an id.
#pragma once
#include "analytics/attribution/AttributionSdk.h"
#include "engine/scene/Component.h"

class VexoAdjust : public engine::Component {
  COMPONENT(VexoAdjust, engine::Component)
 public:
  using Texts = AttributionEvent::Texts;
  static constexpr const char* ADJUST_PAID_ATTRIBUTION_ITEM = "adjust_paid_attribution_item";

  virtual void Initialize(std::function<std::string()> getUserID);
  virtual void OnAttributionChanged(const Texts& attribution);  // what is known once stays
  virtual std::string GetAppToken() { return ""; }              // none: the one that the scene sets
  virtual std::string GetRevenueEventString() { return ""; }

  void RegisterEvent(int eventID, const std::string& adjustEventID);
  void SendAdjustEvent(int ownEventID, const Texts& partnerParameters = {});
  void SendAdjustRevenueEvent(const std::string& transactionId, double currencyAmount, const std::string& currencyCode);
  void ClearGpdrData();  // asks the service to forget this player
  const Texts& GetAttributionDictionary() const { return m_attributionDictionary; }

 protected:
  void OnWake() override;

 private:
  void SendAdjustEvent(AttributionEvent event);

  std::string m_appToken;
  bool m_sendInBackground = false;
  bool m_eventBuffering = false;
  bool m_launchDeferredDeeplink = true;
  engine::OrderedMap<int, std::string> adjustEvents;  // the service's tokens by our own numbers
  std::function<std::string()> m_GetUserID;
  Texts m_attributionDictionary;
};
