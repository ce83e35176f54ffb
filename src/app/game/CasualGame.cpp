/*
 * Joins the general core to this game: it answers the core's questions about player, version, time
 * and network, and creates the controllers the core asks for. Registered controllers load through
 * the content loader, while the network loader decides whether the game is ready. Several answers
 * have a fallback for the time before their controller exists, but others need it to be there. Web
 * requests go through WebSend, which adds the player's token and reports back to the login when
 * that token is refused.
 */
#include "core/CasualGame.h"

#include "accounts/login/VexoAuth.h"
#include "accounts/social/CasualFacebook.h"
#include "analytics/CasualTallix.h"
#include "app/game/MakeInventory.h"
#include "competition/clubs/ClubLevels.h"
#include "competition/clubs/ClubsController.h"
#include "core/CasualGameLoader.h"
#include "core/DictionaryExtensions.h"
#include "core/FileEncryption.h"
#include "core/device/CasualEnvironment.h"
#include "core/device/Device.h"
#include "core/device/KovaManager.h"
#include "core/device/VexoSettings.h"
#include "core/scenes/CasualSceneManager.h"
#include "core/web/NetworkStatusCentre.h"
#include "core/web/VexoTimeController.h"
#include "core/web/VexoWebController.h"
#include "economy/inventory/InventoryController.h"
#include "economy/player/UserProfiler.h"
#include "economy/vip/VIPController.h"
#include "engine/base/Guid.h"
#include "engine/base/Log.h"
#include "engine/platform/Application.h"
#include "engine/ui/Input.h"
#include "events/live/EventDepotController.h"
#include "refdata/CasualDataStoreController.h"
#include "refdata/GameSettings.h"
#include "refdata/TornelController.h"
#include "refdata/records/CompetitionRecords.h"

CasualGame::CasualGame() {
  // Both loaders get a copy of this function, which holds the game's bare pointer, so they must
  // not call it once the game is gone.
  auto logEvent = [this](const std::string& type, const std::string& name, engine::JsonValue data) {
    LogEvent(type, name, std::move(data));
  };
  m_casualContentLoader = std::make_unique<CasualGameLoader>("disk", logEvent);
  m_casualNetworkLoader = std::make_unique<CasualGameLoader>("network", logEvent);
}
CasualGame::~CasualGame() = default;

// ---------- what the core asks

void CasualGame::RegisterController(VexoController& controller) {
  VexoCore::RegisterController(controller);
  // A controller that also implements IEventDepotController goes into a second list. The pointer
  // is borrowed, so the controller has to live as long as the list is used.
  if (auto* events = dynamic_cast<IEventDepotController*>(&controller)) m_eventsControllers.push_back(events);
  // The controller is captured by reference and loaded later, when the loader runs this event. It
  // must still exist then.
  m_casualContentLoader->RegisterLoadingEvent(TypeName(controller),
                                              [&controller](auto onComplete) { onComplete(controller.LoadContent()); });
}

// Before the network status exists, the game counts as offline.
bool CasualGame::IsOnline() { return m_networkStatus && m_networkStatus->IsNetworkAvailable(); }

void CasualGame::OnGamePaused(bool paused) {
  // On return the network status is updated first, so that the core's own handling comes after it.
  if (!paused) m_networkStatus->Update(0);
  VexoCore::OnGamePaused(paused);
}

bool CasualGame::UpdateGame(float deltaTime) {
  engine::Guard("back key", [&] { CheckForEscapeKey(); });
  return VexoCore::UpdateGame(deltaTime);
}

void CasualGame::Cleanup() {
  VexoCore::Cleanup();
  m_casualNetworkLoader->Cancel();
}

void CasualGame::CheckForEscapeKey() {
  // The key may be pressed before there is a scene manager or an active scene, and then it does
  // nothing.
  if (!engine::Input::Get().WentBackDown() || !m_sceneManager || !m_sceneManager->m_ActiveSceneController) return;
  m_sceneManager->m_ActiveSceneController->HandleBackButtonPress();
}

// ---------- who and what this game is

std::shared_ptr<const CasualEnvironment> CasualGame::CreateEnvironment() { return VexoEnvironment::LoadCurrent(); }
std::unique_ptr<CasualSceneManager> CasualGame::CreateSceneManager() { return std::make_unique<CasualSceneManager>(); }

VexoWebConfig CasualGame::GetWebConfig() {
  // The identifier is a new GUID on every call. It is not the player's id, which GetUserID gives.
  return {.Host = "casual", .NetworkStatusUrl = m_environment->networkStatusURL, .UserIdentifier = engine::NewGuid()};
}

std::unique_ptr<CasualDataStoreController> CasualGame::CreateDataStoreController() {
  // The functions stored here use the game later on, so the data store must not call them after
  // the game has ended.
  return std::make_unique<CasualDataStoreController>(DataStoreController::Settings{
      .webSend = [this](std::shared_ptr<WebRequest> request) { WebSend(std::move(request)); },
      .report = [this](auto download) { LogEvent("application", "refdata_network", std::move(download)); },
      .platform = VersionPlatform::android,
      .currentVersion = Version::Parse(engine::GetProduct().version).value_or(Version())});
}

std::unique_ptr<Inventory::InventoryController> CasualGame::CreateInventory() {
  return MakeInventory<Inventory::InventoryController>(*this);
}
std::unique_ptr<ClubLevels> CasualGame::CreateClubLevels() {
  return std::make_unique<ClubLevels>(*this, m_dataStoreController);
}
std::unique_ptr<UserProfiler> CasualGame::CreateUserProfiler() { return std::make_unique<UserProfiler>(*this); }

std::string CasualGame::GetMarnCredentialPath() {
  return FileEncryption::PrivatePersistentPath() + "/VexoAuthCredential.ql2";
}

void CasualGame::QueryForFacebookToUserIdMap(const std::vector<std::string>& /*facebookIds*/,
                                             FacebookToUserIds onComplete) {
  // Nothing is looked up. The callback still comes, with false and no ids, and it comes before
  // this method returns.
  if (onComplete) onComplete(false, {});
}

std::string CasualGame::GetVersion() { return VexoSettings::BuildVersion(); }
std::string CasualGame::GetPlatform() { return VexoSettings::BuildPlatformAmazon() ? "amazon" : "android"; }

std::string CasualGame::GetKova() {
  // Stays empty if the lookup ends before it assigns an id.
  std::string id;
  engine::Guard("publisher's id", [&] { id = KovaManager::GetKOVA(); });
  return id;
}

std::string CasualGame::GetUserRegion() {
  std::string locale = m_vexoDevice ? m_vexoDevice->Native.LocaleIdentifier : "";
  // Takes the region only from a locale of exactly five characters: "en_US" gives "US", while "en"
  // and "zh_Hans_CN" give an empty text.
  return locale.size() == 5 ? locale.substr(3) : "";
}

// ---------- the player

std::string CasualGame::GetUserID() { return m_authenticator ? m_authenticator->GetUserID() : ""; }
std::optional<std::string> CasualGame::GetEntityID(TornelEntityType entityType) {
  return entityType == TornelEntityType::CLUB ? GetClubID() : GetUserID();
}
std::optional<std::string> CasualGame::GetClubID() {
  // No club gives nullopt, which differs from the empty text that GetUserID returns without a
  // login controller.
  const auto club = m_clubs->GetClub();
  return club ? std::optional(club->ClubID()) : std::nullopt;
}
std::string CasualGame::GetLeagueRef(EntityType entityType) {
  return entityType == EntityType::Club ? m_gameSettings->GetString("active_club_league").value_or("") : "";
}
int CasualGame::GetUserCreatedAt() { return m_authenticator ? m_authenticator->GetUserCreationTime() : 0; }

void CasualGame::OnUserIDChanged(const std::string& oldUserID, const std::string& newUserID) {
  // The log gets the old id only. Nothing is written when both are the same.
  if (oldUserID != newUserID) m_tallixController->LogUserIDChange(oldUserID);
}

bool CasualGame::IsFacebookConnected() { return m_facebook && m_facebook->IsFacebookLoggedIn(); }

float CasualGame::GetTotalPurchaseScale(const std::string& itemName) {
  // Only the two main currencies are scaled. Other items, and a player without a tier, keep the
  // factor 1.
  if (itemName != SoftCurrencyName() && itemName != HardCurrencyName()) return 1;
  const VIPTier tier = m_vipController->GetCurrentVIPTier(true);
  return tier ? tier->PurchaseScaleMultiplier : 1;
}

bool CasualGame::IsSignedIn() {
  // Without a login or a clock the answer is no. The clock is needed because GetTime below reads
  // it unchecked.
  if (!m_authenticator || !m_time) return false;
  // Who plays here goes on playing while there is nobody to ask whether the login is still good.
  const bool canAsk = IsOnline() && !m_authenticator->IsServiceAway();
  // While the login service can be asked, the login must be valid at the current time. Offline, or
  // with the service away, it is enough that he is signed in.
  return canAsk ? m_authenticator->IsAuthenticated(GetTime()) : m_authenticator->IsSignedIn();
}

engine::OrderedMap<std::string, std::string> CasualGame::GetAltValueDrivers() {
  return m_tornel ? m_tornel->GetTestGroups() : TornelController::Texts();
}

// ---------- time and network

engine::DateTime CasualGame::GetCurrentTime() { return m_time->UtcNow(); }
// Needs m_time, so it can be called only once the time controller exists.
int CasualGame::GetTime() { return m_time->CurrentUnixTime(); }
bool CasualGame::IsOnlineAndTimeValid() { return m_networkStatus->IsOnlineAndTimeValid(); }
bool CasualGame::IsGameReady() { return m_casualNetworkLoader->IsGameReady(); }

CasualDataStoreModel* CasualGame::CasualData() {
  // The pointer leads into the data store controller and is valid no longer than that. Null until
  // there is one.
  return m_dataStoreController ? &m_dataStoreController->GetBaseStoreData() : nullptr;
}

void CasualGame::LogEvent(const std::string& type, const std::string& name, engine::JsonValue data) {
  // Events that come before the analytics controller exists are dropped, not kept for later.
  if (m_tallixController) m_tallixController->BadLegacyLogGenericEvent(type, name, data);
}

void CasualGame::WebSend(std::shared_ptr<WebRequest> request) {
  // Stays empty unless this method adds the player's token. The reply handler relies on that to
  // tell whose login was refused.
  std::string token;
  // A request that brings its own Authorization header keeps it, and nothing is added before the
  // login has succeeded.
  if (m_authenticator && m_authenticator->m_authenticationStatus == VexoAuth::Authenticated &&
      !request->m_headers.contains("Authorization")) {
    token = m_authenticator->GetAccessToken().value_or("");
    request->m_headers["Authorization"] = "Bearer " + token;
  }
  VexoRequest::Headers headers;
  // Header values are stored as JSON, so numbers and the like are turned into text before they are
  // sent.
  for (auto& [name, value] : request->m_headers.items()) headers[name] = DictionaryExtensions::TextForm(value);

  m_vexoWebController->Send(
      request->endpointUrl, request->sendType, request->m_parameters,
      [game = engine::Handle(this), request, token](bool success, VexoRequest* reply) {
        // There may be no reply object at all. The request's callback then still gets a response,
        // with a text that says so.
        const WebResponse response = reply ? WebResponse(success, reply->Text(), reply->GetBytes())
                                           : WebResponse(success, "Null request object returned", "");
        const bool isRefused = response.ErrorData && response.ErrorData->status == 401;
        // Only a 401 for a token added above concerns the login. The handle is tested because the
        // reply may come after the game has gone. The login hears of it before OnComplete runs, so
        // a callback that sends again does so after the refusal is known.
        if (isRefused && !token.empty() && game) game->m_authenticator->OnTokenRefused(token);
        if (request->OnComplete) request->OnComplete(response, *request);
      },
      std::move(headers), request->leastPatience);
}
