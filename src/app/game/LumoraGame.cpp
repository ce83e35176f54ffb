// Who this game is, and how its player signs in.
#include "core/LumoraGame.h"

#include <array>

#include "accounts/login/LoginSteps.h"
#include "accounts/social/FacebookGraph.h"
#include "assets/AssetBundleController.h"
#include "bingo/round/BonusRoundLogicConfig.h"
#include "bingo/round/LMGameLogicConfig.h"
#include "competition/clubs/ClubsController.h"
#include "core/CasualGameLoader.h"
#include "core/FileEncryption.h"
#include "core/device/CasualEnvironment.h"
#include "core/scenes/CasualSceneManager.h"
#include "core/web/VexoTimeController.h"
#include "economy/daubers/Dauber.h"
#include "economy/inventory/InventoryController.h"
#include "economy/wallet/PlayerSummary.h"
#include "economy/wallet/UserController.h"
#include "engine/base/Log.h"
#include "engine/draw/FancyGraphics.h"
#include "engine/platform/Settings.h"
#include "events/leagues/LeagueSavedData.h"
#include "refdata/TornelController.h"
#include "refdata/records/CompetitionRecords.h"
#include "screens/base/LMCasualViewController.h"
#include "screens/offers/DynamicOfferPopup.h"
#include "screens/support/FeedbackPopup.h"
#include "screens/support/StoreRatingPrompt.h"
#include "ui/views/CasualViewController.h"

COMPONENT_FIELDS(LumoraGame)

bool LumoraGame::Initialize() {
  // When the base fails, no use is counted and the load state stays as it was.
  if (!CasualGame::Initialize()) return false;
  engine::SetFancyGraphics(engine::DeviceSettings().GetInt("fancy_graphics", 1));
  StoreRatingPrompt::CountUse();
  m_eLoadState = ELoadingState::Initializing;
  return true;
}

std::string LumoraGame::GetMarnCredentialPath() {
  std::string path = CasualGame::GetMarnCredentialPath();
  // Done at each call, so whoever tests for a file at this path does so after the takeover.
  LoginSteps::TakeOverLegacyCredential(path);
  return path;
}

// No reply tells when an account was made, so for now everybody is new.
bool LumoraGame::IsNewUser() {
  return std::int64_t(m_authenticator->GetUserCreationTime()) - m_time->CurrentUnixTime() < 300;
}

bool LumoraGame::ShowDynamicOffer(const std::shared_ptr<DynamicOfferSet>& offerSet) {
  const auto scene = m_sceneManager->m_ActiveSceneController;
  auto* screen = scene ? dynamic_cast<LMCasualViewController*>(scene->m_uiController.Get()) : nullptr;
  // An offer the player asked for skips AdmitWindow; any other needs the screen's consent. Neither
  // is shown on a screen that isn't an LMCasualViewController. The result tells whether a popup
  // was made, not whether its download has ended.
  if (!screen || (!offerSet->IsAskedFor() && !screen->AdmitWindow())) return false;
  auto* popup = DynamicOfferPopup::Create(offerSet, *screen);
  if (popup) popup->DownloadAndShow();
  return popup;
}

std::string LumoraGame::GetScoreboardUserData() {
  const auto dauber = m_user ? m_user->GetCurrentDauber() : nullptr;
  // Two fields with a comma between them, the account first. Before the authenticator and the user
  // exist, the result is "0,default_dauber".
  return (m_authenticator ? m_authenticator->FacebookID() : "0") + "," +
         (dauber ? dauber->reference : "default_dauber");
}

std::optional<std::string> LumoraGame::GetLeagueEntityData(EntityType entityType) {
  return entityType == EntityType::Club ? std::optional(m_clubs->GetScoreboardClubData()) : std::nullopt;
}

// The seasons are kept with the player's items, so that they go with him to another device.
void LumoraGame::SaveLeagueData(const LeagueSavedData& data) {
  const auto item = m_inventory->GetItem(LeagueSavedData::LEAGUE_METADATA_ITEM);
  if (!item) return;
  // Going through JSON turns the field names into trait names. LoadLeagueData spells the traits
  // out, so a renamed field must be changed in both places. Only values that differ are written,
  // so saving the same seasons twice changes nothing.
  const auto values = engine::ParseJsonValue(engine::ToJson(data));
  for (auto& [trait, value] : values.items())
    if (item->GetViewModelValue(trait) != value) item->SetItemTrait(trait, value);
}

// Null means that the inventory isn't ready, so nobody can tell yet whether there were seasons. An
// empty record means that it is ready and has no such item. A trait that is missing reads as 0 or
// as empty text.
std::shared_ptr<LeagueSavedData> LumoraGame::LoadLeagueData() {
  if (!m_inventory->IsReadyForUse()) return nullptr;
  const auto item = m_inventory->GetBaseItemFromReference(LeagueSavedData::LEAGUE_METADATA_ITEM);
  auto data = std::make_shared<LeagueSavedData>();
  if (!item) return data;
  auto number = [&](const char* trait) { return item->GetTraitDouble(trait, 0); };
  auto text = [&](const char* trait) { return item->GetTraitString(trait, ""); };
  data->m_prevSeasonEndTime = number("prev_season_end_time");
  data->m_prevLeagueId = text("prev_league_id");
  data->m_currSeasonEndTime = number("curr_season_end_time");
  data->m_currLeagueId = text("curr_league_id");
  data->m_lastResultEndTime = number("last_result_end_time");
  return data;
}

engine::OrderedMap<std::string, std::string> LumoraGame::GetAltValueDrivers() {
  if (!m_tornel) engine::LogError("Calling tornel before its initialized");
  return CasualGame::GetAltValueDrivers();
}

std::string LumoraGame::GetLoadingString() const {
  static constexpr std::array kTexts{"Loading Assets",    "Polishing Power Ups", "Counting Cards",
                                     "Crunching Numbers", "Checking Daubers",    "Mining Gems"};
  // The text changes with the number of steps left, going backwards through the list: with 10
  // left, 10 % 6 is 4, "Checking Daubers", and with 9 it is "Crunching Numbers". The remainder
  // also keeps the index within the array.
  return kTexts[size_t(m_casualNetworkLoader->StepsRemaining()) % kTexts.size()];
}

// Each round gets new configurations, so nothing set in the last one carries over. Whoever still
// holds the old ones keeps them alive through the shared pointers.
void LumoraGame::PrepareRound(std::shared_ptr<StageData> stage) {
  m_currentBonusLogicConfig = std::make_shared<BonusRoundLogicConfig>();
  m_gameLogicConfig = std::make_shared<LMGameLogicConfig>(*this, std::move(stage));
}

void LumoraGame::DownloadCollectionBundle(const std::string& name) { m_assetController->DownloadAssetBundle(name); }

// The first argument of onComplete tells whether a part of the name is missing. If no user data
// comes, onComplete isn't called, so nothing may depend on hearing from it.
void LumoraGame::GetFacebookUserName(FacebookName onComplete) {
  m_facebookGraph->GetUserData(m_authenticator->FacebookID(), [onComplete](const FacebookUserData* user) {
    if (user) onComplete(user->m_firstName.empty() || user->m_lastName.empty(), user->m_firstName, user->m_lastName);
  });
}

void LumoraGame::ShowContactUs(CasualViewController& controller) {
  if (auto* form = FeedbackPopup::Create(&controller, &controller.GetObject())) form->Show();
}

// ---------- signing in

void LumoraGame::Login(std::function<void()> onLoginComplete) {
  m_eLoadState = ELoadingState::Login;
  CasualGame::Login(std::move(onLoginComplete));
}

void LumoraGame::FacebookSplashLogin(std::function<void(bool success)> onComplete, MayGoOver mayGoOver) {
  // A caller who passes no mayGoOver agrees at once.
  if (!mayGoOver) mayGoOver = [](auto onChosen) { onChosen(true); };
  m_eLoadState = ELoadingState::FacebookLogin;
  // The state ends with the answer, since a sign-in that seems to go on for minutes is broken off.
  LoginSteps::FacebookSplashLogin(*m_authenticator, *m_facebookGraph, std::move(mayGoOver),
                                  engine::Bind(this, [this, onComplete = std::move(onComplete)](bool success) {
                                    // Set back before the caller hears of it, on success and on
                                    // failure, so that a state which onComplete sets is not
                                    // overwritten.
                                    m_eLoadState = ELoadingState::Login;
                                    if (onComplete) onComplete(success);
                                  }));
}

// Reads an inventory with the token that the search returned and sums it up as a PlayerSummary.
// The receiver gets null when there is no token or when no summary can be read from the reply.
void LumoraGame::FindSocialPlayer(std::function<void(const PlayerSummary* player)> onComplete) {
  m_authenticator->FindSocialPlayer(engine::Bind(this, [this, onComplete = std::move(onComplete)](auto& access_token) {
    if (!access_token) return onComplete(nullptr);
    auto request =
        std::make_shared<WebRequest>(m_environment->inventoryServiceURL + "/inventory",
                                     engine::Bind(this, [onComplete](const WebResponse& response, const WebRequest&) {
                                       const auto player = PlayerSummary::Read(response);
                                       // The pointer leads to a local value that is gone after
                                       // this call, so the receiver must copy what it wants to
                                       // keep.
                                       onComplete(player ? &*player : nullptr);
                                     }));
    request->sendType = VexoRequestType::GET;
    request->m_headers["Authorization"] = "Bearer " + *access_token;
    WebSend(std::move(request));
  }));
}

void LumoraGame::LinkToFacebook(std::function<void(FacebookLinkStatus linkStatus)> onComplete) {
  LoginSteps::LinkToFacebook(*m_authenticator, *m_facebookGraph, std::move(onComplete));
}
