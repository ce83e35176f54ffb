/*
 * Lives a player's days against the real game and a services database, without a screen or a
 * network. LiveDay() moves the clock to each visit, and Visit() meets the others, takes offers,
 * then plays and collects in turn until his minutes are over or his coins are gone. Requests that
 * this causes pile up in the game until AnswerRequests() passes them to the services, so whatever
 * needs an answer has to call it first. Book() empties the game's list of transactions into sums
 * of coins and gems by source. The clock moves only by the steps taken here, so a month needs no
 * month to run.
 */
#include "PlayerLife.h"

#include <algorithm>
#include <limits>

#include "bonuses/PlayerBonusController.h"
#include "bonuses/club/ClubsDailyBonusController.h"
#include "competition/clubs/ClubsController.h"
#include "core/web/WebRequest.h"
#include "economy/daubers/DauberSets.h"
#include "economy/player/UserProfiler.h"
#include "economy/wallet/InventoryDefaults.h"
#include "engine/platform/SaveLater.h"
#include "events/boards/GlobalLeaderboards.h"
#include "events/boards/LeaderboardController.h"
#include "events/boards/PrizeMail.h"
#include "events/boxes/GachaEvents.h"
#include "events/clubs/ClubPoints.h"
#include "events/collections/CollectionEvents.h"
#include "events/goals/GoalPoolSets.h"
#include "events/leagues/LeaguesController.h"
#include "events/offers/DynamicOfferSets.h"
#include "events/offers/LTOs.h"
#include "events/offers/TSOs.h"
#include "events/teams/TeamLeaderboardEvents.h"
#include "kit/PlayRound.h"
#include "services/Players.h"
#include "services/RegularClubs.h"
#include "store/boxes/GachaBoxes.h"
#include "store/catalogue/Stores.h"
#include "store/videos/AdConfigs.h"

static constexpr double kHour = 3600, kDay = 24 * kHour;

// The callbacks set here hold `this`, so the object has to stay where it was built.
PlayerLife::PlayerLife(const Habits& habits, std::int64_t firstDay) : m_habits(habits), m_firstDay(double(firstDay)) {
  m_game->isConnected = true;
  m_game->m_currentBonusLogicConfig = std::make_shared<BonusRoundLogicConfig>();
  m_game->m_scoreboards->LoadSaveData();
  m_game->m_scoreboards->CanPost = {};
  m_game.ConnectInventory();
  m_game->m_leaderboardController->SendPrize = [this](auto& letter) {  // which he opens at once
    ++letters;
    // The word "inbox" and the source of the prize end up in the transaction's line, where
    // FindSource() tells regatta, league and boards apart by them.
    m_game->m_inventory->Transaction(letter.prize.item, letter.prize.qty, "inbox", letter.prize.src);
  };
  for (auto& event : m_game->m_collectionEvents->GetAllCollections())
    m_game->m_assetController->GetBundle(event->m_art->assetBundle)->status = AssetBundleData::Status::Downloaded;
  m_game->m_time->Configure(0, 0, int(firstDay));
  // Game and services get the same time before the token is issued, as its 400 days count from
  // then. A longer life needs a longer token.
  m_services.SetTime(firstDay);
  m_token = services::IssueAccessToken(m_services, m_game->GetUserID(), int(400 * kDay));
  m_game->m_leaderboardController->RegisterListener([this](auto& board, int rank, auto&) { NoteRank(board, rank); });
  m_game.Own("coins", 0);
  m_game.Own("games_played", 0);
  // Drops what setting coins and games to zero has noted. The default items then come as
  // transactions, so that the first coins are booked as "at the start".
  m_game->transactions.clear();
  for (auto& item : m_game->m_inventoryDefaults->GetInventoryItems())
    m_game->m_inventory->Transaction(item->item_reference, item->quantity, "inventory_default", "inventory_default");
  // Only after the default items are there, since the bonuses are read from the inventory.
  m_game->m_playerBonus->UpdateFromInventory();
  if (habits.isInClub) EnterClub();
  Book();
  // Index 0 stands for level 1. PlayARound() adds the others, so the size equals the level he has
  // reached.
  levels.push_back(Now());
}

PlayerLife::Moment PlayerLife::Now() const {
  // Stays 0 if no stage is open, which those who divide by it have to allow for.
  int highestBet = 0;
  for (auto& stage : m_game->m_stages->GetAllStages())
    if (stage->IsUnlocked())
      highestBet = std::max(highestBet, stage->GetMaxBetPerRound(m_game->m_inventory->GetUserLevel()));
  return {.rounds = m_rounds,
          .seconds = m_played,
          .time = m_game->GetTime() - m_firstDay,
          .level = m_game->m_inventory->GetUserLevel(),
          .coins = m_game.Owned("coins"),
          .gems = m_game.Owned("tokens"),
          .tickets = m_game.Owned("gacha_ticket"),
          .highestBet = highestBet,
          .dailyBonus = m_game->m_playerBonus->GetDailyBonus()->GetNextBonusAmount()};
}

// ---------- his days

void PlayerLife::PassUntil(double time) {
  // `time` counts in seconds from the first day. If a long visit has already gone past it, the
  // clock isn't turned back and only the ten seconds below pass.
  if (const double seconds = m_firstDay + time - m_game->GetTime(); seconds > 0) m_game.Step(float(seconds));
  m_game.Step(10);  // by then every service has looked at the time
}

void PlayerLife::LiveDay() {
  // 0 and 6 are the weekend. A day away leaves no record and doesn't move the clock, and the next
  // PassUntil() makes up for it in one step.
  const int weekDay = engine::DateTime::FromUnix(std::int64_t(m_firstDay + m_day * kDay)).WeekDay();
  if (m_habits.isAwayInTheWeek && weekDay != 0 && weekDay != 6) return void(++m_day);
  for (int visit = 0; visit < m_habits.visits; ++visit) {
    // Spreads the visits over 14 hours from eight o'clock: three are at 8:00, 12:40 and 17:20, a
    // single one at 8:00.
    PassUntil(m_day * kDay + (8 + 14. * visit / m_habits.visits) * kHour);
    Visit();
  }
  // Raised before the record is made, so that the first day has number 1.
  ++m_day;
  const int things = CountHisThings(), levelsOfDaubers = CountLevelsOfDaubers();
  // The exchange keeps today's count for tomorrow. A day is new only if the count is higher than
  // at the end of the last day he played.
  const bool isNew = things > std::exchange(m_things, things);
  const bool hasGrown = levelsOfDaubers > std::exchange(m_dauberLevels, levelsOfDaubers);
  const bool events = AreEventsTaken(), goals = AreGoalsTaken(false), trail = AreGoalsTaken(true);
  days.push_back({m_day, isNew, isNew || hasGrown, events, goals, trail, events && goals && trail});
}

int PlayerLife::CountHisThings() const {
  int things = 0;
  for (auto& stage : m_game->m_stages->GetAllStages()) {
    if (!stage->IsUnlocked()) continue;
    // One for the stage and one for each bet open to him, so a new level counts as new when it
    // opens a bet. A stage with four bets and two finished mastery objects makes 7.
    things += 1 + int(stage->GetValidBetTiers(1, m_game->m_inventory->GetUserLevel()).size());
    for (auto& [item, tier] : stage->m_stageMastery.m_masteryObjects)
      things += tier.totalPieces > 0 && m_game.Owned(item) >= tier.totalPieces;
  }
  for (auto& dauber : m_game.Data().Daubers_2_1->GetDocuments()) things += m_game.Owned(dauber->reference) > 0;
  return things;
}

int PlayerLife::CountLevelsOfDaubers() const {
  // Claimed levels of the sets and levels of the single daubers in one sum, which LiveDay() only
  // compares with the day before.
  int levels = 0;
  for (auto& set : m_game->m_dauberSets->GetAllDauberSets()) {
    levels += set.GetLastClaimedLevel();
    for (auto& dauber : set.GetDaubers()) levels += dauber->GetLevel();
  }
  return levels;
}

bool PlayerLife::AreEventsTaken() {
  // True if no event runs. It looks at the merged points, so it depends on Collect() having put
  // the loose ones in.
  return std::ranges::all_of(m_game->m_collectionEvents->GetActiveEvents(),
                             [](auto& event) { return event->GetPath().IsComplete(event->GetMergedPoints()); });
}

bool PlayerLife::AreGoalsTaken(bool isTrail) {
  // Looks at weekly sets only, and `isTrail` picks those whose goals come in sequence. Without
  // such a set there is nothing left to take, and the answer is true.
  for (auto& set : m_game->m_goalPoolSets->GetActive())
    if (set->GetGoalLength() == GoalLength::Weekly && set->IsSequential() == isTrail)
      for (auto& goal : set->GetActiveGoals(false))
        if (!goal->m_isRedeemed) return false;
  return true;
}

void PlayerLife::Visit() {
  m_game->m_userProfiler->RecordLoginTimestamp();
  MeetOthers();
  TakeOffers();
  // Days 0 to 6 are week 0. The exchange notes the week in the same step as the test, so that
  // later visits of the week don't buy again.
  if (m_habits.dollarsInAWeek > 0 && std::exchange(m_lastWeekPaid, m_day / 7) != m_day / 7)
    Buy(m_habits.dollarsInAWeek);
  // Measured in time spent on rounds. Collecting, offers and videos take none of it.
  const double end = m_played + m_habits.minutes * 60;
  do {
    Collect();
    // In a do loop `continue` goes to the condition, so the end of the visit is still checked. A
    // video that brought coins leads to another try, and with neither a round nor a video he notes
    // the wait for the hourly bonus and leaves.
    if (PlayARound() || GetCoins()) continue;
    waits.push_back(m_game->m_playerBonus->GetHourlyBonus()->GetSecondsUntilNextBonus());
    break;
  } while (m_played < end);
  // Takes what the last round has brought, which would otherwise wait for the next visit.
  Collect();
}

// In any stage, as high as his caution lets him.
bool PlayerLife::PlayARound() {
  struct Choice {
    std::string stage;
    int tier;
  };
  std::vector<Choice> careful, possible;
  for (auto& stage : m_game->m_stages->GetAllStages()) {
    if (!stage->IsUnlocked()) continue;
    const auto bets = stage->GetValidBetTiers(stage->GetMinimumBetPerRound(), m_game->m_inventory->GetUserLevel());
    const auto affordable = [&](double purse) {
      // Counts the bets within the purse and so relies on their rising order; -1 means none. With
      // bets of 100, 200 and 500, 3000 coins and a caution of 10, the purse is 300 and the index
      // 1.
      return int(std::ranges::count_if(bets, [&](int bet) { return bet <= purse; })) - 1;
    };
    const int coins = m_game.Owned("coins"), tier = affordable(double(coins) / m_habits.caution);
    if (tier >= 0) careful.push_back({stage->reference(), tier});
    // Kept for when his caution allows no stage at all. He then plays the lowest bet that he can
    // pay, rather than stop with coins left.
    if (affordable(coins) >= 0) possible.push_back({stage->reference(), 0});
  }
  const auto& choices = careful.empty() ? possible : careful;
  if (choices.empty()) return false;
  auto& random = engine::TheRandom();
  // The upper end of Int() is not drawn, or the index could pass the last choice. The same holds
  // for the three card options below.
  const auto& [stage, tier] = choices[std::size_t(random.Int(0, int(choices.size())))];
  const double seconds = PlayRound(m_game, stage, m_habits.cards < 0 ? random.Int(0, 3) : m_habits.cards, tier).seconds;
  Book();
  m_game.Step(float(seconds));
  AnswerRequests();
  // Time and rounds go up before the new levels and onRound, both of which look at Now().
  m_played += seconds;
  ++m_rounds;
  while (int(levels.size()) < m_game->m_inventory->GetUserLevel()) levels.push_back(Now());
  if (onRound) onRound();
  return true;
}

bool PlayerLife::GetCoins() {
  const int before = m_game.Owned("coins");
  const auto video = m_game->m_adConfigs->GetAvailableAdConfig(false);
  // There may be no video, or he may have seen as many as it allows.
  if (m_habits.watchesVideos && video && video->GetAdViewCount() < video->MaxAdViews()) {
    Watch(video->PayoutQuantity(), "store_view");
    video->TrackWatchedAd();
  }
  // Tells whether he has more coins, not whether he saw a video. Visit() tries another round on a
  // yes, so one without gain would keep it going.
  return m_game.Owned("coins") > before;
}

// ---------- what waits for him

void PlayerLife::Collect() {
  auto& bonuses = *m_game->m_playerBonus;
  // The casts give both the one type that the list needs. The pointers are borrowed from the
  // controller and used only in this loop.
  for (IntervalBonus* bonus : {static_cast<IntervalBonus*>(bonuses.GetDailyBonus().get()),
                               static_cast<IntervalBonus*>(bonuses.GetHourlyBonus().get())}) {
    if (!bonus->IsAvailableToCollect()) continue;
    // Read before the claim, after which the next amount would be that of another bonus.
    const int amount = bonus->GetNextBonusAmount();
    const bool hasVideo = m_game->m_userSegments->Evaluate("daily_bonus_ad_segment");
    // The claim stands first, so that it happens for those who watch no videos, too. Half the
    // amount is rounded up: 501 gives 251.
    if (bonus->ClaimBonus() && m_habits.watchesVideos && hasVideo) Watch((amount + 1) / 2, "ad_bonus_popup");
  }
  CollectGoals();
  for (auto& event : m_game->m_collectionEvents->GetActiveEvents())
    if (event->GetUnmergedPoints() > 0) event->AddItems(std::numeric_limits<int>::max());
  // After goals and events, so that tickets and gems from them are spent in the same visit. Prizes
  // of sets and the choice of a dauber follow, since boxes can bring daubers.
  OpenBoxes();
  CollectDauberPrizes();
  WearStrongestDauber();
  Book();
}

void PlayerLife::CollectGoals() {
  for (auto& set : m_game->m_goalPoolSets->GetActive())
    for (auto& goal : set->GetActiveGoals(false))
      if (goal->IsUnclaimed()) set->RedeemGoal(goal->GetReference());
}

void PlayerLife::CollectDauberPrizes() {
  // Takes each level since the last claimed one, up to his level or the last prize, whichever is
  // lower. The prize is fetched before the claim but given only if the claim succeeds, and a level
  // without a prize is claimed all the same.
  for (auto& set : m_game->m_dauberSets->GetAllDauberSets())
    for (int level = set.GetLastClaimedLevel() + 1; level <= std::min(set.GetLevel(), set.GetPrizeCount()); ++level)
      if (const auto prize = set.GetLevelPrize(level); set.ClaimSetLevelPrize(level) && prize)
        m_game->Transaction(*prize, "dauber_set_level", set.GetReference());
}

void PlayerLife::WearStrongestDauber() {
  // What one point becomes with the dauber on. A reference that isn't known counts as 1, like one
  // without a boost.
  const auto boost = [&](const std::string& reference) {
    const auto dauber = m_game->m_daubers->Get(reference);
    return dauber ? dauber->GetModifiedValue(1, Dauber::ModifierEffect::Daubing_XP_Boost) : 1;
  };
  const std::string before = m_game->m_user->GetPlayerData()->ActiveDauberRef();
  // Begins with the one he wears, and only a stronger one replaces it, so that equal ones don't
  // make him change.
  std::string strongest = before;
  for (auto& dauber : m_game.Data().Daubers_2_1->GetDocuments())
    if (m_game.Owned(dauber->reference) > 0 && boost(dauber->reference) > boost(strongest))
      strongest = dauber->reference;
  if (strongest != before) m_game->m_user->ActivateDauber(strongest);
}

// Gems and tickets are good for nothing else. Of his coins he leaves enough to play with.
void PlayerLife::OpenBoxes() {
  // For a highest bet of 500 a careful player keeps 20'000 coins, and one who goes all in 50'000.
  const double kept = double(Now().highestBet) * (m_habits.caution > 1 ? 40 : 100);
  // The loop asks again after each box, as every purchase changes what he owns. The coins that he
  // keeps limit only boxes that cost coins.
  for (auto& box : m_game->m_gachaEvents->GetActiveGachas())
    while (box->CanPurchase() &&
           (box->m_gachaBox->currencyItem != "coins" || m_game.Owned("coins") - box->m_gachaBox->cost >= kept))
      m_game->m_gachaBoxes->PurchaseGachaBox(*box);
}

// Coins for gems he takes at once.
void PlayerLife::TakeOffers() {
  m_game->m_ltos->TriggerSalesAtSurfacePoint(LMDynamicOfferSurfacePoint::Lobby);
  m_game->m_TSOs->TriggerSalesAtSurfacePoint(LMDynamicOfferSurfacePoint::Lobby);
  // Buys at most one sale of each set in a visit. Those for real money are left to Buy().
  for (auto& set : m_game->m_offerSets->GetActiveEvents())
    if (const auto sale = set->GetCurrentSale(); sale && !sale->IsIAPPurchase() && sale->IsAffordable())
      set->Purchase(*sale, sale->GetItems(), [](auto, auto) {});
  Book();
}

// ---------- what he pays for, with his time or his money

void PlayerLife::Watch(int coins, const char* where) {
  // The source "ads" makes FindSource() book this under videos, wherever he watched it.
  m_game->m_inventory->Transaction("coins", coins, "ads", where);
  Book();
}

void PlayerLife::Buy(double dollars) {
  // Takes the first offer within his money, in the order of the list, and returns, so that he pays
  // once. The store is only for when no offer fits.
  for (auto& set : m_game->m_offerSets->GetActiveEvents()) {
    const auto sale = set->GetCurrentSale();
    if (!sale || !sale->IsIAPPurchase() || sale->GetIAPPrice() > dollars) continue;
    RewardGroup goods;
    for (auto& [item, quantity] : sale->GetItems()) goods.AddReward(item, quantity);
    m_game->m_salesRecords->AddPurchase(set->m_reference);
    return Grant(goods, sale->Reference(), sale->GetIAPPrice());
  }
  // The most expensive item that he can pay for; of equal ones the first stays. If all cost more,
  // he buys nothing.
  std::shared_ptr<const StoreItem> best;
  for (auto& item : m_game->m_stores->GetPageBehind(m_game->m_stores->Get("coin_store_ref"))->items)
    if (item->cost() <= dollars && (!best || item->cost() > best->cost())) best = item;
  if (best) Grant(*m_game->m_stores->GetRewards(*best), best->reference(), best->cost());
}

void PlayerLife::Grant(const RewardGroup& goods, const std::string& name, double dollars) {
  // The goods reach the inventory under "store_purchase", which is booked as bought. The price
  // goes to his profile and the store.
  m_game->Transaction(goods, "store_purchase", name, true);
  m_game->m_userProfiler->RecordIAP(name, "coins", float(dollars));
  m_game->m_stores->OnPurchaseClaimed(goods, float(dollars));
  Book();
}

// ---------- the others

void PlayerLife::MeetOthers() {
  // By his experience the service knows how high he bets.
  m_services.GetDatabase().Run(
      "INSERT INTO items (player, reference, traits) VALUES (?, 'xp', ?)"
      " ON CONFLICT DO UPDATE SET traits = excluded.traits",
      {m_game->GetUserID(), engine::JsonText({{"quantity", m_game.Owned("xp")}})});
  // The calls from here on only ask. The answers come with AnswerRequests() below, and results of
  // boards that have ended then reach NoteRank() through the listener.
  m_game->m_leaderboardController->CheckForLeaderboardResults(m_game->GetUserID());
  for (auto& event : m_game->m_teamLeaderboardEvents->GetActiveEvents()) {
    event->NoteVisit();
    event->AssignTeam({});
  }
  AnswerRequests();
  if (m_habits.isInClub) PlayForClub();
}

void PlayerLife::NoteRank(const LeaderboardDefinition& board, int rank) {
  // Of the global boards all but the daily one count as weekly.
  if (board.Source() == GlobalLeaderboards::Source)
    (board.ParentReference() == GlobalLeaderboards::Daily ? daysRanks : weeksRanks).push_back(rank);
  if (board.Source() != TeamLeaderboardEvent::UserSource) return;
  // This board has only his rank in the team. The team's own rank must be asked for, and the
  // answer comes later, so the callback keeps a copy of `rank`.
  m_game->m_leaderboardController->QueryEntriesForLeaderboards(
      {board.Beside(TeamLeaderboardEvent::TeamKey, TeamLeaderboardEvent::TeamSource)}, {board.Key()},
      [this, rank](auto& results) {
        // Takes only boards on which his team has a row. The level is the one he has when the
        // answer comes.
        for (auto& [team, boards] : results)
          if (!boards.empty() && boards[0].Self)
            races.push_back({m_game->m_inventory->GetUserLevel(), boards[0].Self->rank, rank});
      },
      LeaderboardController::DefaultRows, 0);
}

void PlayerLife::EnterClub() {
  // The club must exist in the database before he can join it. The answer is awaited, so that the
  // game knows of his club when the first visit begins.
  services::FoundClubsOfRegulars(m_services);
  m_game->m_clubs->JoinClub("regulars-bees", "", {});
  AnswerRequests();
}

// What his rounds have brought goes there without the letters that keep it safe on its way.
void PlayerLife::PlayForClub() {
  auto& leagues = *m_game->m_leagues;
  // Results, league and club are asked for and answered before points are posted, so that these
  // meet the current state.
  leagues.QueryResults(EntityType::Club, {});
  leagues.RefreshLeagueData(EntityType::Club);
  m_game->m_clubs->CheckUserClub({});
  AnswerRequests();
  if (const int points = m_game.Owned(LeaguesController::LEAGUE_POINTS_ITEM); points > 0) {
    leagues.PostScore(EntityType::Club, points, "round", {});
    leagues.PostScoreToInternalLeaderboard(EntityType::Club, points, "round", {});
    // Set to zero once posted, or the next visit would post the same points again.
    m_game.Own(LeaguesController::LEAGUE_POINTS_ITEM, 0);
  }
  const auto club = m_game->m_clubs->GetClub();
  // Without a club the experience stays with him until there is one.
  if (const int experience = m_game.Owned(ClubPoints::ClubXPItem); club && experience > 0) {
    club->IncreaseClubXp(experience, {});
    m_game.Own(ClubPoints::ClubXPItem, 0);
  }
  if (m_game->m_clubBonus->CanCollectBonus()) m_game->m_clubBonus->ClaimClubBonus();
  AnswerRequests();
}

// Of boards, teams and clubs. All that the game asks other services for stays without an answer.
void PlayerLife::AnswerRequests() {
  static constexpr const char* kServices[] = {"scoreboard/", "team/", "club/", "league/"};
  // Both clocks must agree, as the services judge times by their own.
  m_services.SetTime(std::int64_t(m_game->GetTime()));
  const auto& boards = *m_game->m_leaderboardController;  // scores leave once the inventory's service knows of them
  // `waiting` counts requests that were sent and not yet answered. The loop ends when none is
  // open, none is new and no score is left to post. A step of zero seconds lets the game go on
  // without moving its clock.
  for (int waiting = 0; waiting > 0 || !m_game->requests.empty() || boards.IsPosting(); m_game.Step(0)) {
    m_game->m_inventory->SendInventory();
    engine::FinishSaving();
    // Taken out of the game first, because an answer can lead to new requests. Those go into the
    // empty list and have their turn in the next pass.
    for (auto& request : std::exchange(m_game->requests, {})) {
      const std::string address = request->endpointUrl;
      // The inventory gets an empty success, which is enough for the scores that wait for it.
      if (address.ends_with("/inventory")) request->OnComplete(WebResponse(true, "", ""), *request);
      if (std::ranges::none_of(kServices, [&](auto* service) { return address.starts_with(service); })) continue;
      request->endpointUrl = m_services.Url("/" + address);
      request->m_headers["Authorization"] = "Bearer " + m_token;
      ++waiting;
      // Wraps the request's own callback, copied before it is replaced. Counting by reference
      // works because the loop doesn't leave this function while an answer is due.
      request->OnComplete = [&waiting, tell = request->OnComplete](auto& response, auto& asked) {
        --waiting;
        if (tell) tell(response, asked);
      };
      // Named with its class, so that the call goes to the game's own way of sending and not to an
      // override.
      m_game->LumoraGame::WebSend(request);
    }
  }
  Book();
}

// ---------- his books

static std::string FindSource(const std::string& line) {
  // The first part found in the line decides, so narrow ones must stand before wide ones: " inbox
  // island_regatta" has to come before " inbox ", or regatta prizes would count as boards. A space
  // at the end asks for the whole word, while parts without one also match longer names.
  static constexpr std::pair<const char*, const char*> kSources[] = {{" match_start ", "bets"},
                                                                     {" bingo_game_reward ", "rounds"},
                                                                     {" bonus_game_reward ", "bonus games"},
                                                                     {" extra_mastery_piece ", "pieces too many"},
                                                                     {" level_up_reward ", "new levels"},
                                                                     {" timed_bonus", "hourly bonus"},
                                                                     {" daily_bonus", "daily bonus"},
                                                                     {" goal", "goals"},
                                                                     {"_event_itr", "collections"},
                                                                     {" collection|", "boards"},
                                                                     {" clubs_daily_bonus ", "club bonus"},
                                                                     {"|regulars-bees|", "collections of clubs"},
                                                                     {" inbox clubs_cup", "league"},
                                                                     {" inbox island_regatta", "regatta"},
                                                                     {" inbox ", "boards"},
                                                                     {" item_", "daubers too many"},
                                                                     {" dauber_set_level ", "dauber sets"},
                                                                     {" ads ", "videos"},
                                                                     {" store_purchase ", "bought"},
                                                                     {" loyalty_card ", "bought"},
                                                                     {" virtual_purchase", "coins for gems"},
                                                                     {" gacha_box ", "boxes"},
                                                                     {" inventory_default ", "at the start"}};
  for (auto& [part, source] : kSources)
    if (line.find(part) != line.npos) return source;
  // A line that fits nothing becomes its own source, and so shows up as a row in the tables
  // instead of vanishing.
  return line;
}

void PlayerLife::Book() {
  // Empties the list, so that calling this often counts nothing twice. The 6 and 7 skip the item's
  // name with its space: "coins -200 match_start ..." takes 200 from "bets". Lines of other items
  // are dropped.
  for (auto& line : std::exchange(m_game->transactions, {})) {
    if (line.starts_with("coins ")) coins[FindSource(line)] += std::atof(line.c_str() + 6);
    if (line.starts_with("tokens ")) gems[FindSource(line)] += std::atof(line.c_str() + 7);
  }
}
