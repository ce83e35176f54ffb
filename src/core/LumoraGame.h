// This game's own game object: CasualGame, which would do for any game, and the services that only a bingo game has.
//
//   LumoraGame::Get()->m_stages->Get("stage_1_ref")
//
// Like its base, this header only names the services; include the header of the one you use.
#pragma once
#include "core/CasualGame.h"
#include "engine/platform/Application.h"

class AccountDeletion;
class BonusGames;
class Badges;
class CasualViewController;
class Clickables;
class ClubNews;
class ClubPoints;
class ClubsDailyBonusController;
class DauberBoosters;
class Daubers;
class DauberSets;
class EventNavigationController;
class FacebookGraph;
class GameModifierEvents;
class GameModifiers;
class GameSettings;
class GameTips;
class GlobalLeaderboards;
class GoogleGameServices;
class GooglePlayFileController;
class InventoryDefaults;
class JackpotsController;
class LevelUpBonuses;
class LMDataStoreController;
class LMGameLogicConfig;
class LMGameSummaryData;
class LMInventoryController;
class LMSoundController;
class LobbyFeatures;
class MysteryBoxItems;
class PlayerBonusController;
class PowerupSlots;
class Products;
class SaleItems;
class StageData;
class StageEvents;
class StageMasteries;
class StagesController;
class TornelTests;
class UpdatesController;
class UserController;
struct BonusRoundLogicConfig;
struct BonusRoundSummaryData;
struct PlayerSummary;

enum class FacebookLinkStatus : int;

enum class Scenes : int {
  Splash,
  GameSetup,
  Game,
  GameSummary,
  StageMasteryScene,
  UserProfile,
  Lobby,
  FiftyFifty,
  PrizeWheel,
  Inbox,
  CollectionEvent,
  Goals,
  Leaderboard,
  League,
  TeamEvent
};
// The names of their files.
JSON_ENUM(Scenes, Splash, GameSetup, Game, GameSummary, (StageMasteryScene, "StageMastery"), UserProfile, Lobby,
          FiftyFifty, PrizeWheel, Inbox, CollectionEvent, Goals, Leaderboard, League, TeamEvent)

enum class ELoadingState : int {
  Invalid,
  Initializing,
  LoadingContent,
  PostLoadSetup,
  Login,
  FacebookLogin,
  LoadAssets,
  Ready
};

class LumoraGame : public CasualGame {
  COMPONENT(LumoraGame, CasualGame)
 public:
  static engine::Handle<LumoraGame> Get();  // none when there is no game object, or one of another kind
  static std::string GetSceneName(Scenes scene);
  static constexpr const char* PARAM_PROFILE_TAB = "profileTab";  // of the profile's scene: the page that is open
  static constexpr const char* PARAM_GOAL = "goal";               // of the goals' scene: the page with that one is open

  // ---------- the services, in the order in which they are made; all of them come after those of the base
  UserController* m_user = nullptr;
  LMSoundController* audioController = nullptr;
  InventoryDefaults* m_inventoryDefaults = nullptr;
  GameSettings* m_settings = nullptr;  // with a default for every question; m_gameSettings is the framework's
  DauberBoosters* m_dauberboosters = nullptr;
  Daubers* m_daubers = nullptr;
  GooglePlayFileController* m_googlePlayController = nullptr;
  AccountDeletion* m_accountDeletion = nullptr;
  PowerupSlots* m_powerupSlots = nullptr;
  BonusGames* m_bonusGames = nullptr;
  StageMasteries* m_stageMasteries = nullptr;
  StagesController* m_stages = nullptr;
  LevelUpBonuses* m_levelUpBonuses = nullptr;
  PlayerBonusController* m_playerBonus = nullptr;
  FacebookGraph* m_facebookGraph = nullptr;
  LobbyFeatures* m_lobbyFeatures = nullptr;
  UpdatesController* m_updatesController = nullptr;
  TornelTests* m_tornelTests = nullptr;
  Badges* m_badges = nullptr;
  GameTips* m_gameTips = nullptr;
  Clickables* m_clickables = nullptr;
  DauberSets* m_dauberSets = nullptr;
  MysteryBoxItems* m_mysteryBoxes = nullptr;
  Products* m_products = nullptr;
  SaleItems* m_saleItems = nullptr;
  StageEvents* m_StageEvents = nullptr;
  JackpotsController* m_Jackpots = nullptr;
  GameModifiers* m_gameModifiers = nullptr;
  GameModifierEvents* m_gameModifierEvents = nullptr;
  GlobalLeaderboards* m_globalLeaderboards = nullptr;
  EventNavigationController* m_eventNavigation = nullptr;
  ClubsDailyBonusController* m_clubBonus = nullptr;
  ClubPoints* m_clubPoints = nullptr;
  ClubNews* m_clubNews = nullptr;
  LMInventoryController* lumoraInventory = nullptr;  // m_inventory, as the class that this game makes

  // ---------- the round between its screens: prepared in the lobby and on the setup screen, told of in the summary
  std::shared_ptr<LMGameLogicConfig> m_gameLogicConfig;
  std::shared_ptr<BonusRoundLogicConfig> m_currentBonusLogicConfig;
  std::shared_ptr<LMGameSummaryData> m_lastGameSummary;
  std::shared_ptr<BonusRoundSummaryData> m_lastBonusRoundSummary;
  void PrepareRound(std::shared_ptr<StageData> stage);  // with the usual cards and bet

  ELoadingState m_eLoadState = ELoadingState::Invalid;

  // ---------- signing in
  void Login(std::function<void()> onLoginComplete) override;
  // From the splash screen: true when the player is connected in the end. Where the social account belongs to another
  // player, `mayGoOver` is asked first.
  using MayGoOver = std::function<void(std::function<void(bool goesOver)> onChosen)>;
  void FacebookSplashLogin(std::function<void(bool success)> onComplete, MayGoOver mayGoOver = {});
  // That player; none when he can't be asked about.
  void FindSocialPlayer(std::function<void(const PlayerSummary* player)> onComplete);
  void LinkToFacebook(std::function<void(FacebookLinkStatus linkStatus)> onComplete);
  bool IsInFacebookLogin() const { return m_eLoadState == ELoadingState::FacebookLogin; }

  // ---------- the way out and back in
  // Throws all scene objects away when the frame is over, the game object too, and starts again from the boot scene.
  void ResetToLoginLoadState();
  void DeleteAllUserData();         // the same, and this device forgets the player
  void CheckAndLogCrashRecovery();  // tells of a run that didn't end well

  std::string GetLoadingString() const;  // what the splash screen says while data comes

  void DownloadCollectionBundle(const std::string& name);  // the art of an event

  void ShowContactUs(CasualViewController& controller);  // the form for a letter to support

  // ---------- what this game answers
  void Create() override;
  bool Initialize() override;
  bool LoadContent(const std::function<void()>& onLoadComplete) override;
  void OnLoadComplete(bool success) override;
  bool UpdateGame(float deltaTime) override;
  void OnGamePaused(bool paused) override;
  void OnGameQuit() override;
  void GoToLogoutScreen() override;
  std::string GameName() override { return "Lumora"; }
  std::string GetMarnCredentialPath() override;
  bool IsNewUser() override;
  std::string GetScoreboardUserData() override;
  std::optional<std::string> GetLeagueEntityData(EntityType entityType) override;
  void SaveLeagueData(const LeagueSavedData& data) override;
  std::shared_ptr<LeagueSavedData> LoadLeagueData() override;
  void GetFacebookUserName(FacebookName onComplete) override;
  bool ShowDynamicOffer(const std::shared_ptr<DynamicOfferSet>& offerSet) override;
  std::string SoftCurrencyName() override { return "coins"; }
  std::string HardCurrencyName() override { return "tokens"; }
  VexoWebConfig GetWebConfig() override;
  engine::OrderedMap<std::string, std::string> GetAltValueDrivers() override;
  std::unique_ptr<CasualDataStoreController> CreateDataStoreController() override;
  std::unique_ptr<Tallix::RuntimeContext> CreateTallixContext() override;
  std::unique_ptr<Inventory::InventoryController> CreateInventory() override;
  std::unique_ptr<UserProfiler> CreateUserProfiler() override;
  std::unique_ptr<ClubLevels> CreateClubLevels() override;

 protected:
  void QueryInventory(OnDone onComplete) override;
  void LoadInventoryDefaults(OnDone onComplete) override;

 private:
  bool HasStartingItems() const;
  void AskForInventory(OnDone onComplete, int tries);
  LumoraGame* AsLumora() override { return this; }
  void ProcessInventoryRevisions();
  void MigrateXPTo2Point2Curve();
  void LogTornelTests();
  void Restart();

  static constexpr int CURRENT_XP_VERSION = 1;
  static constexpr double MaxApplicationPauseTime = 600;  // seconds
  GoogleGameServices* m_googleGameServices = nullptr;
  double m_lastFrame = engine::RealTime();
  bool m_isResetting = false;
  bool m_isForgettingPlayer = false;
};
