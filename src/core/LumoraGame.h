// This game's own game object: what CasualGame holds and does for any game, and the services that only a bingo game has.
//
//   LumoraGame::Get()->m_stages->Get("stage_1_ref")
//
// Like its base, this header only names the services; include the header of the one you use.
#pragma once
#include "core/CasualGame.h"

class BonusGames;
class Badges;
class Clickables;
class DauberBoosters;
class Daubers;
class DauberSets;
class FacebookGraph;
class GameModifierEvents;
class GameModifiers;
class GameSettings;
class GameTips;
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
class StageEvents;
class StageMasteries;
class StagesController;
class TornelTests;
class UpdatesController;
class UserController;
struct BonusRoundLogicConfig;
struct BonusRoundSummaryData;

enum class Scenes : int {
  Splash, GameSetup, Game, GameSummary, StageMasteryScene, UserProfile, Lobby,
  FiftyFifty, PrizeWheel, Inbox, CollectionEvent, Goals, Leaderboard
};

enum class ELoadingState : int { Invalid, Initializing, LoadingContent, PostLoadSetup, Login, FacebookLogin, LoadAssets, Ready };

class LumoraGame : public CasualGame {
  COMPONENT(LumoraGame, CasualGame)
 public:
  static engine::Handle<LumoraGame> Get();  // none when there is no game object, or one of another kind
  static std::string GetSceneName(Scenes scene);

  // ---------- the services, in the order in which they are made; all of them come after those of the base
  UserController* m_user = nullptr;
  LMSoundController* audioController = nullptr;
  InventoryDefaults* m_inventoryDefaults = nullptr;
  GameSettings* m_settings = nullptr;  // with a default for every question; m_gameSettings is the framework's
  DauberBoosters* m_dauberboosters = nullptr;
  Daubers* m_daubers = nullptr;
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
  StageEvents* m_StageEvents = nullptr;
  JackpotsController* m_Jackpots = nullptr;
  GameModifiers* m_gameModifiers = nullptr;
  GameModifierEvents* m_gameModifierEvents = nullptr;
  LMInventoryController* lumoraInventory = nullptr;  // m_inventory, as the class that this game makes

  // ---------- the round between its screens: prepared in the lobby and on the setup screen, told of in the summary
  std::shared_ptr<LMGameLogicConfig> m_gameLogicConfig;
  std::shared_ptr<BonusRoundLogicConfig> m_currentBonusLogicConfig;
  std::shared_ptr<LMGameSummaryData> m_lastGameSummary;
  std::shared_ptr<BonusRoundSummaryData> m_lastBonusRoundSummary;

  ELoadingState m_eLoadState = ELoadingState::Invalid;

  std::unique_ptr<Tallix::RuntimeContext> CreateTallixContext() override;

 private:
  LumoraGame* AsLumora() override { return this; }
};
