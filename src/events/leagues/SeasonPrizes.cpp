/*
 * Finds out how the player's club did in a season that is over, asks the members' board for his
 * own part in it, sends the prize as inbox letters and logs the outcome. Send starts the chain of
 * AskForResults, AskForSeason, TakeResults and Pay, along which one shared Result gathers what
 * each reply has told. The season to ask for comes from the notes that NotePlayed writes or,
 * without one that is over, from the previous season in the leagues' saved data. A failed query
 * marks nothing as handled, so a later Send can ask again.
 */
#include "events/leagues/SeasonPrizes.h"

#include "analytics/CasualTallix.h"
#include "analytics/records/ClubRecords.h"
#include "core/CasualGame.h"
#include "economy/inventory/InventoryController.h"
#include "engine/base/Log.h"
#include "events/boards/LeaderboardController.h"
#include "events/boards/LeaderboardPrizes.h"
#include "events/boards/PrizeMail.h"
#include "events/leagues/LeaguesController.h"

// The one status that Finish reports as a success. Every other text is the reason why no prize
// came.
static const std::string kComplete = "result_process_complete";

// All that is known so far.
struct SeasonPrizes::Result {
  EntityType entityType;
  std::string entityId;
  OnDone onComplete;
  std::optional<PlayedSeason> played = {};   // none: the club's last season, for whoever is in it
  std::shared_ptr<League> league = nullptr;  // in which the season was played
  // Set only after the league was found, so Finish may use the league unchecked wherever there is
  // a season.
  std::optional<LeagueServiceGetSeasonResponse> season = {};
  // Empty until the members' board has answered. Pay and Describe read it unchecked and so must
  // come after that.
  std::optional<ScoreboardEntity> self = {};  // the player among the members
  // Filled once by Pay, so that the letters, OnSeasonOver and the log all speak of the same
  // quantities.
  std::vector<Reward> rewards = {};
};

// The game's inventory must exist before this object is made, since the notes take hold of it
// here.
SeasonPrizes::SeasonPrizes(CasualGame& game, LeaguesController& leagues)
    : m_game(game),
      m_leagues(leagues),
      m_played{*game.m_inventory, LeagueSavedData::LEAGUE_METADATA_ITEM, "played_seasons"} {}

// There are two reasons to go on: the saved data says that results are due, or a noted season has
// ended. Without a current league neither counts, and the caller hears false at once, with nothing
// logged.
void SeasonPrizes::Send(EntityType entityType, OnDone onComplete) {
  const auto league = m_leagues.GetCurrentLeague(entityType);
  const auto entityId = m_leagues.GetEntityId(entityType);
  const std::string leagueId = league ? league->m_leagueData->leagueId : "";
  const bool isDue = league && entityId && m_leagues.SavedData()->ShouldQueryResults(leagueId, m_leagues.Now());
  if (!isDue && (!league || !FindPlayedSeason())) return onComplete ? onComplete(false) : void();
  // A player without a club can get here through a noted season, which brings its own club in
  // AskForResults.
  auto result = std::make_shared<Result>(Result{entityType, entityId.value_or(""), std::move(onComplete)});
  if (!isDue) return AskForResults(result);
  // The saved data must know the current season's end first, because AskForResults reads the
  // previous season from the same data.
  m_leagues.Service().QuerySeason(*entityId, leagueId, [=, this](auto& season) {
    if (!season || !season->league || !m_leagues.SavedData()) return Finish(result, "query_current_season_failed");
    m_leagues.SavedData()->UpdateCurrentSeason(leagueId, season->league->curEndTime, m_leagues.Now());
    m_game.SaveLeagueData(*m_leagues.SavedData());
    AskForResults(result);
  });
}

void SeasonPrizes::AskForResults(const ResultPtr& result) {
  LeagueSavedData& saved = *m_leagues.SavedData();
  result->played = FindPlayedSeason();
  // A noted season goes first, with the club and league it was played in, whatever the player's
  // club is now. Its turn is used up before the reply comes, so one that fails lets the others go
  // ahead next time.
  if (result->played) {
    result->entityId = result->played->club;
    m_lastAsked = result->played->end;
  } else {
    if (saved.m_prevLeagueId.empty()) return Finish(result, "no_previous_league_id");
    // With a previous season that ended at 2000 and a last result of 2000, there is nothing left
    // to ask for.
    if (saved.m_lastResultEndTime >= saved.m_prevSeasonEndTime)
      return Finish(result, "previous_results_already_queried");
  }
  const std::string leagueId = result->played ? result->played->league : saved.m_prevLeagueId;
  result->league = m_leagues.GetLeague(m_leagues.GetLeagueRefById(leagueId));
  // A noted season keeps its note here and gets another turn later.
  if (!result->league) {
    if (!result->played)
      saved.UpdateLastResultEndTime(saved.m_prevSeasonEndTime);  // for this run: newer tables may know it again
    return Finish(result, "results_league_not_found");
  }
  AskForSeason(result, leagueId, {});
}

// Asks a second time at most, since the second call has older set. For a note that ends at 1000, a
// first reply of 3000 leads to a question for 1000. If the reply to that is 3000 again, it goes on
// to TakeResults, which sees that the ends differ.
void SeasonPrizes::AskForSeason(const ResultPtr& result, const std::string& leagueId, std::optional<int> older) {
  m_leagues.Service().QueryResults(result->entityId, leagueId, older, [=, this](auto& season) {
    // Without a note this is 0, which turns off the second question below.
    const int end = result->played ? result->played->end : 0;
    // Where the service's clock is behind, the season still runs.
    if (!season || season->league->curEndTime < end) return Finish(result, "query_result_failed");
    // Unasked, the service tells of its last season. Who stayed away for longer has played in an older one.
    if (end && end < season->league->curEndTime && !older) return AskForSeason(result, leagueId, end);
    result->season = season;
    TakeResults(result);
  });
}

// Keeps at most one note for each end time, which IsHandled and MarkAsHandled rely on, as they
// look for the end alone. If the player scores for another club in the same season, the new note
// replaces the old one.
void SeasonPrizes::NotePlayed(const LeaderboardKey& board) {
  auto played = m_played.Read();
  const auto isSame = [&](auto& season) {
    return season.end == board.m_endTime && season.club == board.m_leagueEntityId && season.league == board.m_leagueId;
  };
  // Later points for the same club and season change nothing, so nothing is written.
  if (std::ranges::any_of(played, isSame)) return;
  // One prize a season, and after eight more seasons none.
  const std::int64_t kept = 8 * (std::int64_t(board.m_endTime) - board.m_startTime);
  // For a season from 1000 to 1100, kept is 800: a note that ended at 199 goes, one that ended at
  // 200 stays. The sum is taken in 64 bits, so it can't overflow an int.
  std::erase_if(played, [&](auto& old) { return old.end == board.m_endTime || old.end + kept < board.m_startTime; });
  played.push_back({board.m_leagueId, board.m_leagueEntityId, board.m_endTime});
  m_played.Write(played);
}

// They take turns, so that one of which the service can't tell keeps no other waiting.
std::optional<PlayedSeason> SeasonPrizes::FindPlayedSeason() const {
  // With ended notes 100 and 200 and m_lastAsked at 100, this gives 200. After that none is later,
  // and the first ended one, 100, has its turn again.
  std::optional<PlayedSeason> first;
  for (auto& season : m_played.Read()) {
    if (season.end > m_leagues.Now()) continue;
    if (season.end > m_lastAsked) return season;
    if (!first) first = season;
  }
  return first;
}

// The season counts as handled only once the members' board has answered. So a reply that is lost costs nobody his
// prize, and of two questions at a time the later one comes too late.
void SeasonPrizes::TakeResults(const ResultPtr& result) {
  const LeagueServiceLeague& season = *result->season->league;
  // A service that doesn't know older seasons tells of the last one.
  const bool isUnknown = result->played && result->played->end != season.curEndTime;
  // No rank means no prize, but the season is still marked, or each later Send would ask for it
  // again.
  if (result->season->latestRank <= 0 || isUnknown) {
    MarkAsHandled(*result);
    return Finish(result, "no_league_rank");
  }
  // The times come from the service's reply, so that the board is the one of the season being paid
  // and not of the one now running.
  const LeaderboardKey key{result->league->m_leagueData->leagueId, result->entityId, result->entityType,
                           season.curStartTime, season.curEndTime};
  // No top rows are asked for, as only the player's own row is used.
  m_leagues.QueryInternalLeaderboard(key, 0, [=, this](auto& board) {
    if (!board) return Finish(result, "no_internal_leaderboard_rank");
    if (IsHandled(*result)) return Finish(result, "previous_results_already_queried");
    result->self = board->self;
    // The letters first: what the game saves of the season then goes to the disk together with them.
    const std::string status = board->self.rank > 0 ? Pay(*result) : "no_internal_leaderboard_rank";
    if (m_leagues.OnSeasonOver) m_leagues.OnSeasonOver(Describe(*result));
    // This comes after a failed Pay as well, so a season whose tier or scale is not in the tables
    // isn't tried again.
    MarkAsHandled(*result);
    Finish(result, status);
  });
}

// A noted season is handled once its note is gone, any other once the last result reaches its end.
// Without saved data the answer is true, so that nothing is paid that couldn't be written down.
bool SeasonPrizes::IsHandled(const Result& result) const {
  if (!m_leagues.SavedData()) return true;
  if (!result.played) return result.season->league->curEndTime <= m_leagues.SavedData()->m_lastResultEndTime;
  const auto played = m_played.Read();
  return std::ranges::find(played, result.played->end, &PlayedSeason::end) == played.end();
}

void SeasonPrizes::MarkAsHandled(const Result& result) {
  if (IsHandled(result)) return;
  // The note's own end counts, even where the service told of another season, since the note is
  // what has to go.
  const int end = result.played ? result.played->end : result.season->league->curEndTime;
  auto played = m_played.Read();
  if (std::erase_if(played, [&](auto& season) { return season.end == end; })) m_played.Write(played);
  // This is done for noted seasons too, because the path without a note compares the previous
  // season with this time.
  m_leagues.SavedData()->UpdateLastResultEndTime(end);
  m_game.SaveLeagueData(*m_leagues.SavedData());
  m_game.m_inventory->Save();
}

// The club's rank in its tier picks the rewards, and the player's rank among the members scales
// them. Expects result.self to be set with a rank above 0.
std::string SeasonPrizes::Pay(Result& result) {
  const auto& season = *result.season;
  const League::Tier* tier = season.tier ? result.league->GetTierByIndex(season.tier->index) : nullptr;
  if (!tier) {
    engine::LogError("Error! Invalid tier index when processing league result!");
    return "invalid_league_tier";
  }
  const auto group = tier->m_rewardScaleSet.GetForBoundsValue(season.latestRank);
  if (!group) {
    engine::LogError("Error! Invalid reward scale set or reward group when processing league result!");
    return "invalid_reward_scaleset_or_reward_group";
  }
  const float scalar = result.league->m_internalScaleSet.GetScalarForBoundsValue(result.self->rank, 0);
  result.rewards = group->CreateScaledClone(scalar).Settle().Rewards;
  for (auto& reward : result.rewards) {
    const InboxRewardMessageData prize{
        .qty = reward.GetQuantity(), .item = reward.ItemName, .src = result.league->m_leagueData->reference};
    // One letter goes out for each reward. A share or quantity of zero sends none, yet the status
    // is still complete.
    if (scalar > 0 && prize.qty > 0)
      m_game.m_leaderboardController->SendPrize({{"Leagues {0}", {tier->GetDisplayName()}},
                                                 {LeaguesController::LEAGUE_INBOX_SUBJECT},
                                                 PrizeText(m_game, "{0} {1}", prize),
                                                 prize});
  }
  return kComplete;
}

// Needs the league, the season and the player's own row, but no rewards: a season without a prize
// is described with an empty list.
SeasonResult SeasonPrizes::Describe(const Result& result) {
  SeasonResult described{.league = result.league->m_leagueData->reference,
                         .clubId = result.entityId,
                         .clubData = result.season->entityData.value_or(""),
                         .tier = result.season->tier ? result.season->tier->index : 0,
                         .clubRank = result.season->latestRank,
                         .ownRank = result.self->rank,
                         .prizes = {}};
  for (auto& reward : result.rewards)
    if (reward.GetQuantity() > 0) described.prizes.push_back({reward.ItemName, reward.GetQuantity()});
  return described;
}

// Writes down how it ended, and tells who asked.
void SeasonPrizes::Finish(const ResultPtr& result, const std::string& status) {
  // The -1 values stand for what was not learned before the chain ended. Each block below
  // overwrites them as far as the result got.
  CLogLeagueResult::Facts facts{.status = status,
                                .success = status == kComplete,
                                .entity_id = result->entityId,
                                .rank = -1,
                                .score = -1,
                                .tier_index = -1,
                                .result_season_end_time = -1,
                                .internal_leaderboard_rank = -1,
                                .internal_leaderboard_score = -1,
                                .tier_display_number = -1};
  if (result->league) {
    facts.league_ref = result->league->m_leagueData->reference;
    facts.league_id = result->league->m_leagueData->leagueId;
  }
  if (auto& season = result->season) {
    facts.rank = season->latestRank;
    facts.score = season->latestScore;
    facts.season_end_time = engine::DateTime::FromUnix(season->league->curEndTime);
    facts.result_season_end_time = season->league->curEndTime;
    if (season->tier) facts.tier_index = season->tier->index;
    if (const auto* tier = result->league->GetTierByIndex(facts.tier_index)) {
      facts.division = tier->m_divisionData->displayName;
      facts.tier_display_number = tier->m_tierData->displayNumber;
    }
  }
  if (result->self) {
    facts.internal_leaderboard_rank = result->self->rank;
    facts.internal_leaderboard_score = result->self->score;
  }
  // The log has room for three rewards, and further ones are left out. With a single reward of 50
  // the quantities are 50, -1 and -1.
  const std::pair<CasualTallixData::Text&, int&> items[] = {{facts.item_0_name, facts.item_0_quantity},
                                                            {facts.item_1_name, facts.item_1_quantity},
                                                            {facts.item_2_name, facts.item_2_quantity}};
  for (std::size_t i = 0; i < std::size(items); ++i) {
    const bool isThere = i < result->rewards.size();
    if (isThere) items[i].first = result->rewards[i].ItemName;
    items[i].second = isThere ? result->rewards[i].GetQuantity() : -1;
  }
  if (m_leagues.SavedData() && !m_leagues.SavedData()->m_prevLeagueId.empty())
    facts.saved_previous_league_id = m_leagues.SavedData()->m_prevLeagueId;
  m_game.m_tallixController->LogGenericEvent("clubs", "league_result", CLogLeagueResult(facts));
  // False covers a failed query as well as a season without a prize; only the log tells them
  // apart.
  if (result->onComplete) result->onComplete(facts.success);
}
