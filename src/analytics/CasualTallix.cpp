/*
 * Turns the game's calls into typed events and passes them on for delivery. Each Log method builds
 * an event, some add further fields, and all end in the private Send, which adds the payload and
 * hands the event to m_tallix inside a guard. The constructor sets up m_tallixController and gives
 * it to m_tallix; after that, Update and ForceDispatch act on the controller directly. Items and
 * ad rewards are compared with the two currency names, as those are reported differently.
 */
#include "analytics/CasualTallix.h"

#include "analytics/CasualTime.h"
#include "analytics/events/ApplicationEvents.h"
#include "analytics/events/MatchEvents.h"
#include "analytics/events/TestEvents.h"
#include "core/CasualGame.h"
#include "core/device/CasualEnvironment.h"
#include "engine/base/Log.h"
#include "refdata/TornelController.h"

using namespace Tallix;

// The order of the steps matters: the controller is initialized before m_tallix is built with it,
// and the content is loaded only when m_tallix exists.
CasualTallix::CasualTallix(CasualGame& game, std::unique_ptr<RuntimeContext> context, std::string softCurrencyName,
                           std::string hardCurrencyName, MetricsController* metricsController,
                           SendRevenueEvent sendRevenueEvent)
    : m_softCurrencyName(std::move(softCurrencyName)),
      m_hardCurrencyName(std::move(hardCurrencyName)),
      m_sendRevenueEvent(std::move(sendRevenueEvent)),
      m_tallixController(metricsController) {
  m_tallixController.Initialize();
  m_tallixController.SetMinimumSaveInterval(60);
  // The leading :: is needed. With the using directive above, a plain Tallix could mean the
  // namespace or the class inside it.
  m_tallix = std::make_unique<::Tallix::Tallix>(std::move(context), false, m_tallixController,
                                                game.m_environment->tallixServiceUrl, game.m_environment->tallixAPIKey,
                                                100, std::make_unique<CasualTime>(&game));
  m_tallixController.LoadContent();
}
CasualTallix::~CasualTallix() = default;

void CasualTallix::Update(float deltaTime) { m_tallixController.Update(deltaTime); }

void CasualTallix::Send(BaseEvent&& event, const Data& payload) {
  // Copying the payload stands inside the guard too, so that trouble with a single value is
  // handled like trouble in sending.
  engine::Guard("CasualTallix", [&] {
    // These keys come after the fields that the Log method has already put on the event.
    for (auto& key : payload.GetKeys()) event.AddEventData(key, payload.GetData(key));
    m_tallix->Send(event);
  });
}

void CasualTallix::LogGenericEvent(const std::string& type, const std::string& name, const Data& payload) {
  Send(GenericEvent(type, name), payload);
}

// Takes a JSON map in place of Data. Only the top level is walked; a nested value is handed on
// whole under its key.
void CasualTallix::BadLegacyLogGenericEvent(const std::string& type, const std::string& name,
                                            const engine::JsonValue& map) {
  GenericEvent event(type, name);
  for (auto& [key, value] : map.items()) event.AddEventData(key, value);
  Send(std::move(event));
}

// ---------- the program

void CasualTallix::LogAppInstall() {
  LogApplicationInstall();
  // Must follow the event, or the batch would be dispatched without it.
  ForceDispatch();
}
void CasualTallix::LogApplicationInstall() { Send(ApplicationInstall()); }
void CasualTallix::LogApplicationOpen() { Send(ApplicationOpen()); }

void CasualTallix::LogUserIDChange(const Text& originalUserId) {
  // A missing old id and an empty one both mean a new user: "" gives true, "abc" gives false.
  bool isNew = originalUserId.value_or("").empty();
  // Send takes only an rvalue, so the result of the chained setter is moved.
  Send(std::move(ApplicationUpdateUserId(isNew).SetOldUserId(originalUserId)));
}
// Reports a change without the old id, and never as a new user.
void CasualTallix::LogApplicationUpdateUserId() { Send(ApplicationUpdateUserId(false)); }

void CasualTallix::LogApplicationTagInstallSource(const Text& sourceType, const Text& trackerName, const Text& network,
                                                  const Text& campaign, const Text& adGroup, const Text& creative,
                                                  const Text& clickLabel) {
  Send(ApplicationTagInstallSource(sourceType, trackerName, network, campaign, adGroup, creative, clickLabel));
}

void CasualTallix::LogAppCrashRecovery(engine::DateTime crashDateTime, const Text& lastSceneView) {
  Send(AppCrashRecovery(crashDateTime, lastSceneView));
}
void CasualTallix::LogAppCrashSignal(engine::DateTime crashDateTime, const Text& stackTrace) {
  Send(AppCrashSignal(crashDateTime, stackTrace));
}

void CasualTallix::LogEventLoadStart(const Text& name) { Send(EventLoadStart(name)); }
void CasualTallix::LogEventLoadEnd(const Text& name) { Send(EventLoadEnd(name)); }

void CasualTallix::LogFacebookConnect(const Text& firstName, const Text& lastName, const Text& name, const Text& gender,
                                      const Text& id, const Text& locale, const Text& ageRangeMin, const Text& email,
                                      const Text& timezone) {
  Send(FacebookConnect(firstName, lastName, name, gender, id, locale, ageRangeMin, email, timezone));
}

void CasualTallix::LogABAssignments(const std::vector<ABTestGroup>& testGroups) {
  // All groups travel in one event, in the order given. An empty list still sends an event, with
  // no assignments.
  std::vector<Assignment> assignments;
  for (auto& group : testGroups)
    assignments.push_back({group.testName, group.assignedGroup, group.groupName, group.state});
  Send(ABAssignment(assignments));
}

// ---------- rounds and things

void CasualTallix::LogGameStart(const std::string& matchId, const Data& payload) { Send(MatchStart(matchId), payload); }
void CasualTallix::LogGameEnd(const std::string& matchId, const Data& payload) { Send(MatchEnd(matchId), payload); }

void CasualTallix::LogItemTransaction(const std::string& eventName, const std::string& itemName, int delta,
                                      int previousAmount, const Text& sourceSink, const Text& txSeq) {
  // A currency leaves as a currency transaction, and previousAmount is dropped on that way. With
  // itemName equal to m_softCurrencyName and a delta of -50, the event says soft_currency and -50.
  // Other names keep both numbers in an item transaction.
  if (itemName == m_softCurrencyName || itemName == m_hardCurrencyName) {
    // If both names were the same, the soft currency would win here.
    auto currency = itemName == m_softCurrencyName ? Currency::soft_currency : Currency::hard_currency;
    LogCurrencyTransaction(currency, delta, eventName, sourceSink, txSeq);
  } else {
    Send(ItemTransaction(eventName, itemName, delta, previousAmount, sourceSink, txSeq));
  }
}

// This overload doesn't compare the name with the currencies. The caller states the type, and the
// event is an item transaction in every case.
void CasualTallix::LogItemTransaction(const std::string& eventName, const Text& itemName, TransactionType type,
                                      std::int64_t quantity, std::int64_t amountBeforeEvent, const Text& sourceSink,
                                      const Text& txSeq) {
  Send(ItemTransaction(eventName, itemName, type, quantity, amountBeforeEvent, sourceSink, txSeq));
}

void CasualTallix::LogCurrencyTransaction(Currency currency, std::int64_t delta, const std::string& eventName,
                                          const Text& sourceSink, const Text& txSeq) {
  Send(CurrencyTransaction(eventName, delta, currency, sourceSink, txSeq));
}

// ---------- ads

void CasualTallix::LogAdStart(const Text& adId, const Text& provider, AdType adType, const EventValue& placementState,
                              const Text& /*actionName*/) {
  // Built as a named object because a field is added before it is sent; Send then needs the
  // std::move.
  AdRequest event(adType, provider, adId);
  event.AddEventData("placement_state", placementState);
  Send(std::move(event));
}

// Sorts an ad's last action into three outcomes. The four words in the list are successes,
// "ad_aborted" is a cancel, and anything else is a failure, so a new word for success has to be
// added to the list.
static AdStatus AdOutcome(const std::string& actionName) {
  for (auto* success : {"view", "ad_rewarded", "ad_finished", "click"})
    if (actionName == success) return AdStatus::success;
  return actionName == "ad_aborted" ? AdStatus::cancel : AdStatus::fail;
}

void CasualTallix::LogAdComplete(const Text& adId, const Text& provider, AdType adType,
                                 const EventValue& placementState, const Text& actionName, const Text& currency,
                                 const Text& quantity) {
  // A missing action name becomes "" and so counts as a failure.
  AdResponse event(adType, provider, AdOutcome(actionName.value_or("")), adId);
  event.AddEventData("placement_state", placementState).AddEventData("currency", currency);
  // The currency is reported in any case, the quantity only for the game's own two currencies.
  if (currency == m_softCurrencyName || currency == m_hardCurrencyName) {
    event.AddEventData("quantity", quantity);
    // The amount goes out twice, under a general key and under one for the currency. A soft reward
    // of "25" gives quantity 25 and earned_cash 25; a hard one gives earned_tokens instead.
    event.AddEventData(currency == m_softCurrencyName ? "earned_cash" : "earned_tokens", quantity);
  }
  Send(std::move(event));
}
