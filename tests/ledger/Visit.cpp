#include "ledger/Visit.h"

#include <csignal>
#include <fcntl.h>
#include <sys/time.h>
#include <unistd.h>

#include "assets/AssetBundleController.h"
#include "economy/signals/GameFinishedSignal.h"
#include "events/boards/GlobalLeaderboards.h"
#include "events/clubs/ClubPoints.h"
#include "events/collections/CollectionEvents.h"
#include "events/teams/TeamLeaderboardEvents.h"
#include "kit/CapturedLog.h"
#include "kit/LeagueGame.h"
#include "kit/PlayRound.h"

namespace {

VisitPlan g_plan;

// The system ends the process, whatever its threads are doing.
void Reach(std::string_view moment) {
  if (g_plan.moment != moment || --g_plan.count != 0) return;
  const itimerval alarm{.it_interval = {}, .it_value = {0, g_plan.microseconds + 1}};
  setitimer(ITIMER_REAL, &alarm, nullptr);
}

class VisitedLumora : public LeagueLumora {
  COMPONENT_HERE(VisitedLumora, LeagueLumora)
 public:
  void WebSend(std::shared_ptr<WebRequest> request) override {
    request->OnComplete = [tell = request->OnComplete](const WebResponse& response, const WebRequest& asked) {
      if (tell) tell(response, asked);
      Reach("answer");
    };
    LeagueLumora::WebSend(std::move(request));
    Reach("request");
  }
  std::shared_ptr<const CasualEnvironment> CreateEnvironment() override {
    auto environment = std::make_shared<CasualEnvironment>(*LeagueLumora::CreateEnvironment());
    environment->EnableRefdsChecksum = true;  // tables that don't come are those of the last time
    return environment;
  }
};

class Ledger : public engine::Living, public ISignalsAndStorageListener {
 public:
  explicit Ledger(LumoraGame& game) : m_game(game) {}

  std::vector<BatchableOperation> SignalBroadcasted(const Signal& signal) override {
    if (const auto* round = dynamic_cast<const GameFinishedSignal*>(&signal); round && round->m_coinsEarned > 0) {
      auto boards = m_game.m_globalLeaderboards->GetAll();
      for (auto& board : m_game.m_stages->GetLeaderboards(*m_game.m_stages->Get(round->m_stageCompleted)))
        boards.push_back(board);
      for (auto& board : boards) Note(board.m_leaderboard.Name(), round->m_coinsEarned);
      const auto race = m_game.m_teamLeaderboardEvents->Get("pirates");
      if (race && race->IsResourceActive()) Note(race->GetTeamLeaderboard().Name(), race->ProcessSignal(signal));
    }
    if (const auto* added = dynamic_cast<const AddedToCollectionSignal*>(&signal); added && added->m_amountAdded > 0) {
      const auto fair = m_game.m_collectionEvents->Get(added->m_collectionAddedTo);
      Note(fair->GetUserLeaderboard().m_leaderboard.Name(), added->m_amountAdded);
      if (const auto club = m_game.GetClubID()) {
        Note(fair->GetMemberLeaderboard(*club).Name(), added->m_amountAdded);
        Note(fair->GetClubLeaderboard().m_leaderboard.Name(), added->m_amountAdded);
      }
    }
    if (const auto* change = dynamic_cast<const InventoryUpdatedSignal*>(&signal))
      if (change->m_itemName == "league_points" || change->m_itemName == "club_xp")
        Note(change->m_itemName, std::max(0, change->m_currentQuantity - change->m_previousQuantity));
    return {};
  }

 private:
  void Note(const std::string& name, int amount) {
    if (amount == 0) return;
    static const int file = open(g_plan.ledger.c_str(), O_WRONLY | O_APPEND | O_CREAT, 0600);
    const auto carrier = m_game.m_inventory->GetItem("ledger");
    const std::string line = fmt::format("{} {} {} {}\n", g_plan.firstLine, carrier->GetTraitInt("line"), name, amount);
    if (write(file, line.data(), line.size()) != ssize_t(line.size())) std::abort();
    carrier->SetItemTrait("line", g_plan.firstLine++);
  }
  LumoraGame& m_game;
};

class VisitedGame : public MailGameOf<VisitedLumora> {
 public:
  VisitedGame()
      : MailGameOf(g_plan.services, g_plan.player, g_plan.token, g_plan.time),
        m_ledger(std::make_unique<Ledger>(*game)) {
    game->isConnected = game->isReady = true;
    game->m_currentBonusLogicConfig = std::make_shared<BonusRoundLogicConfig>();
    game->m_assetController->GetBundle("fair_art")->status = AssetBundleData::Status::Downloaded;
    game->m_signalsAndStorageController->RegisterListener(m_ledger.get());
    if (g_plan.firstLine == 1) EnterClub();
  }
  void PlayOn() {
    VisitLobby();
    PlayRound(*this, "castle_dream", 0, 0);
    Reach("round");
    Pass(engine::TheRandom().Int(0, 30));
    const auto fair = game->m_collectionEvents->Get("fair");
    if (!fair || !fair->IsResourceActive()) return;  // events rest without the services
    game->m_inventory->Transaction(fair->GetUnmergedPointsReference(), 7, "round", "castle_dream");
    fair->AddItems(7);
    Reach("round");
    Pass(engine::TheRandom().Int(0, 30));
  }
  void VisitLobby() {
    Own("coins", 1'000'000);
    game->m_leaderboardController->CheckForLeaderboardResults(game->GetUserID());
    const auto race = game->m_teamLeaderboardEvents->Get("pirates");
    if (race) race->NoteVisit(), race->AssignTeam({});
    game->m_clubPoints->SendSoon();
  }
  void Pass(int frames) {
    for (; frames > 0; --frames) {
      engine::HoldRealTime(m_realTime += 0.1);
      if (!g_plan.isOffline) game->m_networkStatus->ReportSuccessfulRequest();
      world.Step(0.1f);
      std::this_thread::sleep_for(std::chrono::microseconds(game->waiting ? 500 : 50));
    }
  }
  std::shared_ptr<LMGameLogicConfig> Choose(const std::string& stage, int cardOption, int betTier) {
    auto config = std::make_shared<LMGameLogicConfig>(*game, game->m_stages->Get(stage));
    config->SetRoundData(cardOption, betTier);
    return config;
  }

 private:
  void Own(const std::string& item, int quantity) {
    game->m_inventory->Transaction(item, quantity - Owned(item), "test", "test");
  }
  void EnterClub() {
    game->m_clubs->CreateClub({.name = "Owls"}, "", {});
    Settle();
  }
  std::unique_ptr<Ledger> m_ledger;
};

}  // namespace

int Visit(const VisitPlan& plan) try {
  g_plan = plan;
  TempHome::kept = plan.home;
  CapturedLog log;
  VisitedGame player;
  if (plan.isOffline) engine::HoldNetworkReachable(false);
  for (int round = 0; round < 3 || !plan.moment.empty(); ++round) {
    player.PlayOn();
    if (round == 60) std::raise(SIGALRM);  // a device that may send nothing any more reaches no such moment
  }
  for (int visit = 0; visit < 3 && !plan.isOffline; ++visit) {
    player.VisitLobby();
    player.Pass(700);
  }
  engine::FinishSaving();
  _exit(0);
} catch (const std::exception& error) {
  fmt::print(stderr, "{}\n", error.what());
  return 1;
}
