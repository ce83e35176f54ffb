// Where every feature reports what happened. Nothing is answered and nothing ever fails here:
//
//   game->m_tallixController->LogGenericEvent("dauber", "equip", CLogStringData("new_dauber", reference));
//
// It drives the delivery itself, which goes on from what the last run left unsent.
#pragma once
#include <functional>
#include <memory>

#include "analytics/delivery/Tallix.h"
#include "analytics/delivery/TallixController.h"
#include "analytics/events/AdEvents.h"
#include "analytics/events/TransactionEvents.h"
#include "analytics/records/CasualTallixData.h"
#include "refdata/records/VexoPaymentProduct.h"

// Declared and not included, as this header uses both types only by reference or as the element of
// a vector passed by reference.
class CasualGame;
struct ABTestGroup;

// The methods differ in the event they build and share the way out through Send. The object owns
// both the controller and the Tallix object that works with it.
class CasualTallix : public VexoController {
 public:
  using Text = Tallix::Text;
  using Data = CasualTallixData;
  // Tells the attribution service of a purchase.
  using SendRevenueEvent =
      std::function<void(const std::string& transactionId, double amount, const std::string& currencyCode)>;

  // Takes over the context and passes it on to m_tallix. The metrics controller stays a plain
  // pointer that isn't deleted here. sendRevenueEvent may be left empty; purchases are then
  // reported as events only.
  CasualTallix(CasualGame& game, std::unique_ptr<Tallix::RuntimeContext> context, std::string softCurrencyName,
               std::string hardCurrencyName, MetricsController* metricsController,
               SendRevenueEvent sendRevenueEvent = {});
  ~CasualTallix() override;
  // Only passes the time on to the controller, so it has to be called for as long as events are to
  // be delivered.
  void Update(float deltaTime) override;
  // Asks for a batch now, without waiting for an Update.
  void ForceDispatch() { m_tallixController.DispatchBatch(); }
  void SaveToDisk() { m_tallixController.SaveToDisk(); }  // what the next run will send

  // The way for events without a type of their own; the keys of the payload become fields of the
  // event.
  void LogGenericEvent(const std::string& type, const std::string& name, const Data& payload = {});
  void BadLegacyLogGenericEvent(const std::string& type, const std::string& name, const engine::JsonValue& map);
  void LogSceneLoad(const Data& report = {}) { LogGenericEvent("application", "scene_load", report); }
  // The loading name becomes the event's name, under the type "application".
  void LogLoadingEvent(const std::string& loadingName, const Data& report = {}) {
    LogGenericEvent("application", loadingName, report);
  }
  // Builds the same event as LogLoadingEvent does for the same arguments, so only the name given
  // can tell a download from a load.
  void LogDownloadEvent(const std::string& loadingName, const Data& report = {}) {
    LogGenericEvent("application", loadingName, report);
  }
  void LogAssetDownloaded(const Data& bundleData = {}) { LogGenericEvent("assets", "bundle_download", bundleData); }

  // ---------- the program
  void LogAppInstall();  // leaves at once
  // Reports the install without forcing a dispatch; LogAppInstall does both.
  void LogApplicationInstall();
  void LogApplicationOpen();
  // Give the id from before the change. An empty or missing one marks the user as new.
  void LogUserIDChange(const Text& originalUserId);
  // Not the same as LogUserIDChange with an empty id, which reports a new user.
  void LogApplicationUpdateUserId();
  void LogApplicationTagInstallSource(const Text& sourceType, const Text& trackerName, const Text& network,
                                      const Text& campaign, const Text& adGroup, const Text& creative,
                                      const Text& clickLabel);
  void LogAppCrashRecovery(engine::DateTime crashDateTime, const Text& lastSceneView);
  void LogAppCrashSignal(engine::DateTime crashDateTime, const Text& stackTrace);
  void LogEventLoadStart(const Text& name);
  void LogEventLoadEnd(const Text& name);
  void LogFacebookConnect(const Text& firstName, const Text& lastName, const Text& name, const Text& gender,
                          const Text& id, const Text& locale, const Text& ageRangeMin, const Text& email,
                          const Text& timezone);
  // Sends one event for the whole list, not one for each group.
  void LogABAssignments(const std::vector<ABTestGroup>& testGroups);

  // ---------- rounds, by their id
  void LogGameStart(const std::string& matchId, const Data& payload = {});
  void LogGameEnd(const std::string& matchId, const Data& payload = {});
  // Another name for LogGameStart, with the same event. Call one of the two for a round, or its
  // start is reported twice.
  void LogMatchStart(const std::string& matchId, const Data& payload = {}) { LogGameStart(matchId, payload); }
  void LogMatchEnd(const std::string& matchId, const Data& payload = {}) { LogGameEnd(matchId, payload); }

  // ---------- the player's things; the two currencies become transactions of their own kind
  void LogItemTransaction(const std::string& eventName, const std::string& itemName, int delta, int previousAmount,
                          const Text& sourceSink, const Text& txSeq);
  // Sends what it is given as an item, without looking for the two currencies.
  void LogItemTransaction(const std::string& eventName, const Text& itemName, Tallix::TransactionType type,
                          std::int64_t quantity, std::int64_t amountBeforeEvent, const Text& sourceSink,
                          const Text& txSeq);
  // The int overload of LogItemTransaction ends here too when the item is a currency.
  void LogCurrencyTransaction(Tallix::Currency currency, std::int64_t delta, const std::string& eventName,
                              const Text& sourceSink, const Text& txSeq);

  // ---------- ads
  void LogAdStart(const Text& adId, const Text& provider, Tallix::AdType adType,
                  const Tallix::EventValue& placementState, const Text& actionName);
  // The action name decides whether the ad counts as a success, a cancel or a failure. The
  // quantity is reported only if the currency is one of the game's two.
  void LogAdComplete(const Text& adId, const Text& provider, Tallix::AdType adType,
                     const Tallix::EventValue& placementState, const Text& actionName, const Text& currency,
                     const Text& quantity);

  // ---------- purchases, step by step; none of them needs a product or a payload
  void LogPurchaseRequest(const Text& vexoTransactionId, const Text& vendorId, const VexoPurchasePayload* payload,
                          double usdPrice);
  // Success also tells the attribution service, if there is a product. Without a product the price
  // is reported as -1. The entries of extraData become further fields.
  void LogPurchaseComplete(VexoPurchaseResult result, const VexoPaymentProduct* product,
                           const engine::JsonValue& extraData = {});
  // Without a product the price is 0 here, not -1 as in the other steps that take a product.
  void LogPurchaseFailure(const Text& reason, const Text& providerTransactionId, const VexoPaymentProduct* product);
  void LogIAPProviderPurchaseRequest(const VexoPaymentProduct* product);
  void LogIAPProviderPurchaseComplete(VexoPaymentValidationResult validationResult, const VexoPaymentProduct* product);
  // Takes plain texts, as there is no product to read them from.
  void LogIAPOrphanedProduct(const Text& providerTransactionId, const Text& receipt, const Text& vendorId);
  void LogPaymentValidationStart(const Text& vendorId, const VexoPurchasePayload* payload, const Text& transactionId,
                                 const Text& receipt, bool isRetry);
  // The result chooses the event's name and is also a field of it.
  void LogPaymentValidationCompleted(VexoPaymentValidationResult validationResult, const Text& vendorId,
                                     const VexoPurchasePayload* payload, const Text& transactionId, const Text& receipt,
                                     bool isRetry);

 private:
  // The last step of all Log methods. It takes an rvalue, as an event is built for one sending.
  void Send(Tallix::BaseEvent&& event, const Data& payload = {});
  void SendPurchaseStep(const std::string& name, const std::vector<Data::Pair>& data);

  // Compared with item names and ad currencies by their exact text.
  const std::string m_softCurrencyName;  // item references
  const std::string m_hardCurrencyName;
  // May be empty, so it is tested before it is called.
  const SendRevenueEvent m_sendRevenueEvent;
  Tallix::TallixController m_tallixController;
  // Declared after the controller it is given, so that it is destroyed first.
  std::unique_ptr<Tallix::Tallix> m_tallix;
};
