// The road from the first login to fresh data. A step that fails is counted and reported by the loader, and the next
// one starts.
#include <algorithm>

#include "accounts/inbox/PlatformInbox.h"
#include "accounts/login/LoginSteps.h"
#include "analytics/CasualTallix.h"
#include "analytics/UserAnalyticsController.h"
#include "analytics/attribution/VexoAdjust.h"
#include "assets/AssetBundleController.h"
#include "bonuses/gifts/Referrals.h"
#include "competition/clubs/ClubsController.h"
#include "competition/scoreboards/ScoreboardController.h"
#include "core/CasualGame.h"
#include "core/CasualGameLoader.h"
#include "core/device/CasualEnvironment.h"
#include "core/web/VexoWebController.h"
#include "economy/inventory/InventoryController.h"
#include "engine/base/Letters.h"
#include "engine/base/Log.h"
#include "engine/platform/Application.h"
#include "events/boards/LeaderboardController.h"
#include "events/live/EventDepotController.h"
#include "refdata/CasualDataStoreController.h"
#include "refdata/TornelController.h"
#include "store/purchases/VexoPaymentProvider.h"

namespace {

// Seconds. Once one step got no answer in its time, those after it wait less; what is asked once a run keeps its time.
constexpr int kLoginPatience = 10, kSilentPatience = 1, kPlayPatience = 60;

// They need nothing of the steps before them, so their services are asked together with the first one.
constexpr std::string_view kAskedAhead[] = {"QueryUserAnalytics", "QueryInventory"};

// Codes are plain letters. Whatever else the label holds can't be part of one.
std::string ToAscii(const std::string& text) {
  std::string plain;
  // Bytes that don't begin a letter are dropped, so a letter of several bytes leaves a single
  // mark. The UTF-8 bytes 41 C3 A9, an A and an accented e, become "A?".
  for (const char byte : text)
    if (engine::BeginsLetter(byte)) plain += std::uint8_t(byte) < 0x80 ? byte : '?';  // one mark a letter
  return plain;
}

// Begins at once, and answers when its turn comes.
CasualGame::LoadingEvent BeginAhead(const CasualGame::LoadingEvent& event) {
  // Where the reply and the step's turn meet: whichever comes first leaves its half here for the
  // other. It is shared because both lambdas outlive this function.
  struct Answer {
    std::optional<bool> success;
    CasualGame::OnDone tell;
  };
  auto answer = std::make_shared<Answer>();
  auto take = [answer](bool success) {
    if (answer->success) return;  // a reply may be reported twice, when handling it failed
    answer->success = success;
    if (answer->tell) answer->tell(success);
  };
  // A load that breaks off at its start would otherwise leave its turn waiting for good. If it had
  // already answered, take keeps that first answer.
  if (!engine::Guard(event.name, [&] { event.load(take); })) take(false);
  return {event.name, [answer](CasualGame::OnDone onDone) {
            answer->success ? onDone(*answer->success) : void(answer->tell = std::move(onDone));
          }};
}

}  // namespace

void CasualGame::Login(std::function<void()> onLoginComplete) {
  m_vexoWebController->Patience = kLoginPatience;
  m_authenticator->LoadContent();
  if (GetUserID().empty()) m_tallixController->LogAppInstall();
  // The sent time is taken while the argument is built, before the request goes out, so SetClock
  // gets the moment of asking and not that of the reply. The login's result is not looked at:
  // onLoginComplete is called either way.
  m_authenticator->Login(
      engine::Bind(this, [this, sent = engine::RealTime(), onLoginComplete = std::move(onLoginComplete)](auto) {
        LoginSteps::SetClock(*m_authenticator, *m_time, sent);
        if (onLoginComplete) onLoginComplete();
      }));
}

bool CasualGame::LoadContent(const std::function<void()>& onLoadComplete) {
  m_casualContentLoader->RegisterOnLoadComplete([onLoadComplete](bool) {
    if (onLoadComplete) onLoadComplete();
  });
  m_casualContentLoader->LoadNext();
  return true;
}

// An earlier load may still be under way, so it is cancelled first, and the patience is set back,
// since a silent service may have lowered it to one second. LoadNext comes last, when all steps
// and callbacks are registered.
void CasualGame::UpdateRemoteData() {
  m_vexoWebController->Patience = kLoadPatience;
  m_casualNetworkLoader->Cancel();
  for (auto& event : GetLoadingEvents()) {
    // The early ones are sent while the list is still being registered, but keep their place in
    // it. An inventory that answers during the second step is handed on when the fifth has its
    // turn.
    if (std::ranges::count(kAskedAhead, event.name)) event = BeginAhead(event);
    m_casualNetworkLoader->RegisterLoadingEvent(event.name, std::move(event.load));
  }
  m_casualNetworkLoader->RegisterOnStepFailed([this](double seconds) {
    // Only a step that used up its whole time shortens the wait for the rest. One that failed
    // sooner changes nothing.
    if (seconds >= kLoadPatience) m_vexoWebController->Patience = kSilentPatience;
  });
  m_casualNetworkLoader->RegisterOnLoadComplete([this](bool success) { OnLoadComplete(success); });
  m_casualNetworkLoader->LoadNext();
}

// The order matters: LoadInventoryDefaults must follow QueryInventory, because LumoraGame gives a
// new player the first items only once the service has answered. The names matter too, since
// kAskedAhead picks its steps by them. Without a clubs URL the first step counts as done at once.
std::vector<CasualGame::LoadingEvent> CasualGame::GetLoadingEvents() {
  return {{"QueryClubData",
           [this](OnDone done) {
             if (m_environment->clubsURL.empty()) return done(true);
             m_clubs->QueryUserClub([done](ClubResponseCode code, auto) { done(code == ClubResponseCode::OK); });
           }},
          {"QueryTornel", [this](OnDone done) { QueryTornel(std::move(done)); }},
          {"QueryReferenceData", [this](OnDone done) { QueryReferenceData(std::move(done)); }},
          {"QueryUserAnalytics", [this](OnDone done) { QueryUserAnalytics(std::move(done)); }},
          {"QueryInventory", [this](OnDone done) { QueryInventory(std::move(done)); }},
          {"LoadInventoryDefaults", [this](OnDone done) { LoadInventoryDefaults(std::move(done)); }},
          {"RefreshAssetBundleData", [this](OnDone done) { RefreshAssetBundleData(std::move(done)); }},
          {"QueryIAPData", [this](OnDone done) { m_paymentProvider->QueryServer(std::move(done)); }},
          {"QueryInbox", [this](OnDone done) { QueryInbox(std::move(done)); }},
          {"LoadScoreboardSaveData", [this](OnDone done) {
             m_scoreboards->LoadSaveData();
             done(true);
           }}};
}

// Asks for the player's tests and then for the club's, even when the first query failed. The step
// succeeds only if both did: true and false give false. The groups are logged in either case.
void CasualGame::QueryTornel(OnDone onComplete) {
  m_tornel->QueryTornelTests(TornelEntityType::USER, engine::Bind(this, [this, onComplete](bool hasPlayers) {
                               m_tornel->QueryTornelTests(
                                   TornelEntityType::CLUB,
                                   engine::Bind(this, [this, onComplete, hasPlayers](bool hasClubs) {
                                     onComplete(hasPlayers && hasClubs);
                                     LogABAssignments();
                                   }));
                             }));
}

void CasualGame::QueryReferenceData(OnDone onComplete) {
  m_dataStoreController->QueryReferenceData(engine::Bind(this, [this, onComplete](bool isFresh) {
    // Without a service for reference data there is nothing fresher to wait for, so the prizes
    // count as known even if isFresh is false.
    m_leaderboardController->KnowsPrizes = isFresh || m_environment->refDataServiceURL.empty();
    onComplete(isFresh);
  }));
}

void CasualGame::QueryUserAnalytics(OnDone onComplete) {
  m_userAnalyticsController->QueryUserData(
      GetUserID(), [onComplete](bool) { onComplete(true); }, false);
}

// Two requests in a row, the token first and then the items. Without a token the second isn't sent
// and the step fails.
void CasualGame::QueryInventory(OnDone onComplete) {
  m_inventory->SetBaseURL(m_environment->inventoryServiceURL);
  m_inventory->QueryInventoryToken(engine::Bind(this, [this, onComplete](bool success) {
    if (!success) return onComplete(false);
    m_inventory->QueryInventory(onComplete);
  }));
}

void CasualGame::RefreshAssetBundleData(OnDone onComplete) {
  m_assetController->RefreshAssetBundles();
  m_assetController->bReadyToLoadPackages = true;
  m_assetController->bReadyToNetworkDownload = true;
  for (auto* events : m_eventsControllers) events->DownloadAssetBundles();
  onComplete(true);
}

void CasualGame::QueryInbox(OnDone onComplete) {
  m_platformInbox->QueryData(engine::Bind(this, [this, onComplete](PlatformInboxResponseCode code) {
    // Gifts are processed whatever the inbox answered, referrals only after an OK. Each has its
    // own guard, so a failure in one still lets the other run and the step end.
    engine::Guard("gift messages", [&] { m_gifts->ProcessGiftMessages(); });
    if (code == PlatformInboxResponseCode::OK)
      engine::Guard("referrals", [&] { m_referrals->PerformReferralUpdates(); });
    onComplete(true);
  }));
}

// Ends the short patience of loading: requests during play may take 60 seconds. The guard lets
// OnDataUpdated run even when the attribution fails.
void CasualGame::OnLoadComplete(bool /*success*/) {
  m_vexoWebController->Patience = kPlayPatience;
  engine::Guard("attribution", [&] { ReportAttribution(); });
  OnDataUpdated();
}

void CasualGame::ReportAttribution() {
  if (!m_adjust) return;
  auto& attribution = m_adjust->GetAttributionDictionary();
  if (attribution.empty()) return m_tallixController->LogGenericEvent("adjust", "attribution_data_missing");
  engine::JsonValue data;
  for (auto& [name, value] : attribution) data[name] = value;
  m_tallixController->BadLegacyLogGenericEvent("adjust", "attribution_data", data);
  auto* tracker = attribution.Find("trackerName");
  // Only the exact name "Organic" counts as unpaid. An attribution without a tracker name, such as
  // one with just a clickLabel, books the item too.
  if (!tracker || *tracker != "Organic")
    m_inventory->Transaction(VexoAdjust::ADJUST_PAID_ATTRIBUTION_ITEM, 1, "adjust", "track_paid_attribution");
  if (auto* label = attribution.Find("clickLabel")) m_referrals->SaveReferralCode(ToAscii(*label));
}

void CasualGame::LogABAssignments() { m_tallixController->LogABAssignments(m_tornel->GetABTestGroups()); }
