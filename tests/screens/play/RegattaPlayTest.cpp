// The Island Regatta through its days: its page comes by itself and gives the player his team, his rounds count, and
// when it is over he sees how it ended, and his prize lies in the inbox, once.
#include <gmock/gmock.h>

#include "accounts/inbox/PlatformInbox.h"
#include "economy/inventory/InventoryController.h"
#include "economy/levels/ExpUtils.h"
#include "economy/signals/SignalsAndStorageController.h"
#include "engine/draw/Text.h"
#include "engine/platform/Device.h"
#include "engine/platform/SaveLater.h"
#include "engine/platform/Settings.h"
#include "events/teams/TeamLeaderboardEvents.h"
#include "kit/FullDisk.h"
#include "kit/ServicesTest.h"
#include "screens/lobby/LobbyViewController.h"
#include "screens/play/Player.h"
#include "screens/teams/TeamRow.h"
#include "services/ReferenceTables.h"
#include "ui/widgets/RewardAmount.h"

using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

// These helpers are shared by the suites below and run in a fixed order: Connect, PressBack to the
// lobby, WaitForPage, a tap on Join/Go, then GoToSetup or PlayRound. Those that need no services
// are static and reach the running game through Player::Game().
class RegattaPlayTest : public ServicesTest {
 protected:
  // Sets the services' clock, in UTC. Except in EndsBeforeHeHasATeam it is called while no game
  // runs, so the next Player starts at that time.
  void SetTime(const char* time) { m_server.SetTime(engine::DateTime::Parse(time).value().ToUnix()); }
  // Asked anew on each call, because every Player brings a game of its own. Don't keep the
  // reference beyond the Player it was taken from.
  static TeamLeaderboardEvent& Event() { return *Player::Game().m_teamLeaderboardEvents->Get("island_regatta"); }
  static void Connect(Player& player) {
    player.ComeToLobby();
    player.Connect();
    // The points are added to what he has, so he ends with at least the total for level 6.
    // LivesItsDays relies on this when it expects Magma Peak as his last opened stage.
    Player::Game().m_inventory->Transaction("xp", int(ExpUtils::TotalExpForLevel(6)), "gift", "test");
  }
  static void WaitForPage(Player& player) {
    player.WaitFor("the page of the regatta", [&] {
      // The condition acts as well as looks: while he is in the lobby it closes popups at every
      // check, since new ones can follow those just closed. The scene alone isn't enough, because
      // its rows may come later.
      if (player.Scene() == "Lobby") player.ClosePopups();
      return player.Scene() == "TeamEvent" && player.Find("Event/Rows");
    });
  }
  static void GoToSetup(Player& player) {
    player.Tap("Own/GoOn");
    player.WaitFor("the setup", [&] { return player.Scene() == "GameSetup" && player.Find("Play"); });
    // The popup needs a moment to come. If ClosePopups ran at once, it could find nothing, and the
    // popup would then lie over the Play button.
    player.Pass(2);
    player.ClosePopups();  // how to play
  }
  static void PlayRound(Player& player) {
    GoToSetup(player);
    player.StartRound(Cards::Two);
    player.PlayRound();
  }
  // Those with gems, which are among all prizes.
  static std::vector<std::string> ReadLetters() {
    // Only unread letters from the regatta that speak of gems are counted. A letter that had been
    // opened would drop out, so the tests never open one before counting.
    std::vector<std::string> letters;
    for (auto& message : Player::Game().m_platformInbox->GetUnreadMessages())
      if (message->From() == "Island Regatta" && message->msgData.text.find("Gems") != std::string::npos)
        letters.push_back(message->msgData.text);
    return letters;
  }
};

}  // namespace

// Three stretches of one player's life: the first day, the last minutes and the morning after.
// Each Player ends with its block, so the next one knows only what the device and the services
// have kept.
TEST_F(RegattaPlayTest, LivesItsDays) {
  SetTime("2027-01-15T12:00:00Z");
  std::string team;
  {
    Player player(m_server);
    Connect(player);
    player.PressBack();
    WaitForPage(player);
    team = Event().GetTeamForUser().value().m_eventTeamData.teamName;
    player.WaitFor("his boat", [&] {
      // Checked on every pass of the wait, so a single frame with the confetti but without the
      // name, or the other way round, fails the test.
      EXPECT_EQ(player.Find("Join/Confetti") != nullptr, player.Find("Join/Name") != nullptr) << "with the news";
      return player.Find("Join/Go");
    });
    player.Pass(1);
    player.Tap("Join/Go");
    player.Pass(2);
    EXPECT_FALSE(player.Find("Own/More")) << "he has no place yet";
    GoToSetup(player);
    EXPECT_THAT(player.WordsInSight(), testing::HasSubstr("Magma Peak")) << "the last stage that he has opened";
    player.StartRound(Cards::Two);
    player.PlayRound();
    player.FindWayToLobby();
    // Leaves time for the round's points to be sent before the block ends and the game with it.
    player.Pass(15);
  }
  SetTime("2027-01-18T23:58:00Z");
  {
    Player player(m_server);
    player.ComeToLobby();
    player.Pass(5);
    player.ClosePopups();
    EXPECT_EQ(player.Scene(), "Lobby") << "the page comes by itself only once";
    // A new game has to learn of his team from the services first, so its name can't be compared
    // at once.
    player.WaitFor("his team", [&] { return Event().GetTeamForUser().has_value(); });
    EXPECT_EQ(Event().GetTeamForUser()->m_eventTeamData.teamName, team);
    EXPECT_THAT(ReadLetters(), IsEmpty());
  }
  SetTime("2027-01-19T08:00:00Z");
  // The first visit brings the letter and the second shows that it isn't sent again. Passing 30
  // seconds before the wait gives a second letter time to arrive and be counted.
  for (int visit = 0; visit < 2; ++visit) {
    Player player(m_server);
    player.ComeToLobby();
    player.Pass(30);
    player.WaitFor("his prize", [&] { return !ReadLetters().empty(); });
    EXPECT_THAT(ReadLetters(), SizeIs(1));
    EXPECT_FALSE(Event().IsResourceActive());
  }
}

// A page that comes by itself leaves him alone once he has closed it, also when nothing can be noted or asked.
TEST_F(RegattaPlayTest, ComesOnceWithAFullDiskAndWithoutBoards) {
  SetTime("2027-01-16T12:00:00Z");
  Player player(m_server);
  Connect(player);
  player.Pass(5);
  // Noted as if an earlier regatta had ended without his seeing the result. The key holds his user
  // id, so the game must already run, and the note must be written before the disk is full.
  engine::DeviceSettings().SetText("team_event_result_island_regatta_" + Player::Game().GetUserID(),
                                   "island_regatta|Penguins|1797552000");
  // Lasts until the end of the test. Being declared after the player, it is destroyed before him.
  const FullDisk disk;
  // Scores stay out of reach for the whole test, while the team request merely loses its reply.
  // That is why NoTeam/Retry appears first and one tap on it is enough to reach Join/Go.
  m_server.Disturb(services::Trouble::Fail, "/scoreboard/api/getscore", 1000);
  m_server.Disturb(services::Trouble::LoseReply, "/team");
  // Like WaitForPage, but for a given part, since the page shows three different faces here: the
  // old result, the failed request and the invitation.
  const auto waitFor = [&](const char* part) {
    player.WaitFor(part, [&] {
      if (player.Scene() == "Lobby") player.ClosePopups();
      return player.Scene() == "TeamEvent" && player.Find(part);
    });
  };
  player.PressBack();
  waitFor("Own/GoOn");  // how the last one ended
  player.PressBack();
  player.WaitFor("the lobby", [&] { return player.Scene() == "Lobby"; });
  waitFor("NoTeam/Retry");
  player.Tap("NoTeam/Retry");
  waitFor("Join/Go");  // though the service has told of his team before
  player.PressBack();
  player.WaitFor("the lobby", [&] { return player.Scene() == "Lobby"; });
  // Five seconds with whatever popups have come and five more without them: the page must stay
  // away in both cases, also if a popup had only held it back.
  player.Pass(5);
  player.ClosePopups();
  player.Pass(5);
  EXPECT_EQ(player.Scene(), "Lobby") << player.WordsInSight();
}

TEST_F(RegattaPlayTest, EndsWhileItsPageOpens) {
  SetTime("2027-01-18T23:57:00Z");
  Player player(m_server);
  Connect(player);
  const auto end = Event().ResourceEndTime().ToUnix();
  player.PressBack();
  // The page comes by itself once. He gets this visit over with early, so that the one below is
  // opened by the test at a moment of its choosing.
  WaitForPage(player);
  player.PressBack();
  player.WaitFor("the lobby", [&] { return player.Scene() == "Lobby"; });
  while (Player::Game().GetTime() < end - 1) player.Frame();
  // The loop above stops in the last second: with an end at 1000 it leaves at 999 or just after.
  // The page therefore begins to open while the event runs and finishes when it is over.
  player.FindAll<LobbyViewController>().at(0)->GoToTeamEvent("island_regatta");
  player.WaitFor("the end", [&] { return player.WordsInSight().find("Event Ended") != std::string::npos; });
  // The same button that leads to the setup while the event runs leads back to the lobby now.
  player.Tap("Own/GoOn");
  player.WaitFor("the lobby", [&] { return player.Scene() == "Lobby"; });
}

TEST_F(RegattaPlayTest, EndsBeforeHeHasATeam) {
  SetTime("2027-01-18T23:57:00Z");
  Player player(m_server);
  Connect(player);
  // Requests for a team get no answer, so he reaches the page and waits there without one until
  // the event is over.
  m_server.Disturb(services::Trouble::Hang, "/team");
  player.PressBack();
  // Asks for the scene only, not for the rows as WaitForPage does, because the team is still
  // missing.
  player.WaitFor("the page", [&] {
    if (player.Scene() == "Lobby") player.ClosePopups();
    return player.Scene() == "TeamEvent";
  });
  while (Event().GetIteration() >= 0) player.Frame();
  // By now the game itself counts the event as over. The services' clock is moved past midnight
  // before they are calmed, so whatever they answer from here on is answered after the end.
  SetTime("2027-01-19T00:00:05Z");
  m_server.Calm();
  // Nothing is tapped: the page has to let him go by itself, and the lobby must not send him back.
  player.WaitFor("the lobby", [&] { return player.Scene() == "Lobby"; });
  player.Pass(5);
  EXPECT_EQ(player.Scene(), "Lobby");
}

namespace {

// What a player has done for his team, by the game's own signals.
class Merits : public engine::Component, public ISignalsAndStorageListener {
  COMPONENT_HERE(Merits, engine::Component)
 public:
  // Points into the Sailor opened last, since the component is made inside the game and can't be
  // given him directly. It must be set before the first signal; Sailor::Open does so before it
  // builds the Player.
  static inline int* points = nullptr;
  std::vector<BatchableOperation> SignalBroadcasted(const Signal& signal) override {
    const auto event = Player::Game().m_teamLeaderboardEvents->Get("island_regatta");
    // Uses the event's own reckoning, so the tests need no second copy of the rules. Signals
    // before he has a team count for nothing. The empty list returned below asks for no change in
    // storage.
    if (event->GetTeamForUser()) *points += event->ProcessSignal(signal);
    return {};
  }

 protected:
  void OnWake() override { Player::Game().m_signalsAndStorageController->RegisterListener(this); }
};

// A player with a device and a home of his own. His game can be killed: it sends nothing more, and asks nobody.
class Sailor {
 public:
  Sailor(services::Server& server, std::filesystem::path home)
      : m_server(server), m_home(std::move(home)), m_device(engine::GetDeviceFacts()) {
    // The id is the last part of the path, such as "amara". It is set only here, so after Kill has
    // moved his home to "amara+" he still has the same device.
    m_device.id = m_home.filename();
  }
  // Lets go of the facts held in Open, so they don't outlast the sailor.
  ~Sailor() { engine::HoldDeviceFacts({}); }
  // Home, device and tally are set before the Player is built, because the game starts with them.
  // Points earned in earlier games are kept, as the tally belongs to the sailor and not to the
  // game.
  Player& Open() {
    engine::SetHomeFolder(m_home);
    engine::HoldDeviceFacts(m_device);
    Merits::points = &points;
    m_player.emplace(m_server);
    m_player->onFrame = [this, before = points, sum = std::int64_t()]() mutable {
      // Frames pass before the game and its controller exist, and Merits registers with that
      // controller as soon as it wakes. The last check keeps it to one per game, or points would
      // be counted twice.
      const auto game = LumoraGame::Get();
      if (game && game->m_signalsAndStorageController && !game->GetObject().Get<Merits>())
        game->GetObject().Add<Merits>();
      if (!diesOfPoints) return;
      const std::int64_t arrived = m_server.GetDatabase().Run("SELECT sum(score) FROM scores")[0].Int(0);
      // Until he earns something in this game, the sum just follows the services, so points missed
      // earlier may arrive without harm. After that any change is fatal: with a sum of 40 and 5
      // points earned, the frame that finds 45 throws.
      if (points == before) sum = arrived;
      if (arrived != sum) throw Death();
    };
    return *m_player;
  }
  void Close() {
    // Time to send what is waiting. FinishSaving comes after the game's end, so that the last
    // things it saves are on the disk as well.
    m_player->Pass(15);
    m_player.reset();
    engine::FinishSaving();
  }
  // The copy is taken while the game still lives, so whatever it saves while being taken down goes
  // to the old folder and is forgotten. Names grow with each death, from "ben" to "ben+" to
  // "ben++", so a copy never meets an older one.
  void Kill() {
    engine::FinishSaving();
    const auto left = m_home.string() + "+";
    std::filesystem::copy(m_home, left, std::filesystem::copy_options::recursive);
    m_player.reset();
    engine::FinishSaving();
    m_home = left;
  }

  // Valid only between Open and the next Close or Kill; the optional isn't checked.
  Player& GetPlayer() { return *m_player; }

  // Thrown out of onFrame, it passes through whatever Player was doing, up to the test.
  struct Death {};
  bool diesOfPoints = false;  // once the services have heard of some
  int points = 0;
  std::string id, team;

 private:
  services::Server& m_server;
  std::filesystem::path m_home;
  engine::DeviceFacts m_device;
  std::optional<Player> m_player;
};

class TwoTeamsTest : public RegattaPlayTest {
 protected:
  // The first visit: he gets his team and plays one round that must bring points. The game is left
  // open, so the caller can wait for the scores before closing it.
  void Join(Sailor& sailor) {
    Player& player = sailor.Open();
    Connect(player);
    player.PressBack();
    WaitForPage(player);
    sailor.id = Player::Game().GetUserID();
    sailor.team = Event().GetTeamForUser().value().m_eventTeamData.teamName;
    player.Tap("Join/Go");
    player.Pass(2);
    PlayRound(player);
    EXPECT_GT(sailor.points, 0);
  }
  static void GoToPage(Player& player) {
    player.ComeToLobby();
    // GoToTeamEvent is for someone who already has a team, and a new game must hear of it first.
    player.WaitFor("his team", [&] { return Event().GetTeamForUser().has_value(); });
    player.FindAll<LobbyViewController>().at(0)->GoToTeamEvent("island_regatta");
    player.WaitFor("the page", [&] { return player.Scene() == "TeamEvent" && player.Find("Own/GoOn"); });
    player.Pass(1);
  }
  // From the page; not each round brings some.
  static void PlayUntilPoints(Sailor& sailor, const std::function<void()>& onStart = {}) {
    const int before = sailor.points;
    Player& player = sailor.Open();
    GoToPage(player);
    GoToSetup(player);
    player.StartRound(Cards::Two);
    // Called once the round has begun, so trouble begun here can't keep him from the lobby, the
    // page or the setup.
    if (onStart) onStart();
    player.PlayRound();
    while (sailor.points == before) {
      player.Replay();
      player.PlayRound();
    }
  }
  // What the page promises him.
  static std::string ReadPrize(Player& player) {
    // Own/Brings must be there already; the caller waits for it.
    const auto* prize = player.Find("Own/Brings")->GetInChildren<RewardAmount>();
    return prize->GetObject().GetInChildren<engine::Text>()->GetText();
  }
  // What the services have counted for him, and through him for his team.
  std::vector<int> ReadScores(const Sailor& sailor) {
    // His own row comes first, from a board named after his team, then the team's row from the
    // board named "team". The % stands for the end of the board's name. A missing row makes the
    // list shorter and a doubled one makes it longer, so both show up in a comparison.
    std::vector<int> scores;
    for (auto& [key, entity] : {std::pair(sailor.team, sailor.id), {"team", sailor.team}})
      for (auto& row : m_server.GetDatabase().Run("SELECT score FROM scores WHERE board LIKE ? AND entity = ?",
                                                  {"island_regatta|" + key + "|%", entity}))
        scores.push_back(int(row.Int(0)));
    return scores;
  }
  // On a busy machine the services take longer than any time of the game's.
  void WaitForScores(Sailor& sailor) {
    sailor.GetPlayer().WaitFor("all that he has done for his team", [&] {
      // Each team has just one sailor here, so both numbers equal his tally: after 12 points the
      // services must hold 12 and 12.
      return ReadScores(sailor) == std::vector{sailor.points, sailor.points};
    });
  }
  void CloseWithScores(Sailor& sailor) {
    WaitForScores(sailor);
    sailor.Close();
    // Read again after Close, whose 15 seconds would let a repeated post through.
    EXPECT_THAT(ReadScores(sailor), ElementsAre(sailor.points, sailor.points)) << "nothing comes again";
  }
};

}  // namespace

TEST_F(TwoTeamsTest, EachCountsOnceForHisOwnAndIsPaidOnce) {
  Sailor amara(m_server, m_home.Path() / "amara"), ben(m_server, m_home.Path() / "ben");
  SetTime("2027-01-16T12:00:00Z");
  for (auto* sailor : {&amara, &ben}) {
    Join(*sailor);
    CloseWithScores(*sailor);
  }
  // WaitForScores depends on this: in a shared team, the team's score would be the sum of both.
  EXPECT_NE(amara.team, ben.team);

  SetTime("2027-01-17T12:00:00Z");
  PlayUntilPoints(amara, [this] { m_server.Stop(); });  // she loses the network in a round, and her battery after it
  amara.Kill();
  m_server.Start();
  ben.diesOfPoints = true;
  for (const std::string& missed : {std::string("team"), ben.team}) {  // one of both posts arrives, and his game ends
    const auto beginTrouble = [&] {
      // The new trigger would hold back the points missed in the round before as well, so they
      // have to arrive first.
      WaitForScores(ben);  // with those that were missed before
      m_server.GetDatabase().Run("CREATE TRIGGER trouble BEFORE INSERT ON scores WHEN NEW.board LIKE 'island_regatta|" +
                                 missed + "|%' BEGIN SELECT RAISE(ABORT, 'trouble'); END");
    };
    // The points may reach the services during the rounds or only in the seconds that Close lets
    // pass, so both calls belong to what must throw. Either way the Player is still there for
    // Kill.
    EXPECT_THROW((PlayUntilPoints(ben, beginTrouble), ben.Close()), Sailor::Death);
    ben.Kill();
    // Exactly one of the two posts has got through, which is what the next start must repair
    // without counting the other twice.
    EXPECT_NE(ReadScores(ben).at(0), ReadScores(ben).at(1));
    m_server.GetDatabase().Run("DROP TRIGGER trouble");
  }
  ben.diesOfPoints = false;
  for (auto* sailor : {&amara, &ben}) {
    // No round is played: coming to the lobby must be enough to send what was missed.
    sailor->Open().ComeToLobby();
    CloseWithScores(*sailor);
  }

  SetTime("2027-01-20T08:00:00Z");  // it has ended while both were away
  for (auto* sailor : {&amara, &ben}) {
    std::string prize;
    for (int visit = 0; visit < 2; ++visit) {
      Player& player = sailor->Open();
      player.ComeToLobby();
      player.Pass(5);
      player.ClosePopups();
      player.Pass(5);
      if (visit == 0) {
        player.WaitFor("the result", [&] { return player.Scene() == "TeamEvent" && player.Find("Own/Brings"); });
        // The letter has to name the amount that the page has shown: "50" there means "50 Gems!"
        // here. It is kept for the second visit, when the page no longer comes.
        prize = ReadPrize(player) + " Gems!";
        player.Tap("Own/GoOn");
      } else {
        EXPECT_EQ(player.Scene(), "Lobby") << "he has seen how it ended";
      }
      player.WaitFor("his prize", [&] { return !ReadLetters().empty(); });
      EXPECT_THAT(ReadLetters(), ElementsAre(prize)) << sailor->team;
      sailor->Close();
    }
  }
}

namespace {

struct Fleet {
  const char* name;
  int teams;
  // Needs 64 bits, as one case goes down to minus nine billion.
  std::int64_t score;  // of each, beside what regulars have won
};
class SentFleetTest : public RegattaPlayTest, public testing::WithParamInterface<Fleet> {};

}  // namespace

// Tables and boards are what the services send, and nobody shall be stuck because of them.
TEST_P(SentFleetTest, LetsHimPlay) {
  auto teams = engine::JsonValue::array();
  // Names such as "0<b>" contain a piece of markup, and "red" isn't a hex code, so the page has to
  // cope with both.
  for (int i = 0; i < GetParam().teams; ++i)
    teams.push_back({{"teamName", std::to_string(i) + "<b>"}, {"teamColorHexCode", "red"}});
  auto& database = m_server.GetDatabase();
  // Changed before the Player is made, so the game never sees the usual teams.
  services::ReferenceTables::Change(database, "EventTeamConfigs_2_4", "island_crews", {{"eventTeams", teams}});
  SetTime("2027-01-16T12:00:00Z");
  Player player(m_server);
  Connect(player);
  for (auto& team : teams)
    database.Run("INSERT INTO scores (board, entity, data, score) VALUES ('island_regatta|team|1799971200', ?, '', ?)",
                 {team["teamName"].get<std::string>(), GetParam().score});
  player.PressBack();
  // Without teams the page must not come at all, and the rest of the game has to stay usable.
  if (!GetParam().teams) {
    player.WaitFor("the lobby", [&] { return player.Scene() == "Lobby"; });
    player.Pass(5);
    player.ClosePopups();
    player.Pass(5);
    EXPECT_EQ(player.Scene(), "Lobby") << "there is nothing to sail in";
    return player.ChooseStage("Coconut Cove");
  }
  player.WaitFor("his team", [&] {
    if (player.Scene() == "Lobby") player.ClosePopups();
    return player.Find("Join/Go") != nullptr;
  });
  player.Pass(1);
  player.Tap("Join/Go");
  player.Pass(2);
  const auto rows = player.FindAll<TeamRow>();
  // A thousand teams give four rows and three teams give three.
  EXPECT_EQ(int(rows.size()), std::min(GetParam().teams, 4)) << "as many as there is room for";
  // His own team is shown exactly once, also when most of the teams find no room.
  EXPECT_EQ(std::ranges::count_if(rows, [](auto* row) { return row->GetObject().FindChild("Yours") != nullptr; }), 1);
  GoToSetup(player);
}

// The names become part of the tests' names, where GoogleTest allows no spaces or dashes.
INSTANTIATE_TEST_SUITE_P(Services, SentFleetTest,
                         testing::Values(Fleet{"NoTeam", 0, 0}, Fleet{"AThousandTeams", 1000, 1},
                                         Fleet{"NegativeScores", 3, -9'000'000'000}),
                         [](auto& fleet) { return std::string(fleet.param.name); });
