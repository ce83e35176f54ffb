// The tables of the game: their names, the class of their records, and the getter through which the framework reads
// them. This order is the order in which tables are asked for, so it is part of what the device has stored: add at the
// end only.
#pragma once
#include <string_view>

// GAME_TABLE(table, record) for those that only the game reads, TABLE(table, record, getter) for all others.
#define REFDATA_TABLES(GAME_TABLE, TABLE)                                                \
  GAME_TABLE(Stages_2_1, RDStage)                                                        \
  GAME_TABLE(StageMasteries_2_1, RDStageMastery)                                         \
  GAME_TABLE(PowerupSlots_2_1, RDPowerupSlot)                                            \
  GAME_TABLE(PowerupConfigs_2_1, RDPowerupConfig)                                        \
  GAME_TABLE(MetaDataItems_2_1, RDMetaDataItem)                                          \
  GAME_TABLE(UserInventoryItems_2_1, RDUserInventoryItem)                                \
  GAME_TABLE(BingoPatterns_2_1, RDBingoPattern)                                          \
  GAME_TABLE(LevelUpBonuses_2_1, RDLevelUpBonus)                                         \
  GAME_TABLE(StageAssets_2_1, RDStageAsset)                                              \
  TABLE(Stores_2_1, RDStore, Stores)                                                     \
  TABLE(StoreItems_2_1, RDStoreItem, StoreItems)                                         \
  GAME_TABLE(Daubers_2_1, RDDauber)                                                      \
  GAME_TABLE(InventoryDefaults_2_1, RDInventoryDefault)                                  \
  GAME_TABLE(BonusConfigs_2_1, RDBonusConfig)                                            \
  TABLE(IAPProducts_2_1, RDIAPProduct, IAPProducts)                                      \
  TABLE(Features_2_1, RDFeature, Features)                                               \
  GAME_TABLE(MysteryBoxItems_2_1, RDMysteryBoxItem)                                      \
  GAME_TABLE(PrizeWheels_2_1, RDPrizeWheel)                                              \
  GAME_TABLE(FiftyFifty_2_1, RDFiftyFifty)                                               \
  GAME_TABLE(CardPatterns_2_1, RDCardPattern)                                            \
  GAME_TABLE(BingoRateConfigs_2_1, RDBingoRateConfig)                                    \
  GAME_TABLE(GameTips_2_1, RDGameTip)                                                    \
  TABLE(UserSegments_2_1, RDUserSegment, UserSegments)                                   \
  TABLE(Jackpots_2_1, RDJackpot, Jackpots)                                               \
  GAME_TABLE(DauberSets_2_1, RDDauberSet)                                                \
  TABLE(CollectionItems_2_1, RDCollectionItem, CollectionItems)                          \
  TABLE(CollectionEventDataSets_2_1, RDCollectionEventData, CollectionEventDataSets)     \
  TABLE(RewardGroups_2_1, RDRewardGroup, RewardGroups)                                   \
  TABLE(TornelTests_2_1, RDTornelTest, TornelTests)                                      \
  TABLE(RemoteBundles_2_1, RDRemoteBundle, RemoteBundles)                                \
  TABLE(Alerts_2_1, RDAlert, Alerts)                                                     \
  TABLE(ScaleSets_2_1, RDScaleSet, ScaleSets)                                            \
  GAME_TABLE(Clickables_2_1, RDClickable)                                                \
  TABLE(GoalSetItems_2_1, RDGoalSetItem, GoalSetItems)                                   \
  TABLE(GoalSegmentedScalars_2_1, RDGoalSegmentedScalar, GoalSegmentedScalars)           \
  TABLE(GoalEvents_2_1, RDGoalEvent, GoalEvents)                                         \
  TABLE(LocalNotifications_2_1, RDLocalNotification, LocalNotifications)                 \
  TABLE(LocalNotificationEvents_2_1, RDLocalNotificationEvent, LocalNotificationEvents)  \
  GAME_TABLE(DauberBoosters_2_1, RDDauberBooster)                                        \
  TABLE(RewardScaleSets_2_1, RDRewardScaleSet, RewardScaleSets)                          \
  GAME_TABLE(Products_2_1, RDProduct)                                                    \
  GAME_TABLE(SaleItems_2_1, RDSaleItem)                                                  \
  GAME_TABLE(DynamicSaleItems_2_1, RDDynamicSaleItem)                                    \
  TABLE(LTOSets_2_1, RDLTOSet, LTOSets)                                                  \
  TABLE(HudIcons_2_1, RDHudIcon, HudIcons)                                               \
  GAME_TABLE(StageEvents_2_1, RDStageEvent)                                              \
  GAME_TABLE(PowerupMachines_2_1, RDPowerupMachine)                                      \
  TABLE(Localizations_2_1, RDLocalization, Localizations)                                \
  TABLE(VIPTiers_2_1, RDVIPTier, VIPTiers)                                               \
  TABLE(AdConfigs_2_1, RDAdConfig, AdConfigs)                                            \
  GAME_TABLE(GameModifierEvents_2_1, RDGameModifierEvent)                                \
  GAME_TABLE(GameModifiers_2_1, RDGameModifier)                                          \
  TABLE(GachaEvents_2_2, RDGachaEvent, GachaEvents)                                      \
  TABLE(Schedules_2_1, RDEventSchedule, CasualSchedules)                                 \
  TABLE(ClubIcons_2_1, RDClubIcon, CasualClubIcons)                                      \
  TABLE(UserProfileFields_2_1, RDUserProfileField, UserProfileFields)                    \
  TABLE(Leagues_2_1, RDLeague, CasualLeagues)                                            \
  TABLE(GameSettings_2_1, RDGameSetting, CasualGameSettings)                             \
  TABLE(ClubLevels_2_1, RDClubLevel, CasualClubLevels)                                   \
  TABLE(TeamLeaderboardEvents_2_2, RDTeamLeaderboardEvent, TeamLeaderboardEvents)        \
  GAME_TABLE(GlobalLeaderboards_2_2, RDGlobalLeaderboard)                                \
  TABLE(RepeatingEventSchedules_2_2, RDRepeatingEventSchedule, CasualRepeatingSchedules) \
  TABLE(Sales_2_3, RDSale, Sales)                                                        \
  TABLE(DynamicOffers_2_3, RDDynamicOffer, DynamicOffers)                                \
  TABLE(LTOs_2_3, RDLTO, LTOs)                                                           \
  TABLE(TSOs_2_3, RDTSO, TSOs)                                                           \
  GAME_TABLE(LobbyFeatures_2_4, RDLobbyFeature)                                          \
  GAME_TABLE(StageModes_2_4, RDMode)                                                     \
  TABLE(DynamicOfferSets_2_4, RDDynamicOfferSet, DynamicOfferSets)                       \
  TABLE(EventTicketItems_2_4, RDEventTicketItem, EventTicketItems)                       \
  TABLE(GachaBoxes_2_4, RDGachaBox, CasualGachaBoxes)                                    \
  TABLE(Goals_2_4, RDGoal, Goals)                                                        \
  TABLE(GoalSets_2_4, RDGoalSet, GoalSets)                                               \
  TABLE(Items_2_4, RDItem, CasualItems)                                                  \
  TABLE(PurchaseItems_2_4, RDPurchaseItem, PurchaseItems)                                \
  TABLE(CollectionEventArtSets_2_4, RDCollectionEventArt, CollectionEventArtSets)        \
  TABLE(CollectionEvents_2_4, RDCollectionEvent, CollectionEvents)                       \
  TABLE(RewardDistributors_2_4, RDRewardDistributor, RewardDistributor)                  \
  TABLE(EventTeamConfigs_2_4, RDEventTeamConfig, EventTeamConfigs)                       \
  TABLE(LobbyBanners_2_4, RDLobbyBanner, LobbyBanners)                                   \
  TABLE(AlertEvents_2_4, RDAlertEvent, AlertEvents)                                      \
  TABLE(Missions_2_4, RDMission, Missions)                                               \
  TABLE(GoalPoolSets_2_4, RDGoalPoolSet, GoalPoolSets)                                   \
  TABLE(GoalPools_2_4, RDGoalPool, GoalPools)                                            \
  TABLE(GameTriggers_2_4, RDGameTrigger, GameTriggers)                                   \
  TABLE(Referrals_2_4, RDReferral, Referrals)                                            \
  TABLE(AdsConfigGroups_2_4, RDAdsConfigGroup, AdsConfigGroup)                           \
  TABLE(Gifts_2_4, RDGift, Gifts)                                                        \
  TABLE(DynamicRewardData_2_4, RDDynamicRewardData, DynamicRewardData)                   \
  TABLE(DynamicRewardGroups_2_4, RDDynamicRewardGroup, DynamicRewardGroups)              \
  TABLE(LoyaltyCards_2_4, RDLoyaltyCard, LoyaltyCards)                                   \
  TABLE(LeagueTiers_2_4, RDLeagueTier, LeagueTiers)                                      \
  TABLE(LeagueDivisions_2_4, RDLeagueDivision, LeagueDivisions)                          \
  TABLE(Minigames_2_4, RDMinigame, CasualMiniGames)                                      \
  TABLE(PriceSets_2_4, RDPriceSet, PriceSets)                                            \
  TABLE(IAPSegments_2_4, RDIAPSegment, IAPSegments)                                      \
  TABLE(VIPTierBoostEvents_2_4, RDVIPTierBoostEvent, VIPTierBoostEvents)                 \
  TABLE(Announcements_2_4, RDAnnouncement, Announcements)                                \
  TABLE(LevelGates_2_4, RDLevelGate, LevelGates)

// Turns one row into a forward declaration: GAME_TABLE(Stages_2_1, RDStage) declares struct
// RDStage, and TABLE(Stores_2_1, RDStore, Stores) declares struct RDStore; the table name is
// dropped. The ellipsis takes the getter of the longer rows and stays empty for the shorter ones,
// so one macro fits both. The declaration lands in the global namespace, so a listed record has to
// be defined there: one inside a namespace would be another type and leave this one incomplete. An
// incomplete struct can serve as a template argument or behind a pointer, while its size and
// members need the header that defines it.
#define REFDATA_DECLARE_(table, Record, ...) struct Record;
// The list produces no code until it is expanded with two macros. Both kinds of rows get the same
// one here, since a declaration doesn't depend on who reads the table; passing two different
// macros would treat them apart. The last row ends without a backslash, so whoever appends a row
// must first add one to the row before it, or the new row falls outside the macro. A comment with
// two slashes can't stand within the rows either: lines are joined before comments are removed, so
// it would swallow the rows after it.
REFDATA_TABLES(REFDATA_DECLARE_, REFDATA_DECLARE_)
#undef REFDATA_DECLARE_

// The name under which a class of records is known to data and services.
template <class Record>
inline constexpr std::string_view kRecordName = {};
// Specializes the name for one record by turning its class name into a string: the row of
// Schedules_2_1 gives kRecordName<RDEventSchedule> the value "RDEventSchedule", without the table
// name or the getter. Renaming a struct therefore also changes the name that data and services
// have to use. A type without a row, such as RDScaleSetEntry, falls back to the empty view above
// and still compiles, so a forgotten row shows up as an empty name and not as an error. The match
// is exact: const RDStage would get the empty name too. Being inline, the constant can sit in a
// header that many sources include.
#define REFDATA_NAME_(table, Record, ...) \
  template <>                             \
  inline constexpr std::string_view kRecordName<Record> = #Record;
// Has to stay behind the general template and ahead of the first use of a listed record's name,
// because a specialization that follows such a use is ill-formed, and compilers needn't report it.
// A record can have one row only: a second table with the same class would merely repeat the
// declaration above, but here it would define the same specialization twice and fail to compile.
// The order of the rows makes no difference to either expansion in this header, so a build that
// succeeds says nothing about whether the order described at the top was kept.
REFDATA_TABLES(REFDATA_NAME_, REFDATA_NAME_)
#undef REFDATA_NAME_
