/*
 * Plays the game's start against the fixture's server and checks which tables a player ends up
 * with. A Run wires the Tornel controller and the data store to one web controller, and its
 * constructor already loads what can be had without asking the service. A test then alters tables
 * through Change, disturbs or stops the server, and compares what later Runs show. What is kept
 * from a good load outlives a Run, so the order of the Runs within a test matters.
 */
#include <cstdlib>
#include <fmt/format.h>
#include <gmock/gmock.h>

#include "core/VexoSubroutineController.h"
#include "core/device/CasualEnvironment.h"
#include "core/web/VexoWebController.h"
#include "core/web/WebRequest.h"
#include "engine/platform/WebFetch.h"
#include "engine/scene/World.h"
#include "kit/ServicesTest.h"
#include "refdata/LMDataStoreController.h"
#include "refdata/NetworkProvider.h"
#include "refdata/TornelController.h"
#include "refdata/records/ItemRecords.h"
#include "refdata/records/StageRecords.h"

using services::Trouble;

namespace {

class OnlineTest : public ServicesTest {
 protected:
  // The address is set while the fixture is built, before a test body can make a Run and load its
  // environment. The 1 overwrites a value that was there before, and the destructor removes the
  // variable instead of putting the old value back.
  OnlineTest() { setenv("LUMORA_SERVICES", m_server.Url().c_str(), 1); }
  ~OnlineTest() override { unsetenv("LUMORA_SERVICES"); }

  // One run of the game, as far as it takes to have its tables: with the environment that ships, over the real web.
  class Run {
   public:
    // Members are built in the order of their declaration, not of this list. The environment, the
    // world, the runner and the web controller therefore stand above tornel and store, whose
    // initializers read m_environment.
    explicit Run(std::string player = "ann")
        : tornel(m_environment->tornelURL,
                 {.GetEntityID = [player](TornelEntityType) { return player; },
                  .GetVersion = [] { return "1.0"; },
                  .GetPlatform = [] { return "android"; },
                  .GetUserCreatedAt = [] { return 1'700'000'000; }},
                 Sender()),
          store({.hostURL = m_environment->refDataServiceURL,
                 .enableChecksum = m_environment->EnableRefdsChecksum,
                 .webSend = Sender(),
                 .currentVersion = Version(1, 0)}) {
      // The groups are asked for at each call, so those fetched after construction count too. The
      // callback holds this, so a Run must stay where it was built.
      store.GetBaseDataStore().SetTestGroupCallback([this] { return tornel.GetTestGroups(); });
      store.Initialize();
      store.LoadContent();
    }
    // Turns a call that answers later into one that returns its answer: start receives a callback
    // that fills done, and frames are run until it has a value.
    bool Wait(auto start) {
      std::optional<bool> done;
      start([&](bool success) { done = success; });
      // Game time passes for a Run only in these frames, 0.05 seconds each, so twenty of them make
      // one second.
      auto frame = [&] {
        m_world.Step(0.05f);
        m_runner.Update(0.05f);
      };
      StepUntil(frame, [&] { return done.has_value(); });
      return *done;
    }
    bool LoadTables() {
      return Wait([&](auto onComplete) { store.QueryReferenceData(onComplete); });
    }
    std::string StageName() { return store.Data().Stages_2_1->Get("stage_1_ref")->name; }

   private:
    WebSend Sender() {
      // The reply handler keeps its own shared pointer to the request, which therefore lives until
      // OnComplete has been called on it.
      return [this](std::shared_ptr<WebRequest> request) {
        m_web.Send(request->endpointUrl, request->sendType, request->m_parameters,
                   [request](bool success, VexoRequest* reply) {
                     request->OnComplete(WebResponse(success, reply->Text(), reply->GetBytes()), *request);
                   });
      };
    }
    std::shared_ptr<const BingoEnvironment> m_environment = VexoEnvironment::LoadCurrent();
    engine::World m_world;
    VexoSubroutineController m_runner;
    VexoWebController m_web{{.KeyPoint = "", .UserIdentifier = "test"}, [] { return true; }};

   public:
    TornelController tornel;
    LMDataStoreController store;
  };

  // As whoever runs the services would.
  void Change(const std::string& table, const std::string& reference, const std::string& fields,
              const std::string& answer = "{}") {
    // Fields go into the body unquoted, so they must be JSON themselves, either an object or null.
    // The doubled braces are fmt's way of writing single ones.
    engine::WebFetch order(
        {m_server.Url("/control/tables"),
         fmt::format(R"({{"table": "{}", "reference": "{}", "fields": {}}})", table, reference, fields),
         {{"Lumora-Control", "1"}}});
    StepUntil([] {}, [&] { return order.IsDone(); });
    EXPECT_THAT(order.Body(), testing::HasSubstr(answer));
  }
};

}  // namespace

TEST_F(OnlineTest, KeepsFreshTablesForStartsWithoutTheService) {
  {
    // The inner block ends this Run before the next begins, as closing the game would. The name is
    // read before any query, so it comes from the content loaded in the constructor.
    Run first;
    EXPECT_EQ(first.StageName(), "Coconut Cove");
    EXPECT_TRUE(first.LoadTables());
  }
  Change("Stages_2_1", "stage_1_ref", R"({"name": "Pirate Cove"})");
  // The misspelt field must be refused with a message that names it, and the earlier change must
  // survive: the loop below still expects Pirate Cove.
  Change("Stages_2_1", "stage_1_ref", R"({"nmae": "Robber Cove"})", "nmae: there is no such field");
  // The undisturbed pass has to come last. Once it succeeds its tables are kept, and a failing Run
  // after it would show Pirate Cove instead of Coconut Cove.
  for (std::optional<Trouble> trouble : {std::optional(Trouble::Rubbish), {Trouble::Fail}, {Trouble::LoseReply}, {}}) {
    Run run;
    if (trouble) m_server.Disturb(*trouble, "/refdata", 9);
    EXPECT_EQ(run.LoadTables(), !trouble);
    EXPECT_EQ(run.StageName(), trouble ? "Coconut Cove" : "Pirate Cove");
    m_server.Calm();
  }
  m_server.Stop();
  {
    Run offline;
    EXPECT_FALSE(offline.LoadTables());
    EXPECT_EQ(offline.StageName(), "Pirate Cove");
  }
  // Without the cache the offline start falls back to the shipped name.
  NetworkProvider::ClearCache();
  {
    Run offline;
    EXPECT_FALSE(offline.LoadTables());
    EXPECT_EQ(offline.StageName(), "Coconut Cove");
  }
  m_server.Start();
  // Null takes the changed record back, so a successful load gives the shipped name again.
  Change("Stages_2_1", "stage_1_ref", "null");
  Run last;
  EXPECT_TRUE(last.LoadTables());
  EXPECT_EQ(last.StageName(), "Coconut Cove");
}

TEST_F(OnlineTest, ShowsEveryPlayerTheValuesOfTheirTestGroup) {
  std::map<std::string, int> coins;
  // Tries player after player until both groups have turned up, and gives up after 50.
  for (int i = 0; i < 50 && coins.size() < 2; ++i) {
    Run run("player " + std::to_string(i));
    auto& tornel = run.tornel;
    // The groups must be known before the tables are loaded, because the store asks tornel for
    // them.
    EXPECT_TRUE(run.Wait([&](auto onComplete) { tornel.QueryTornelTests(TornelEntityType::USER, onComplete); }));
    std::string group = tornel.GetTestGroups().at("welcome_coins");
    if (coins.contains(group)) continue;
    EXPECT_TRUE(run.LoadTables());
    coins[group] = run.store.Data().InventoryDefaults_2_1->Get("coins")->quantity;
  }
  const int usual = Run().store.Data().InventoryDefaults_2_1->Get("coins")->quantity;
  // A group that never turned up reads as 0 here, which fails against any usual amount above zero.
  EXPECT_EQ(coins["welcome_coins_CONTROL"], usual);
  EXPECT_GT(coins["welcome_coins_MORE"], usual);
}

TEST_F(OnlineTest, LetsOnlyThoseIntoATestWhoPassItsFilters) {
  // The player was created at 1,700,000,000 seconds, in November 2023, and plays version 1.0. That
  // is after 2023-01-01 and before 2024-01-01, so "young" and "old" let them in while "younger"
  // and "older" do not. A date that can't be read admits nobody.
  struct {
    const char* name;
    const char* fields;
    bool isMember;
  } cases[] = {
      {"young", R"("abFilters": [{"function": "NewUserAfterDate", "curry": "2023-01-01"}])", true},
      {"younger", R"("abFilters": [{"function": "NewUserAfterDate", "curry": "2024-01-01"}])", false},
      {"old", R"("abFilters": [{"function": "UserPredates", "curry": "2024-01-01"}])", true},
      {"older", R"("abFilters": [{"function": "UserPredates", "curry": "2023-01-01"}])", false},
      {"undated", R"("abFilters": [{"function": "UserPredates", "curry": "soon"}])", false},
      {"fresh", R"("abFilters": [{"function": "AppVersionGE", "curry": "0.0"}])", true},
      {"fresher", R"("abFilters": [{"function": "AppVersionGE", "curry": "99.0"}])", false},
      {"both", R"("abFilters": [{"function": "InAbTestGroup", "curry": "young:yes"}])", true},
      {"neither", R"("abFilters": [{"function": "InAbTestGroup", "curry": "young:no"}])", false},
      {"off", R"("enabled": false)", false},
      {"clubs", R"("entityType": "CLUB")", false},
  };
  for (auto& c : cases) {
    // Weight 0 keeps everybody out of "no", so members land in "yes". The cases "both" and
    // "neither" rely on that when they ask for the group of "young".
    const std::string groups = R"({"abGroups": [{"name": "no", "weight": 0}, {"name": "yes"}], )";
    Change("TornelTests_2_1", c.name, groups + c.fields + "}");
  }
  // Ten tests, one for each shard from 0 to 9, share a group name, so the count at the end shows
  // that the player is in exactly one shard.
  for (int shard = 0; shard < 10; ++shard) {
    Change(
        "TornelTests_2_1", fmt::format("shard {}", shard),
        fmt::format(R"({{"abGroups": [{{"name": "shard"}}], "abFilters": [{{"function": "InShard", "curry": "{}"}}]}})",
                    shard));
  }
  Run run;
  EXPECT_TRUE(run.Wait([&](auto onComplete) { run.tornel.QueryTornelTests(TornelEntityType::USER, onComplete); }));
  auto groups = run.tornel.GetTestGroups();
  for (auto& c : cases) EXPECT_EQ(groups.contains(std::string(c.name)), c.isMember) << c.name;
  EXPECT_EQ(std::ranges::count_if(groups, [](auto& group) { return group.second == "shard"; }), 1);
}
