// Plays the stages as they ship, and prints what comes back of a player's coins stage by stage, what jackpots add for
// every level and bet, and how long goals and collections take. play_lives has all the rest that pays.
#include <algorithm>
#include <cstdlib>

#include "engine/base/Log.h"
#include "events/collections/CollectionEvents.h"
#include "events/goals/GoalPool.h"
#include "kit/PlayRound.h"

namespace {

// Sums up the rounds of a row before it divides, so an expensive round weighs more than a cheap
// one. A cost of 5'000 with 4'500 won gives 0.900.
void PrintStages(RoundGame& game, int rounds) {
  fmt::print(
      "{} rounds a row, lowest bet    level   coins back per coin   bingos   tiles   bonus   mastery   seconds\n",
      rounds);
  for (auto& stage : game->m_stages->GetAllStages()) {
    for (int level : {stage->m_stage->unlockLevel, 12, 40}) {
      for (int option = 0; option < int(stage->m_stage->cardOptions.size()); ++option) {
        Played all;
        for (int i = 0; i < rounds; ++i) {
          // Coins and level are set anew before each round, so that what earlier rounds paid or
          // taught doesn't shift the later ones of the row.
          game.Own("coins", 1'000'000);
          game.ReachLevel(level);
          // The last argument is the index of the bet, and 0 is the lowest.
          const auto played = PlayRound(game, stage->reference(), option, 0);
          all.cost += played.cost;
          all.bingos += played.bingos;
          all.tiles += played.tiles;
          all.bonus += played.bonus;
          all.mastery += played.mastery;
          all.seconds += played.seconds;
        }
        const auto& cards = stage->m_stage->cardOptions[option];
        fmt::print("{:<14}{:>3} {:<14}{:>8}{:>22.3f}{:>9.3f}{:>8.3f}{:>8.3f}{:>10.3f}{:>10.0f}\n", stage->m_stage->name,
                   cards.cardCount, cards.autoDaub ? "cards" : "cards by hand", level, all.Won() / all.cost,
                   all.bingos / all.cost, all.tiles / all.cost, all.bonus / all.cost, all.mastery / all.cost,
                   all.seconds / rounds);
      }
    }
  }
}

// How often a round wins a jackpot tile although its draw says no, or doesn't although it says yes.
double JackpotsWon(RoundGame& game, const std::string& stage, float winRate, int rounds) {
  auto& table = *game.Data().Jackpots_2_1;
  std::vector<RDJackpot> shipped, changed;
  for (auto& jackpot : table.GetDocuments()) shipped.push_back(*jackpot);
  // The assignment yields `changed` itself, so the loop writes to the copies and `shipped` keeps
  // the rates that go back at the end.
  for (auto& jackpot : changed = shipped) jackpot.winRate = winRate;
  table.SetDocuments(changed);
  // The highest bet at the highest level, so that bet and level keep as few jackpots closed as
  // they can.
  const int highest = int(game->m_stages->Get(stage)->m_mode->betMultipliers.size()) - 1;
  game.ReachLevel(126);
  int won = 0, all = 0;
  for (int i = 0; i < rounds; ++i) {
    // Close to the largest 32-bit int, 2'147'483'647, so there is little room to raise it.
    game.Own("coins", 2'000'000'000);
    // Takes the card options 0, 1 and 2 in turn, so the stage must have three.
    won += PlayRound(game, stage, i % 3, highest).jackpots;
    // Every jackpot of the stage counts in each round: 2000 rounds with three of them make 6000.
    all += int(game->m_stages->Get(stage)->GetJackpots().size());
  }
  // The table belongs to the game that all other measurements share, so it has to be put back
  // before the next of them plays.
  table.SetDocuments(shipped);
  return double(won) / all;
}

// Whoever waits for the highest value and bets as little as opens the jackpot gets the most out of it.
void PrintJackpots(RoundGame& game, int rounds) {
  for (auto& stage : game->m_stages->GetAllStages()) {
    const auto jackpots = stage->GetJackpots();
    if (jackpots.empty()) continue;
    fmt::print("\n{}: {:.2f} % of the drawn jackpots are won, and {:.3f} % of all others\n", stage->m_stage->name,
               100 * JackpotsWon(game, stage->reference(), 1, rounds),
               100 * JackpotsWon(game, stage->reference(), 0, rounds));
    fmt::print("level   bet a round   rounds for a draw   for one above the lowest   coins back per coin: at most\n");
    for (int level : {5, 8, 10, 13, 16, 20, 25, 30, 40, 50, 70, 90, 126}) {
      const auto bets = stage->GetValidBetTiers(stage->GetMinimumBetPerRound(), level);
      for (std::size_t tier = 0; tier < bets.size(); ++tier) {
        double odds[2] = {}, back = 0, higher = 0;
        // Runs from the last to the first, and so relies on the rarest being last. Testing before
        // the decrement lets an unsigned index end at 0.
        for (std::size_t i = jackpots.size(); i-- > 0;) {  // a rare one takes the place of those below it
          auto& record = *jackpots[i]->m_jackpot;
          if (!jackpots[i]->IsUnlockedByBetTier(int(tier))) continue;
          // Reckoned from the highest bet of the level whatever is bet now, which is why a low bet
          // gets more out of it.
          const double best = (record.basePayoutMultiplier + record.payoutMultiplier) * stage->GetMaxBetPerRound(level);
          // Only the part of the rate that rarer ones leave counts: with 0.001 above and 0.01
          // here, 0.009 remain. A rate of 0.001 and a value of 50'000 at a bet of 100 add 0.5.
          back += (record.winRate - higher) * best / bets[tier];
          // After the loop odds[0] is the rate of the lowest open jackpot, and odds[1] that of the
          // lowest open one apart from index 0.
          higher = odds[0] = record.winRate;
          if (i > 0) odds[1] = record.winRate;
        }
        // Bets that open no jackpot get no row, which also avoids dividing by zero. The third
        // number is 0 if none above the lowest is open.
        if (odds[0] > 0)
          fmt::print("{:>5}{:>14}{:>19.0f}{:>29.0f}{:>31.3f}\n", level, bets[tier], 1 / odds[0],
                     odds[1] > 0 ? 1 / odds[1] : 0, back);
      }
    }
  }
}

// ---------- goals

class GoalPlayer : public engine::Living, public ISignalsAndStorageListener {
 public:
  std::vector<BatchableOperation> SignalBroadcasted(const Signal& signal) override {
    // Signals count for one goal at a time, and for none while the pointer is empty.
    if (m_goal) m_goal->m_progress += m_goal->ProcessSignal(signal);
    return {};
  }
  std::shared_ptr<Goal> m_goal;
};

// A careful player never bets more than the least, and plays for nothing else.
void PrintGoals(RoundGame& game, int players) {
  GoalPlayer player;
  // The controller is given the address of a local object, so it must be unregistered before this
  // function returns.
  game->m_signalsAndStorageController->RegisterListener(&player);
  fmt::print("\nminutes for a goal at the lowest bet   level   half of the players, nine of ten\n");
  for (auto& record : game.Data().GoalPools_2_4->GetDocuments())
    for (std::size_t place = 0; place < record->goalsInPool.size(); ++place)
      for (int level : {2, 9, 30}) {
        std::vector<double> minutes;
        for (int i = 0; i < players; ++i) {
          GoalPool pool(*game.game, record, level, 1);
          pool.SetUpSequential({1, 1});
          // Let go before the level is set, so that signals from that don't count for the previous
          // player's goal.
          player.m_goal = nullptr;
          game.ReachLevel(level);
          player.m_goal = pool.GetGoal(int(place));
          auto& stages =
              game.Data().Missions_2_4->Get(player.m_goal->m_goalData->missionReference)->ReferencesForMission;
          // A mission that names no stages is played in the first one, and of several only the
          // first named is played.
          const std::string stage = stages.empty() ? "stage_1_ref" : std::string(stages.front());
          double seconds = 0;
          // A day of play is the limit, so that a goal that the lowest bet can't finish still
          // ends, with about 1440 minutes.
          while (!player.m_goal->IsComplete() && seconds < 24 * 3600) {
            game.Own("coins", 1'000'000);
            seconds += PlayRound(game, stage, 0, 0).seconds;
          }
          minutes.push_back(seconds / 60);
        }
        std::sort(minutes.begin(), minutes.end());
        // With 50 players these are the indexes 25 and 45, with a single one both are 0.
        fmt::print("{:<37}{:>7}{:>8.0f}{:>8.0f}\n", record->goalsInPool[place], level, minutes[minutes.size() / 2],
                   minutes[minutes.size() * 9 / 10]);
      }
  game->m_signalsAndStorageController->UnregisterListener(&player);
}

// ---------- collections

// An event leaves six days for its points, so that the last prize is to come after some five hours of play.
void PrintCollections(RoundGame& game, int players) {
  // A fixed time, so that which event is active doesn't depend on the day of the run.
  game.SetTime("2027-01-01T12:00:00Z");
  for (auto& event : game->m_collectionEvents->GetAllCollections())
    game->m_assetController->GetBundle(event->m_art->assetBundle)->status = AssetBundleData::Status::Downloaded;
  const auto event = game->m_collectionEvents->GetActiveEvents().at(0);
  const auto path = event->GetPath();
  fmt::print("\nprizes of {:<25} level   cards   rounds for the first   hours for each\n", event->m_art->displayName);
  for (auto& stage : game->m_stages->GetAllStages())
    for (int level : {5, 12, 40})
      for (int option : {0, int(stage->m_stage->cardOptions.size()) - 1}) {
        // Must come before IsUnlocked(), which depends on the level. Stages still closed there are
        // left out.
        game.ReachLevel(level);
        if (!stage->IsUnlocked()) continue;
        double first = 0;
        std::vector<double> hours(path.GetTotalNumberOfTiers());
        for (int i = 0; i < players; ++i) {
          game.Own(event->GetUnmergedPointsReference(), 0);
          int rounds = 0, reached = 0;
          double seconds = 0;
          while (reached < int(hours.size())) {
            game.ReachLevel(level);
            game.Own("coins", 1'000'000);
            seconds += PlayRound(game, stage->reference(), option, 0).seconds;
            ++rounds;
            // One round can reach several prizes. The points aren't spent, so each cost is
            // compared with all points since the start.
            for (; path.GetTierCost(reached) <= event->GetUnmergedPoints(); ++reached) {
              // Adds each player's part of the mean. The hours count from the start of play and
              // not from the prize before.
              hours[reached] += seconds / 3600 / players;
              if (reached == 0) first += double(rounds) / players;
            }
          }
        }
        fmt::print("{:<36}{:>5}{:>8}{:>23.1f}  ", stage->m_stage->name, level,
                   stage->m_stage->cardOptions[option].cardCount, first);
        for (const double tier : hours) fmt::print("{:>5.1f}", tier);
        fmt::print("\n");
      }
}

}  // namespace

int main(int argc, char** argv) {
  engine::SetLogLevel(0);
  engine::SetLogSink([](auto&) {});
  const int rounds = argc > 1 ? std::atoi(argv[1]) : 2000, players = argc > 2 ? std::atoi(argv[2]) : 200;
  RoundGame game;
  game->m_currentBonusLogicConfig = std::make_shared<BonusRoundLogicConfig>();
  PrintStages(game, rounds);
  PrintJackpots(game, rounds);
  // By default 50 players here and 10 for the collections. At least one is needed, or there would
  // be no middle to print.
  PrintGoals(game, std::max(1, players / 4));
  // Last, because it moves the game's clock for good.
  PrintCollections(game, std::max(1, players / 20));
}
