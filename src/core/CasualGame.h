// The game object. Screens reach it by CasualGame::Get(), and through it every service; services are handed it:
//
//   if (CasualGame::Get()->IsOnlineAndTimeValid()) ...
//   int level = CasualGame::Get()->m_inventory->GetUserLevel();
//
// This header only names the services; include the header of the one you use. What can be called is virtual, so that a
// service can call the game without being linked to it: app/game makes all services and knows them.
#pragma once
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "core/VexoCore.h"
#include "engine/base/DateTime.h"
#include "engine/base/JsonValue.h"
#include "engine/base/OrderedMap.h"

class AdConfigs;
class AdsController;
class AlertEvents;
class Alerts;
class AssetBundleController;
class CasualDataStoreController;
class CasualDataStoreModel;
class CasualFacebook;
class CasualGameLoader;
class CasualNotificationsController;
class CasualSceneManager;
class CasualTallix;
class ClubIcons;
class ClubLevels;
class ClubsController;
class CollectionEvents;
class Device;
class DynamicOffers;
class DynamicOfferSet;
class DynamicOfferSets;
class DynamicRewardData;
class DynamicRewardGroups;
class EventSchedules;
class EventTeamConfigs;
class EventTickets;
class Features;
class GachaBoxes;
class GachaEvents;
class Gifts;
class GoalEvents;
class GoalPoolSets;
class GoalsController;
class HDKController;
class HudIconController;
class IAPProducts;
class IAPSegments;
class IEventDepotController;
class Inbox;
class ItemController;
class ItemProfiler;
class LeaderboardController;
class LeaguesController;
class LevelGates;
class LobbyBanners;
class Localizations;
class LocalNotificationEvents;
class LocalNotifications;
class LoyaltyCards;
class LTOs;
class LumoraGame;
class MessageRewards;
class MetricsController;
class Minigames;
class MissionController;
class NetworkStatusCentre;
class PlatformInbox;
class PriceSets;
class PurchaseItems;
class PurchaseProfiler;
class Referrals;
class ReferralService;
class RemoteBundles;
class RewardDistributors;
class RewardGroups;
class RewardScaleSets;
class Sales_Legacy2019;
class SalesRecordController;
class ScaleSets;
class ScoreboardController;
class ScoreboardEventBusController;
class SignalsAndStorageController;
class Stores;
class TeamLeaderboardEvents;
class TeamsController;
class ToasterManager;
class TornelController;
class TSOs;
class UserAnalyticsController;
class UserProfileFields;
class UserProfiler;
class UserSegments;
class VexoAdjust;
class VexoAnim;
class VexoAuth;
class VexoPaymentProvider;
class VexoResourceManager;
class VexoTimeController;
class VexoWebController;
class VIPController;
class VIPTierBoostEvents;
class VIPTiers;
struct CasualEnvironment;
struct FinalizedReward;
struct LeagueSavedData;
struct PlayerFactSources;
struct RewardGroup;
struct VexoWebConfig;
struct WebRequest;
enum class EntityType : int;
enum class TornelEntityType : int;
namespace Tallix {
class RuntimeContext;
}
namespace Casual {
class GameSettings;
}
namespace Inventory {
class InventoryController;
}

class CasualGame : public VexoCore {
  COMPONENT(CasualGame, VexoCore)
 public:
  CasualGame();
  ~CasualGame() override;
  static engine::Handle<CasualGame> Get();  // says once a run that there is none; its use then throws

  void Create() override;
  bool IsOnline() override;
  void RegisterController(VexoController& controller) override;
  bool LoadContent(const std::function<void()>& onLoadComplete) override;
  void OnGamePaused(bool paused) override;
  bool UpdateGame(float deltaTime) override;
  void Cleanup() override;

  // ---------- from the first login to fresh data; each step answers its callback once
  using OnDone = std::function<void(bool success)>;
  virtual void Login(std::function<void()> onLoginComplete);  // as whoever this device knows, else as a new guest
  virtual void UpdateRemoteData();                            // starts the network loader
  static constexpr int kLoadPatience = 5;  // seconds: somebody sits before the screen, and can begin with what is here
  struct LoadingEvent {
    const char* name;
    std::function<void(OnDone)> load;
  };
  virtual std::vector<LoadingEvent> GetLoadingEvents();  // the steps of the network loader
  virtual void OnLoadComplete(bool success);

  // ---------- the services, in the order in which they are made
  VexoAdjust* m_adjust = nullptr;  // comes with the boot scene, below the game object
  Device* m_vexoDevice = nullptr;
  std::shared_ptr<const CasualEnvironment> m_environment;
  VexoWebController* m_vexoWebController = nullptr;
  VexoTimeController* m_time = nullptr;
  NetworkStatusCentre* m_networkStatus = nullptr;
  CasualFacebook* m_facebook = nullptr;
  VexoAuth* m_authenticator = nullptr;
  HDKController* m_hdk = nullptr;  // letters to support
  CasualDataStoreController* m_dataStoreController = nullptr;
  HudIconController* m_hudIconController = nullptr;
  LobbyBanners* m_lobbyBanners = nullptr;
  UserProfileFields* m_userProfileFields = nullptr;
  PurchaseProfiler* m_purchaseProfiler = nullptr;
  SalesRecordController* m_salesRecords = nullptr;
  RemoteBundles* m_remoteBundles = nullptr;
  AssetBundleController* m_assetController = nullptr;
  AdsController* m_adController = nullptr;
  VexoResourceManager* Resources() const;  // art, sounds and templates by path; lies in assets
  CasualSceneManager* m_sceneManager = nullptr;
  VexoAnim* m_vexoAnim = nullptr;
  Localizations* m_localization = nullptr;
  MetricsController* m_metricsController = nullptr;
  CasualTallix* m_tallixController = nullptr;
  Inventory::InventoryController* m_inventory = nullptr;
  VexoPaymentProvider* m_paymentProvider = nullptr;
  MissionController* m_missions = nullptr;
  TornelController* m_tornel = nullptr;
  EventSchedules* m_schedules = nullptr;
  Alerts* m_alerts = nullptr;
  RewardDistributors* m_rewardDistributors = nullptr;
  Features* m_features = nullptr;
  std::shared_ptr<PlayerFactSources> m_playerFacts;  // what services tell the profilers
  UserProfiler* m_userProfiler = nullptr;
  UserSegments* m_userSegments = nullptr;
  EventTickets* m_eventTickets = nullptr;
  GachaBoxes* m_gachaBoxes = nullptr;
  GachaEvents* m_gachaEvents = nullptr;
  ScoreboardController* m_scoreboards = nullptr;
  LeaderboardController* m_leaderboardController = nullptr;
  SignalsAndStorageController* m_signalsAndStorageController = nullptr;
  CollectionEvents* m_collectionEvents = nullptr;
  LocalNotifications* m_localNotifications = nullptr;
  LocalNotificationEvents* m_localNotificationEvents = nullptr;
  CasualNotificationsController* m_notificationsController = nullptr;
  IAPProducts* m_IAPProducts = nullptr;
  RewardGroups* m_rewardGroups = nullptr;
  UserAnalyticsController* m_userAnalyticsController = nullptr;
  ScaleSets* m_scaleSets = nullptr;
  RewardScaleSets* m_rewardScaleSets = nullptr;
  ScoreboardEventBusController* m_scoreboardEventController = nullptr;
  GoalsController* m_goals = nullptr;
  Casual::GameSettings* m_gameSettings = nullptr;
  GoalPoolSets* m_goalPoolSets = nullptr;
  GoalEvents* m_goalEvents = nullptr;
  TeamsController* m_teams = nullptr;
  EventTeamConfigs* m_eventTeamConfigs = nullptr;
  TeamLeaderboardEvents* m_teamLeaderboardEvents = nullptr;
  ItemController* m_items = nullptr;
  ClubIcons* m_clubIcons = nullptr;
  ClubLevels* m_clubLevels = nullptr;
  Inbox* m_inbox = nullptr;  // the older one
  PlatformInbox* m_platformInbox = nullptr;
  ClubsController* m_clubs = nullptr;
  VIPTiers* m_vipTiers = nullptr;
  DynamicRewardData* m_dynamicRewardData = nullptr;
  DynamicRewardGroups* m_dynamicRewardGroups = nullptr;
  Stores* m_stores = nullptr;
  AdConfigs* m_adConfigs = nullptr;
  LeaguesController* m_leagues = nullptr;
  Minigames* m_minigames = nullptr;
  AlertEvents* m_alertEvents = nullptr;
  PurchaseItems* m_purchaseItems = nullptr;
  Sales_Legacy2019* m_sales = nullptr;
  PriceSets* m_priceSets = nullptr;
  IAPSegments* m_iapSegments = nullptr;
  DynamicOffers* m_dynamicOffers = nullptr;
  DynamicOfferSets* m_offerSets = nullptr;
  LTOs* m_ltos = nullptr;
  TSOs* m_TSOs = nullptr;
  MessageRewards* m_messageRewards = nullptr;
  Gifts* m_gifts = nullptr;
  ReferralService* m_referralService = nullptr;
  Referrals* m_referrals = nullptr;
  LoyaltyCards* m_loyaltyCards = nullptr;
  ToasterManager* m_toasterManager = nullptr;
  VIPTierBoostEvents* m_vipTierBoostEvents = nullptr;
  VIPController* m_vipController = nullptr;
  LevelGates* m_levelGates = nullptr;

  std::unique_ptr<CasualGameLoader> m_casualContentLoader;  // "disk", one step for each registered service
  std::unique_ptr<CasualGameLoader> m_casualNetworkLoader;  // "network"

  // ---------- what the concrete game answers or changes
  virtual std::string GameName() { return "CasualCore"; }
  virtual std::shared_ptr<const CasualEnvironment> CreateEnvironment();
  virtual std::string GetMarnCredentialPath();
  using FacebookToUserIds = std::function<void(bool success, std::map<std::string, std::string> userIds)>;
  virtual void QueryForFacebookToUserIdMap(const std::vector<std::string>& facebookIds, FacebookToUserIds onComplete);
  virtual bool IsNewUser() = 0;
  virtual bool IsFacebookConnected();
  using FacebookName = std::function<void(bool isIncomplete, std::string firstName, std::string lastName)>;
  virtual void GetFacebookUserName(FacebookName onComplete) { onComplete(true, "", ""); }
  virtual void OnUserIDChanged(const std::string& oldUserID, const std::string& newUserID);
  // What a purchase gives of an item is multiplied by this: VIP players get more coins and gems.
  virtual float GetTotalPurchaseScale(const std::string& itemName);
  virtual std::string GetScoreboardUserData() { return ""; }
  virtual std::string SoftCurrencyName() = 0;  // item references
  virtual std::string HardCurrencyName() = 0;
  virtual std::string GetUserID();
  virtual std::optional<std::string> GetClubID();
  // Where the seasons of leagues are remembered. A game that keeps nothing has no leagues.
  virtual void SaveLeagueData(const LeagueSavedData& /*data*/) {}
  virtual std::shared_ptr<LeagueSavedData> LoadLeagueData() { return nullptr; }
  virtual std::string GetLeagueRef(EntityType entityType);
  // What goes with the points of a club, so that others can show it without asking who it is.
  virtual std::optional<std::string> GetLeagueEntityData(EntityType /*entityType*/) { return {}; }
  virtual bool ShowDynamicOffer(const std::shared_ptr<DynamicOfferSet>& /*offerSet*/) { return false; }
  virtual bool CanAwardItem(const std::string& /*itemReference*/) { return true; }
  virtual std::string GetVersion();
  virtual std::string GetPlatform();          // "android" or "amazon"
  virtual engine::DateTime GetCurrentTime();  // UTC by the server's clock
  virtual int GetTime();                      // the same in Unix seconds
  virtual bool IsOnlineAndTimeValid();
  virtual bool CanShowInterstitials() { return false; }
  virtual int GetScreenSleepTimeInSeconds() { return -2; }  // -2: as the device has it, -1: never
  virtual VexoWebConfig GetWebConfig();
  virtual std::unique_ptr<CasualSceneManager> CreateSceneManager();
  virtual std::unique_ptr<CasualDataStoreController> CreateDataStoreController();
  virtual std::unique_ptr<Tallix::RuntimeContext> CreateTallixContext();
  virtual std::unique_ptr<Inventory::InventoryController> CreateInventory();
  virtual std::unique_ptr<UserProfiler> CreateUserProfiler();
  virtual std::unique_ptr<ClubLevels> CreateClubLevels();
  virtual bool IsGameReady();
  virtual std::string GetImageForItem(const std::string& /*inventoryItem*/) { return ""; }
  virtual std::string GetInventoryItemName(const std::string& reference, int /*quantity*/) { return reference; }
  // The player's test groups, by the name of the test.
  virtual engine::OrderedMap<std::string, std::string> GetAltValueDrivers();
  virtual bool IsSignedIn();
  virtual void GoToLogoutScreen() {}
  virtual void LogABAssignments();

  // ---------- what services share
  const std::vector<IEventDepotController*>& GetEventDepots() const { return m_eventsControllers; }  // in their order
  virtual CasualDataStoreModel* CasualData();                                                        // the tables
  // Sends a request, with the player's token when there is one. Every outcome reaches the request's own callback.
  virtual void WebSend(std::shared_ptr<WebRequest> request);
  virtual void LogEvent(const std::string& type, const std::string& name, engine::JsonValue data);  // for the analytics
  // Pays out what one grant of the group gives, and answers what it was. The names say what for, and out of what.
  virtual std::vector<FinalizedReward> Transaction(const RewardGroup& rewards, const std::string& event_name,
                                                   const std::string& source_sink, bool isFromIAP = false,
                                                   const std::optional<std::string>& tx_seq = {});
  virtual std::optional<std::string> GetEntityID(TornelEntityType entityType);
  virtual int GetUserCreatedAt();       // Unix seconds
  virtual std::string GetUserRegion();  // "US", or nothing when the device doesn't tell
  virtual std::string GetKova();        // the publisher's id of this install; nothing when it can't be had

 private:
  friend class LumoraGame;
  CasualGame* AsGame() override { return this; }
  virtual LumoraGame* AsLumora() { return nullptr; }
  // The steps of Create.
  void MakeConnections();
  void MakeFrame();
  void MakeProfile();
  void MakeEvents();
  void MakeMailAndClubs();
  void MakeStores();

  void CheckForEscapeKey();
  std::vector<IEventDepotController*> m_eventsControllers;
  void QueryTornel(OnDone onComplete);
  void QueryUserAnalytics(OnDone onComplete);
  void QueryInbox(OnDone onComplete);
  void ReportAttribution();

 protected:
  virtual void QueryReferenceData(OnDone onComplete);
  virtual void QueryInventory(OnDone onComplete);
  virtual void LoadInventoryDefaults(OnDone onComplete) { onComplete(true); }
  virtual void RefreshAssetBundleData(OnDone onComplete);
};
