// The services that only this game has. They come after all others.
#include "accounts/login/GoogleGameServices.h"
#include "accounts/login/GooglePlayFileController.h"
#include "accounts/social/CasualFacebook.h"
#include "accounts/social/FacebookGraph.h"
#include "accounts/support/AccountDeletion.h"
#include "analytics/CasualTallix.h"
#include "analytics/attribution/VexoAdjust.h"
#include "app/game/MakeInventory.h"
#include "bingo/games/BonusGames.h"
#include "bingo/games/MysteryBoxItems.h"
#include "bingo/round/Clickables.h"
#include "bingo/round/GameTips.h"
#include "bonuses/PlayerBonusController.h"
#include "bonuses/club/LMClubs.h"
#include "core/LumoraGame.h"
#include "core/device/CasualEnvironment.h"
#include "core/device/VexoSettings.h"
#include "core/web/NetworkStatusCentre.h"
#include "core/web/VexoWebController.h"
#include "economy/daubers/DauberSets.h"
#include "economy/daubers/Daubers.h"
#include "economy/levels/LevelUpBonuses.h"
#include "economy/player/UserProfiler.h"
#include "economy/wallet/Badges.h"
#include "economy/wallet/InventoryDefaults.h"
#include "economy/wallet/LMInventoryController.h"
#include "economy/wallet/UserController.h"
#include "engine/base/Guid.h"
#include "engine/base/Log.h"
#include "events/boards/GlobalLeaderboards.h"
#include "events/clubs/ClubNews.h"
#include "events/leagues/LeaguesController.h"
#include "events/live/LobbyFeatures.h"
#include "events/modifiers/GameModifierEvents.h"
#include "events/modifiers/GameModifiers.h"
#include "refdata/GameSettings.h"
#include "refdata/LMDataStoreController.h"
#include "refdata/TornelTests.h"
#include "screens/lobby/EventNavigationController.h"
#include "screens/updates/UpdatesController.h"
#include "stages/StageEvents.h"
#include "stages/StageMasteries.h"
#include "stages/StagesController.h"
#include "stages/jackpots/JackpotsController.h"
#include "stages/machines/PowerupSlots.h"
#include "store/sales/SaleItems.h"
#include "ui/sound/LMSoundController.h"

// What the profiler can't ask by itself, since the services that know it build on the profiler.
static void AnswerForPlayer(LumoraGame& game, PlayerFactSources& facts) {
  // Empty both when the Adjust component is absent and when it has no such key. The value found is
  // copied, so the answer stays good if the dictionary changes.
  facts.GetAdjustAttribute = [&game](auto& key) -> std::optional<std::string> {
    auto* value = game.m_adjust ? game.m_adjust->GetAttributionDictionary().Find(key) : nullptr;
    return value ? std::optional(*value) : std::nullopt;
  };
  // No league gives an empty answer, which keeps it apart from a club in the tier with index 0.
  facts.GetClubLeagueTierIndex = [&game]() -> std::optional<int> {
    const auto league = game.m_leagues->GetCurrentLeague(EntityType::Club);
    return league ? std::optional(league->SelfTierIndex()) : std::nullopt;
  };
  // Without a daily bonus the amount is 0, so the asker can't tell it from a bonus worth nothing.
  facts.GetDailyBonusAmount = [&game] {
    auto bonus = game.m_playerBonus->GetDailyBonus();
    return bonus ? bonus->GetNextBonusAmount() : 0;
  };
  // Again 0 when there is no daily bonus: the asker sees no waiting time, and not an empty answer.
  facts.GetSecondsUntilDailyBonus = [&game] {
    auto bonus = game.m_playerBonus->GetDailyBonus();
    return bonus ? bonus->GetSecondsUntilNextBonus() : 0;
  };
  // A reference that matches no stage counts as locked.
  facts.IsStageUnlocked = [&game](auto& reference) {
    auto stage = game.m_stages->Get(reference);
    return stage && stage->IsUnlocked();
  };
}

void LumoraGame::Create() {
  // Has to come first: everything below takes services that this call makes. It also calls the
  // creators at the end of this file.
  CasualGame::Create();
  // The level comes from the environment, so whatever was logged while the common services were
  // made went by the level set before.
  engine::SetLogLevel(m_environment->logLevel);
  m_eLoadState = ELoadingState::Invalid;
  // The cast isn't checked. It holds because CreateDataStoreController below returns this very
  // type; change the two together.
  auto* const data = static_cast<LMDataStoreController*>(m_dataStoreController);
  // The same holds here for CreateInventory. Both names point to one object, and the base pointer
  // goes on owning nothing.
  lumoraInventory = static_cast<LMInventoryController*>(m_inventory);
  lumoraInventory->m_signalsAndStorageController = m_signalsAndStorageController;
  // The updates controller is made further down, so the message can't be shown until then. Looking
  // it up at the call is what allows the inventory to be wired this early.
  lumoraInventory->ShowMutexViolationMessage = [this] { m_updatesController->ShowMutexViolationMessage(); };

  m_user = Register(std::make_unique<UserController>(this));
  audioController = Register(std::make_unique<LMSoundController>());
  m_inventoryDefaults = Register(std::make_unique<InventoryDefaults>(data));
  // A settings service beside the m_gameSettings of CasualGame; the player bonus below is given
  // this one.
  m_settings = Register(std::make_unique<GameSettings>(data));
  m_dauberboosters = Register(std::make_unique<DauberBoosters>(data, m_scaleSets));
  m_daubers = Register(std::make_unique<Daubers>(*this, data, m_dauberboosters));
  // The user is registered ahead of the daubers and so can't get them in its constructor. Until
  // this line its pointer to them isn't set.
  m_user->m_daubers = m_daubers;
  m_googlePlayController = Register(std::make_unique<GooglePlayFileController>([this] { return GetTime(); }));
  // Owned, not registered, as it acts only on request. It is given the means to send the request
  // and to wipe the player's data, but nothing is deleted here.
  m_accountDeletion = Own(std::make_unique<AccountDeletion>(
      *m_authenticator,
      AccountDeletion::Address{.scrubRequestURL = m_environment->scrubRequestURL, .gameID = m_environment->gameID},
      [this](std::shared_ptr<WebRequest> request) { WebSend(std::move(request)); }, [this] { DeleteAllUserData(); }));
  m_googleGameServices = Own(std::make_unique<GoogleGameServices>(*m_googlePlayController));
  m_powerupSlots = Register(std::make_unique<PowerupSlots>(data));
  m_bonusGames = Register(std::make_unique<BonusGames>(data));
  m_stageMasteries = Register(std::make_unique<StageMasteries>(data, m_inventory));
  // Stages need their masteries, and the player bonus needs the stages, so these three keep this
  // order.
  m_stages = Register(std::make_unique<StagesController>(*this, data, m_stageMasteries));
  m_levelUpBonuses = Register(std::make_unique<LevelUpBonuses>(data));
  m_playerBonus = Register(std::make_unique<PlayerBonusController>(*this, data, m_stages, m_settings));
  m_facebookGraph = Register(std::make_unique<FacebookGraph>(m_facebook->Sdk(), *m_time, m_tallixController));
  m_lobbyFeatures = Register(std::make_unique<LobbyFeatures>(*this, data));
  // Its way back is to reset the loading state to the login, so the game goes through loading
  // again.
  m_updatesController = Register(std::make_unique<UpdatesController>([this] { ResetToLoginLoadState(); }));
  m_tornelTests = Register(std::make_unique<TornelTests>(data));
  m_badges = Register(std::make_unique<Badges>(lumoraInventory));
  // The profiler given here is the second one from MakeEvents, while the segments judge by the
  // first.
  m_gameTips = Register(std::make_unique<GameTips>(data, m_userSegments, m_userProfiler));
  m_clickables = Register(std::make_unique<Clickables>(data));
  m_dauberSets = Register(std::make_unique<DauberSets>(data, m_daubers, m_rewardGroups, m_inventory));
  m_mysteryBoxes = Register(std::make_unique<MysteryBoxItems>(data));
  m_products = Register(std::make_unique<Products>(*this, data));
  m_saleItems = Register(std::make_unique<SaleItems>(*this, data, m_products));
  // Set after construction, but before anything is loaded or sold.
  m_saleItems->m_payments = SalePayments::At(*this);
  m_StageEvents = Register(std::make_unique<StageEvents>(*this, data, m_stages));
  m_Jackpots = Register(std::make_unique<JackpotsController>(*this, data));
  m_gameModifiers = Register(std::make_unique<GameModifiers>(data));
  m_gameModifierEvents = Register(std::make_unique<GameModifierEvents>(*this, data, m_gameModifiers));
  m_globalLeaderboards = Register(std::make_unique<GlobalLeaderboards>(*this, data));
  m_eventNavigation = Register(std::make_unique<EventNavigationController>());
  m_clubBonus = Register(std::make_unique<LMClubsDailyBonus>(*this));
  m_clubPoints = Register(std::make_unique<ClubPoints>(*this));
  // Copies the pointer to the club bonus and asks it at each call whether it is due. The bonus and
  // the points must therefore be made before the news.
  m_clubNews =
      Register(std::make_unique<ClubNews>(*this, *m_clubPoints, [bonus = m_clubBonus] { return bonus->IsDue(); }));
  // By now the leagues, stages and player bonus that the answers look up all exist.
  AnswerForPlayer(*this, *m_playerFacts);
}

// Called from CasualGame::MakeConnections, when little more than the environment exists, so it may
// read nothing else directly. The user identifier is a new GUID at each call; it is not the
// player's ID.
VexoWebConfig LumoraGame::GetWebConfig() {
  return {.NetworkStatusUrl = m_environment->networkStatusURL,
          .SecondsBetweenAttempts = 10,
          .KeyPoint = m_environment->requestSigningKey,
          .UserIdentifier = engine::NewGuid(),
          .Success = [this](VexoRequest&) {
            // The web controller is older than the network status, so a request could succeed
            // before there is anyone to tell.
            if (m_networkStatus) m_networkStatus->ReportSuccessfulRequest();
          }};
}

std::unique_ptr<CasualDataStoreController> LumoraGame::CreateDataStoreController() {
  // The callbacks only keep the game and send later. A build that isn't for Amazon counts as
  // Android, and a build version that can't be parsed becomes a default Version, so the store
  // always gets one.
  return std::make_unique<LMDataStoreController>(DataStoreController::Settings{
      .hostURL = m_environment->refDataServiceURL,
      .enableChecksum = m_environment->EnableRefdsChecksum,
      .webSend = WaitAtLeast(kLoadPatience, [this](auto request) { WebSend(std::move(request)); }),
      .report = [this](auto download) { LogEvent("application", "refdata_network", std::move(download)); },
      .platform = VexoSettings::BuildPlatformAmazon() ? VersionPlatform::amazon : VersionPlatform::android,
      .currentVersion = Version::Parse(VexoSettings::BuildVersion()).value_or(Version())});
}

std::unique_ptr<Inventory::InventoryController> LumoraGame::CreateInventory() {
  // The type named here is what makes the cast of m_inventory in Create valid.
  return MakeInventory<LMInventoryController>(*this);
}
std::unique_ptr<ClubLevels> LumoraGame::CreateClubLevels() {
  return std::make_unique<LMClubLevels>(*this, m_dataStoreController);
}
// Called twice while the game is made, and must give a new object each time: the segments rely on
// a profiler that nobody else shares.
std::unique_ptr<UserProfiler> LumoraGame::CreateUserProfiler() { return std::make_unique<LMUserProfiler>(*this); }
