// Makes every service. The order is binding: it is the order in which services are initialised, loaded, updated and
// told of fresh data, and each is handed those made before it.
#include <clocale>

#include "accounts/inbox/PlatformInbox.h"
#include "accounts/login/LoginSteps.h"
#include "accounts/login/VexoAuth.h"
#include "accounts/social/CasualFacebook.h"
#include "accounts/social/LocalSocialNetwork.h"
#include "accounts/support/HDKController.h"
#include "analytics/CasualTallix.h"
#include "analytics/UserAnalyticsController.h"
#include "analytics/attribution/VexoAdjust.h"
#include "analytics/delivery/MetricsController.h"
#include "analytics/events/RuntimeContext.h"
#include "app/game/MakePaymentProvider.h"
#include "app/notices/LMNotificationManager.h"
#include "app/notices/LocalNotifications.h"
#include "assets/AssetBundleController.h"
#include "assets/RemoteBundles.h"
#include "bingo/minigames/Minigames.h"
#include "bonuses/gifts/Referrals.h"
#include "bonuses/stamps/LoyaltyCards.h"
#include "competition/bus/ScoreboardEventBusController.h"
#include "competition/clubs/ClubIcons.h"
#include "competition/clubs/ClubLevels.h"
#include "competition/clubs/ClubsController.h"
#include "competition/scoreboards/ResultTime.h"
#include "competition/scoreboards/ScoreboardController.h"
#include "core/CasualGame.h"
#include "core/CasualGameLoader.h"
#include "core/FileEncryption.h"
#include "core/device/CasualEnvironment.h"
#include "core/device/Device.h"
#include "core/scenes/CasualSceneManager.h"
#include "core/web/NetworkStatusCentre.h"
#include "core/web/VexoTimeController.h"
#include "core/web/VexoWebController.h"
#include "economy/dynamic/DynamicRewardGroups.h"
#include "economy/gates/LevelGates.h"
#include "economy/inventory/InventoryController.h"
#include "economy/items/ItemController.h"
#include "economy/items/ItemProfiler.h"
#include "economy/items/RewardTables.h"
#include "economy/messages/Inbox.h"
#include "economy/player/UserProfileFields.h"
#include "economy/player/UserSegments.h"
#include "economy/signals/SignalsAndStorageController.h"
#include "economy/vip/VIPController.h"
#include "engine/base/Log.h"
#include "events/alerts/AlertEvents.h"
#include "events/boards/LeaderboardController.h"
#include "events/boards/PrizeMail.h"
#include "events/boxes/GachaEvents.h"
#include "events/collections/CollectionEvents.h"
#include "events/goals/GoalEvents.h"
#include "events/goalsets/GoalsController.h"
#include "events/leagues/LeaguesController.h"
#include "events/live/HudIcons.h"
#include "events/live/LobbyBanners.h"
#include "events/live/VIPTierBoostEvents.h"
#include "events/offers/DynamicOfferSets.h"
#include "events/offers/TSOs.h"
#include "events/schedules/EventSchedules.h"
#include "events/teams/TeamLeaderboardEvents.h"
#include "events/teams/TeamsController.h"
#include "events/tickets/EventTickets.h"
#include "refdata/CasualDataStoreModel.h"
#include "refdata/Features.h"
#include "refdata/GameSettings.h"
#include "refdata/TornelController.h"
#include "store/catalogue/PriceSets.h"
#include "store/catalogue/PurchaseProfiler.h"
#include "store/catalogue/Stores.h"
#include "store/offers/Sales_Legacy2019.h"
#include "store/videos/AdConfigs.h"
#include "store/videos/AdsController.h"
#include "ui/popups/ToasterManager.h"
#include "ui/texts/Localizations.h"
#include "ui/texts/Translate.h"
#include "ui/tweens/VexoAnim.h"

namespace {

// The returned function keeps a reference to the game and asks for the ID at each call, so a
// service built before sign-in, or living through a change of user, gets the ID of the moment. The
// game must outlive every holder of it.
std::function<std::string()> UserIdOf(CasualGame& game) {
  return [&game] { return game.GetUserID(); };
}
// Lets a service send requests without knowing the game. The request is moved on to WebSend, so
// the service shares it afterwards only if it kept a pointer of its own.
WebSend SendBy(CasualGame& game) {
  return [&game](std::shared_ptr<WebRequest> request) { game.WebSend(std::move(request)); };
}
// Reads m_localization when called, not when made. MakeFrame relies on this: it hands the function
// to the profile fields before Localizations exists. Calling it before that point would go through
// an unset pointer.
std::function<std::string(const std::string&, const std::string&)> TranslateBy(CasualGame& game) {
  return [&game](auto& reference, auto& fallback) { return game.m_localization->TranslateString(reference, fallback); };
}

// ---------- what slides in at the screen's edge
void ShowGoal(CasualGame& game, const GoalNotice& notice) {
  // The goal's name is passed both as reference and as fallback, since a notice carries no
  // separate fallback for it. With a title "Goal" and a name "Daubs" the heading becomes "Goal -
  // Daubs".
  const auto translate = TranslateBy(game);
  game.m_toasterManager->AddNotification(
      translate(notice.title.reference, notice.title.fallback) + " - " + translate(notice.name, notice.name),
      translate(notice.text.reference, notice.text.fallback), notice.key, ToasterNotification::Way::Goals, notice.goal);
}
// False means that nothing was shown: either Gifts doesn't know the message, or its limit is
// reached. Otherwise the toaster's own answer goes back to PlatformInbox, which calls this through
// its ShowGift callback.
bool ShowGift(CasualGame& game, const PlatformInboxMessage& gift) {
  const auto known = game.m_gifts->GetOf(gift);
  if (!known || known->IsLimitReached()) return false;  // he won't find it in the inbox
  const auto translate = TranslateBy(game);
  // Only the fixed words are translated; the sender's name is added as it stands. The message's
  // own ID goes along as the notification's key, and the Inbox way goes with it because that is
  // where the gift is claimed.
  return game.m_toasterManager->AddNotification(
      translate("inbox_gift_received_toaster_title", "Gift From") + " - " + gift.From(),
      translate("inbox_gift_received_toaster_text", "You have received a gift! Claim it from the inbox."),
      gift.msgData.id, ToasterNotification::Way::Inbox);
}
// Works as ShowGift does, but without asking whether the letter is known or used up. The sender is
// joined to the heading untranslated, so it has to be readable text by the time it gets here.
bool ShowPrize(CasualGame& game, const PrizeLetter& letter) {
  const auto translate = TranslateBy(game);
  return game.m_toasterManager->AddNotification(
      translate("inbox_leaderboard_prize_toaster_title", "Leaderboard Prize") + " - " + letter.sender,
      translate("inbox_leaderboard_prize_toaster_text",
                "Leaderboard results are in and you have won a prize! Head to your inbox to claim it now."),
      letter.prize.src, ToasterNotification::Way::Inbox);
}

}  // namespace

// LumoraGame::Create calls this before it makes its own services. The Make steps in turn call
// creators that LumoraGame overrides, such as CreateInventory, and these run while the game is
// half built: they may use only what the steps before them have made.
void CasualGame::Create() {
  std::setlocale(LC_ALL, "C");  // numbers and dates are written one way, whatever the device's language
  VexoCore::Create();
  // Grouped as far as the order allows: a few stand among services of another kind.
  MakeConnections();
  // Needs the tables and the environment from MakeConnections. It also makes the inventory, which
  // the later steps pass on by reference and which must therefore not be null.
  MakeFrame();
  MakeProfile();
  MakeEvents();
  // Hangs the prize mail on the leaderboards of MakeEvents, so it can't move ahead of that step.
  MakeMailAndClubs();
  // Comes last because it ties earlier services together: it sets callbacks on the goal events and
  // takes the platform inbox, the products and the user segments as arguments.
  MakeStores();
}

// The device, the network and who is playing; then the tables.
void CasualGame::MakeConnections() {
  // Own keeps an object alive for the game without entering it among the services that are
  // initialised, loaded and updated in turn; Register does both.
  m_vexoDevice = Own(std::make_unique<Device>());
  m_environment = CreateEnvironment();
  // An empty record stands in for the missing one, so that the many reads through m_environment,
  // here and in LumoraGame, have an object to read. The game is still built to the end.
  if (!m_environment) {
    engine::LogError("The build ships no environment record, so no service can be reached");
    m_environment = std::make_shared<CasualEnvironment>();
  }
  // Must follow the environment, because LumoraGame's GetWebConfig reads its addresses and key
  // from there. It must also come before the services below that send, as their requests go
  // through the game's WebSend.
  m_vexoWebController = Own(std::make_unique<VexoWebController>(GetWebConfig(), [this] { return IsOnline(); }));

  m_time = Register(std::make_unique<VexoTimeController>(SendBy(*this)));
  // Takes the clock by reference, so the clock has to be made first. The web controller already
  // exists by now, which is why its success callback checks m_networkStatus before using it.
  m_networkStatus = Register(std::make_unique<NetworkStatusCentre>(*m_time));
  // The session file lies in the app's private folder, under the name social_session.
  m_facebook = Register(std::make_unique<CasualFacebook>(
      std::make_unique<LocalSocialNetwork>(m_environment->socialNetworkURL,
                                           FileEncryption::PrivatePersistentPath() + "/social_session"),
      *m_networkStatus, *m_time));
  // The callbacks go through members of the game, and m_authenticator itself is set only once
  // Register has returned. None of them may therefore fire from within the constructor. The fields
  // must also stay in the order in which Callbacks declares them, or the designated initialisers
  // won't compile.
  m_authenticator = Register(std::make_unique<VexoAuth>(
      m_environment->authServiceURL, SendBy(*this), GetMarnCredentialPath(), m_facebook,
      VexoAuth::Callbacks{
          .IsOnline = [this] { return IsOnline(); },
          .OnSignedInAgain = [this](double sent) { LoginSteps::SetClock(*m_authenticator, *m_time, sent); },
          .OnUserIDChanged = [this](auto& before, auto& now) { OnUserIDChanged(before, now); }}));
  // This one isn't made here but looked up among the children of the game's object, so it can be
  // absent. The game then runs on without it, and whoever uses m_adjust has to test it first, as
  // the revenue callback in MakeFrame does.
  m_adjust = GetObject().GetInChildren<VexoAdjust>();
  if (m_adjust) {
    m_adjust->Initialize(UserIdOf(*this));
  } else {
    engine::LogError("Error Adjust gameobject not connected to CasualGame instance");
  }
  // Name and version are fixed for the run and go in as values; the user ID can change and goes in
  // as a function.
  m_hdk = Own(
      std::make_unique<HDKController>(m_environment->hdkURL, GameName(), GetVersion(), UserIdOf(*this), SendBy(*this)));

  // Owned first and registered two steps later, so that the test group callback is in place before
  // the store takes its turn among the services. Its turn comes before that of every service built
  // on its tables, which lets them find their data when theirs comes.
  m_dataStoreController = Own(CreateDataStoreController());
  m_dataStoreController->GetBaseDataStore().SetTestGroupCallback([this] { return GetAltValueDrivers(); });
  RegisterController(*m_dataStoreController);
}

// What each screen needs: art, texts, the inventory, the shop's till, reports.
void CasualGame::MakeFrame() {
  // A plain pointer to the one store that all table services share. The game owns it, and they
  // must not delete it.
  auto* const data = m_dataStoreController;
  m_hudIconController = Register(std::make_unique<HudIconController>(data));
  m_lobbyBanners = Register(std::make_unique<LobbyBanners>(data));
  // Both sources look ahead: m_localization is made further down and m_items only in
  // MakeMailAndClubs. The fields may be asked for texts or items only once those exist.
  m_userProfileFields = Register(std::make_unique<UserProfileFields>(
      data, UserProfileFields::Sources{.Translate = TranslateBy(*this),
                                       .GetItem = [this](auto& reference) { return m_items->Get(reference); }}));
  m_purchaseProfiler = Register(std::make_unique<PurchaseProfiler>(*this));
  m_salesRecords = Register(std::make_unique<SalesRecordController>(*this));
  m_remoteBundles = Register(std::make_unique<RemoteBundles>(data));
  // Built after RemoteBundles, whose pointer it takes. The environment also decides whether
  // bundles are loaded locally.
  m_assetController = Register(std::make_unique<AssetBundleController>(m_environment->assetRemoteURL, m_remoteBundles,
                                                                       m_environment->assetLocalPath,
                                                                       m_environment->LoadBundlesLocally));
  // The report is moved into the event log, so the controller gives it away with the call.
  m_assetController->ReportDownload = [this](auto bundle) { LogEvent("assets", "bundle_download", std::move(bundle)); };
  m_adController = Register(std::make_unique<AdsController>(*this));

  // The scene manager must know its game before it is registered, hence Own, then the parent, then
  // RegisterController, as with the tables.
  m_sceneManager = Own(CreateSceneManager());
  m_sceneManager->SetParentGame(this);
  RegisterController(*m_sceneManager);

  m_vexoAnim = Register(std::make_unique<VexoAnim>());
  m_localization = Register(std::make_unique<Localizations>(data));
  m_metricsController = Register(
      std::make_unique<MetricsController>(m_environment->clientMetricsServiceUrl, m_environment->clientMetricsAPIKey));
  // Takes the metrics controller just made, so the two can't change places. Revenue is passed on
  // to Adjust with transaction, amount and currency only if that component was found; without it
  // the call does nothing.
  m_tallixController = Register(std::make_unique<CasualTallix>(
      *this, CreateTallixContext(), SoftCurrencyName(), HardCurrencyName(), m_metricsController,
      [this](auto& transactionId, double amount, auto& currencyCode) {
        if (m_adjust) m_adjust->SendAdjustRevenueEvent(transactionId, amount, currencyCode);
      }));
  // The derived game chooses the class. LumoraGame later casts this pointer to its own inventory
  // type without a check, so the creator and that cast must agree.
  m_inventory = Register(CreateInventory());
  m_paymentProvider = Register(MakePaymentProvider(*this));
  m_missions = Register(std::make_unique<MissionController>(data));
}

// What is known of the player, and what he may therefore see.
void CasualGame::MakeProfile() {
  auto* const data = m_dataStoreController;
  // Version, platform and creation time are functions, asked when they are needed, because the
  // user may not be signed in while the services are being made.
  m_tornel = Register(std::make_unique<TornelController>(
      m_environment->tornelURL,
      TornelController::Callbacks{.GetEntityID = [this](TornelEntityType type) { return GetEntityID(type); },
                                  .GetVersion = [this] { return GetVersion(); },
                                  .GetPlatform = [this] { return GetPlatform(); },
                                  .GetUserCreatedAt = [this] { return GetUserCreatedAt(); }},
      SendBy(*this)));
  m_schedules = Register(std::make_unique<EventSchedules>(data, m_time));
  m_alerts = Register(std::make_unique<Alerts>(*this, data));
  m_rewardDistributors = Register(std::make_unique<RewardDistributors>(data));
  m_features = Register(std::make_unique<Features>(data));
  // Questions about the player, answered in two parts: the club here, and league, bonus, stage and
  // attribution at the end of LumoraGame::Create. They can be relied on only after that.
  m_playerFacts = std::make_shared<PlayerFactSources>();
  // Clubs are made later, in MakeMailAndClubs, so this looks them up at the call. A player without
  // a club gives an empty answer, not a club with no name and level 0.
  m_playerFacts->GetClub = [this]() -> std::optional<PlayerFactSources::Club> {
    const auto club = m_clubs->GetClub();
    if (!club) return {};
    return PlayerFactSources::Club{club->Name(), club->GetCurrentLevel()};
  };
  // Segments judge the player by a profiler of their own, which no screen changes.
  m_userProfiler = Register(CreateUserProfiler());
  // Has to take the pointer now: MakeEvents puts a second profiler into m_userProfiler, and
  // segments made after that would share the one used elsewhere.
  m_userSegments = Register(std::make_unique<UserSegments>(data, m_userProfiler));
}

void CasualGame::MakeEvents() {
  auto* const data = m_dataStoreController;
  m_eventTickets = Register(std::make_unique<EventTickets>(*this, data));
  m_gachaBoxes = Register(std::make_unique<GachaBoxes>(*this, data));
  m_gachaEvents = Register(std::make_unique<GachaEvents>(*this, data, *m_gachaBoxes));
  // The scoreboards keep their data in the inventory: one function writes it there, the other
  // reads it back. The inventory is looked up at each call and was made in MakeFrame.
  m_scoreboards = Register(std::make_unique<ScoreboardController>(
      SendBy(*this), m_environment->scoreboardURL, [this](auto& data) { SaveScoreboardData(*m_inventory, data); },
      [this] { return LoadScoreboardData(*m_inventory); }, [this] { return m_time->CurrentUnixTime(); }));
  // Answers no for as long as the login is being renewed.
  m_scoreboards->CanPost = [this] { return !m_authenticator->IsRenewingLogin(); };
  // Leaderboards need both the feature switch and a Facebook connection. Both are asked anew each
  // time, so a player who connects during the game needs no restart. With the switch off, Facebook
  // isn't asked.
  m_leaderboardController = Register(std::make_unique<LeaderboardController>(
      m_scoreboards, *m_inventory, [this] { return m_features->GetValue("Leaderboards") && IsFacebookConnected(); }));
  // Needs the inventory, while LumoraGame's inventory needs this controller. The circle is closed
  // by LumoraGame::Create, which hands the pointer back once both exist.
  m_signalsAndStorageController =
      Register(std::make_unique<SignalsAndStorageController>(m_leaderboardController, m_inventory));
  m_collectionEvents = Register(std::make_unique<CollectionEvents>(*this, data));
  m_localNotifications = Register(std::make_unique<LocalNotifications>(data));
  m_localNotificationEvents = Register(std::make_unique<LocalNotificationEvents>(data));
  m_notificationsController = Register(std::make_unique<CasualNotificationsController>(
      LMNotificationManager::Create(), m_environment->EnableLocalNotifications));
  m_IAPProducts = Register(std::make_unique<IAPProducts>(data));
  m_rewardGroups = Register(std::make_unique<RewardGroups>(data));
  // Gathers the names afresh at each call, since the fields come from tables that aren't loaded
  // yet while the services are being made. A list taken here once would miss them.
  auto profileFields = [this] {
    std::vector<std::string> names;
    for (auto& field : m_userProfileFields->GetFields()) names.push_back(field.FieldName());
    return names;
  };
  m_userAnalyticsController = Register(std::make_unique<UserAnalyticsController>(
      m_environment->userAnalyticsURL, UserIdOf(*this), [this] { return m_time->CurrentUnixTime(); }, SendBy(*this),
      profileFields));
  // From here on m_userProfiler means this second profiler. The segments hold on to the first, so
  // what is changed in this one doesn't alter which segments the player falls into.
  m_userProfiler = Register(CreateUserProfiler());
  m_scaleSets = Register(std::make_unique<ScaleSets>(data));
  // Joins the two tables made before it, so both must stay above.
  m_rewardScaleSets = Register(std::make_unique<RewardScaleSets>(data, m_rewardGroups, m_scaleSets));
  m_scoreboardEventController = Register(std::make_unique<ScoreboardEventBusController>());
  m_goals = Register(std::make_unique<GoalsController>(*this, data));
  m_gameSettings = Register(std::make_unique<Casual::GameSettings>(data));
  // ShowGoal uses the toaster, which is made only in MakeStores; no goal may be announced before
  // then.
  m_goalPoolSets = Register(
      std::make_unique<GoalPoolSets>(*this, data, [this](const GoalNotice& notice) { ShowGoal(*this, notice); }));
  // The function passes whatever arguments it gets on to GetGoalSet, so the goal events depend on
  // that one question and not on the whole controller.
  m_goalEvents = Register(std::make_unique<GoalEvents>(
      *this, data, *m_goalPoolSets, [this](auto&&... wanted) { return m_goals->GetGoalSet(wanted...); }));
  m_teams = Register(std::make_unique<TeamsController>(m_environment->teamsURL, UserIdOf(*this), SendBy(*this)));
  m_eventTeamConfigs = Register(std::make_unique<EventTeamConfigs>(data));
  m_teamLeaderboardEvents = Register(std::make_unique<TeamLeaderboardEvents>(*this, data));
}

void CasualGame::MakeMailAndClubs() {
  auto* const data = m_dataStoreController;
  m_items = Register(std::make_unique<ItemController>(data));
  m_clubIcons = Register(std::make_unique<ClubIcons>(data));
  m_clubLevels = Register(CreateClubLevels());
  m_inbox = Register(std::make_unique<Inbox>(*this, m_environment->inboxURL, SendBy(*this)));
  m_platformInbox = Register(std::make_unique<PlatformInbox>(
      m_environment->platformInboxURL, SendBy(*this),
      PlatformInbox::Callbacks{.GetTime = [this] { return GetTime(); },
                               .ShowGift = [this](auto& gift) { return ShowGift(*this, gift); }}));
  // No member keeps the prize mail. The local pointer is enough, because the registered object
  // lives on with the game and the callback below holds a copy of the pointer.
  auto* prizeMail = Register(std::make_unique<PrizeMail>(
      *m_platformInbox, *m_inventory, [this] { return IsOnline(); },
      [this](auto& letter) { return ShowPrize(*this, letter); }));
  // Set here and not where the leaderboards are made, because the mail needs the platform inbox,
  // which comes later. A prize won is put into the player's language before it is sent, so the
  // letter holds finished text.
  m_leaderboardController->SendPrize = [prizeMail](const LeaderboardPrize& won) {
    // Works from the inside out: both values are translated first and then set into the translated
    // sentence. Exactly two values are read, so Words must always hold two.
    auto translate = [](const LeaderboardPrize::Words& words) {
      return Translate(words.sentence, {Translate(words.values[0]), Translate(words.values[1])});
    };
    prizeMail->Send(
        {translate(won.sender), translate(won.subject), translate(won.text), won.prize, won.isAnnounced, won.rank});
  };
  m_clubs = Register(std::make_unique<ClubsController>(*this, m_environment->clubsURL));
}

// What is for sale, what comes as a gift, and what VIP players get on top.
void CasualGame::MakeStores() {
  auto* const data = m_dataStoreController;
  m_vipTiers = Register(std::make_unique<VIPTiers>(data));
  // Owned but not registered: it has no turn of its own and only serves the reward data, which
  // gets its pointer.
  auto* itemProfiler = Own(std::make_unique<ItemProfiler>(*this));
  m_dynamicRewardData = Register(std::make_unique<DynamicRewardData>(data, itemProfiler));
  m_dynamicRewardGroups = Register(std::make_unique<DynamicRewardGroups>(*this, data));
  m_stores =
      Register(std::make_unique<Stores>(*this, data, m_IAPProducts, m_environment->finalizePurchaseURL, SendBy(*this)));
  m_adConfigs = Register(std::make_unique<AdConfigs>(*this, data));
  m_leagues = Register(std::make_unique<LeaguesController>(*this, data, m_environment->leagueURL, SendBy(*this)));
  m_minigames =
      Register(std::make_unique<Minigames>(data, *m_rewardGroups, *m_assetController, *m_eventTickets, *m_inventory));
  m_alertEvents = Register(std::make_unique<AlertEvents>(*this, data, m_alerts));
  m_purchaseItems = Register(std::make_unique<PurchaseItems>(*this, data));
  m_sales = Register(std::make_unique<Sales_Legacy2019>(*this, data));
  m_priceSets = Register(std::make_unique<PriceSets>(data, m_scaleSets));
  // Also only owned. It combines the segments of MakeProfile with the products of MakeEvents.
  m_iapSegments = Own(std::make_unique<IAPSegments>(data, m_userSegments, m_IAPProducts));
  m_dynamicOffers = Register(std::make_unique<DynamicOffers>(*this, data));
  m_offerSets = Register(std::make_unique<DynamicOfferSets>(*this, data));
  m_ltos = Register(std::make_unique<LTOs>(*this, data));
  m_TSOs = Register(std::make_unique<TSOs>(*this, data));
  // Both values are passed on, not the difference: a step from 0.4 to 0.6 arrives as that pair and
  // not as 0.2. The callback is set here because the TSOs didn't exist when the goal events were
  // made.
  m_goalEvents->OnProgress = [this](float before, float now) {
    m_TSOs->ReportTrigger(TSOs::GameTriggerType::GoalEventProgress, before, now);
  };
  // Rewards from messages are paid out through the game's Transaction, so this service needs no
  // knowledge of how they are booked.
  m_messageRewards = Register(std::make_unique<MessageRewards>(
      *m_platformInbox, *m_inventory,
      [this](auto& rewards, auto& event, auto& source) { return Transaction(rewards, event, source); }));
  // Builds on the message rewards, and is built upon in turn by the referrals below. ShowGift can
  // be used only from here on.
  m_gifts = Register(std::make_unique<Gifts>(*this, data, *m_messageRewards));
  m_referralService = Register(std::make_unique<ReferralService>(SendBy(*this), m_environment->referralURL));
  m_referrals = Register(std::make_unique<Referrals>(*this, data, *m_referralService, *m_gifts, TranslateBy(*this)));
  m_loyaltyCards = Register(std::make_unique<LoyaltyCards>(*this, data));
  // The switch is read at each purchase. While it is off the purchase isn't tracked on the loyalty
  // card, and nothing here makes up for it later.
  m_stores->OnPurchaseClaimed = [this](const RewardGroup& granted, float price) {
    if (m_features->GetValue("loyalty_card")) m_loyaltyCards->TrackLoyaltyPurchase(granted, price);
  };
  m_stores->OnGrantedLate = [this](const std::string& sale) { m_offerSets->OnGrantedLate(sale); };
  // The goal, gift and prize notices all end up here, though the services that raise them were
  // made long before. That works only because they look the toaster up when they have something to
  // show.
  m_toasterManager = Register(std::make_unique<ToasterManager>(*m_features));
  m_vipTierBoostEvents = Register(std::make_unique<VIPTierBoostEvents>(*this, data));
  // The boost is asked for at each call, so it starts and ends with its event. With no event
  // running it is 0 tiers.
  m_vipController = Register(std::make_unique<VIPController>(m_features, m_inventory, m_vipTiers, [this] {
    auto boost = m_vipTierBoostEvents->GetActiveVIPTierBoost();
    return boost ? boost->GetVIPTierBoost() : 0;
  }));
  m_levelGates = Register(std::make_unique<LevelGates>(data, m_inventory));
}
