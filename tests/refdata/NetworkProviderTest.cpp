/*
 * Tests the pass that fetches tables from the service, and the cache that it leaves on the device.
 * The game first sends the checksums of its sets, the verdict says which of them are outdated, and
 * the tables of those are asked for next. The fixture plays the service by answering the queued
 * requests by hand. Its version is checksum and content in one, so the name of the stage tells
 * which tables are in use. Many tests close with a start from the cache alone, to see what was
 * really kept. The lists of results and bodies grow until a test empties them.
 */
#include <sys/wait.h>

#include "core/FileEncryption.h"
#include "core/VexoFile.h"
#include "refdata/CacheProvider.h"
#include "refdata/TestStore.h"
#include "refdata/records/LobbyRecords.h"

using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

constexpr const char* kCompare = "host/compare_checksums";

// The service: its tables are all of one version, which is their checksum, too.
class NetworkProviderTest : public testing::Test {
 protected:
  // Answers everything until the game asks no more.
  void Serve(const std::string& version) {
    // A fixed number of frames, not just until the queue is empty: it can be empty while replies
    // are still being read beside the game.
    for (int i = 0; i < 100; ++i) {
      while (!store.requests.empty()) ServeOne(version);
      store.Step();
    }
  }
  void ServeOne(const std::string& version) {
    auto& request = *store.requests.front();
    if (request.endpointUrl == kCompare) {
      store.Answer(kCompare, Verdict(request.m_parameters["depot_sets"], version));
    } else {
      // Noted before the answer, which takes the request off the queue.
      bodies.push_back(request.m_parameters);
      store.Answer("host", Tables(request.m_parameters["depots"], version));
    }
  }
  static std::string Verdict(const engine::JsonValue& sets, const std::string& version) {
    engine::JsonValue statuses = engine::JsonValue::array();
    // A set needs an update when its checksum differs from the version. A game without a cache
    // sends empty checksums, so all its sets do.
    for (auto& set : sets)
      statuses.push_back(
          {{"depot_set_id", set["depot_set_id"]}, {"checksum", version}, {"needs_update", set["checksum"] != version}});
    return engine::JsonText({{"depot_set_statuses", statuses}});
  }
  // One table of the first set and one of the last.
  static std::string Tables(const engine::JsonValue& names, const std::string& version) {
    engine::JsonValue tables = engine::JsonValue::object();
    // Other tables are left out, so the sets between the first and the last get an empty object,
    // which the game has to take as a good reply.
    for (auto& name : names) {
      if (name == "Stages_2_1")
        tables[std::string(name)]["entities"] = {{{"document", {{"reference", "cove"}, {"name", version}}}}};
      if (name == "LevelGates_2_4") tables[std::string(name)]["entities"] = {{{"document", {{"reference", version}}}}};
    }
    return engine::JsonText(tables);
  }

  void Query() {
    store->QueryNetworkProvider([this](bool success) { told.push_back(success); });
    store.Step();
  }
  // A start of the game that reaches the service.
  void Play(const std::string& version) {
    store.Start();
    Query();
    Serve(version);
  }
  // A start without network: the names of the cached stage and gate, as "one one"; "no cache" when there is none.
  std::string PlayOffline() {
    store.Start();
    std::optional<bool> success;
    store->LoadCache([&](bool cached) { success = cached; });
    for (int i = 0; i < 30 && !success; ++i) store.Step();
    // If the callback never came within the 30 steps, value() throws and the test fails, instead
    // of passing this off as a missing cache.
    if (!success.value()) return "no cache";
    auto gates = store.Data().LevelGates_2_4->GetDocuments();
    return store.StageName() + " " + (gates.empty() ? "" : gates[0]->reference);
  }
  std::vector<std::string> Files() {
    // Saving goes on in the background, so the folder is listed only when that is done.
    engine::FinishSaving();
    std::vector<std::string> names;
    for (auto& path : VexoDirectory::GetFiles(FileEncryption::PrivatePersistentPath()))
      if (path.find("/refds_") != path.npos) names.push_back(path.substr(path.rfind('/') + 1));
    return names;
  }

  TestStore store;
  std::vector<bool> told;
  std::vector<engine::JsonValue> bodies;
};

// Nothing is read beside the game while one lives.
class SlowReader {
 public:
  SlowReader() {
    // Occupies the reader with a job that waits for the promise. What is queued behind it is read
    // only after the destructor has kept that promise.
    engine::ReadLater([end = m_end.get_future().share()] { end.wait(); });
  }
  ~SlowReader() { m_end.set_value(); }

 private:
  std::promise<void> m_end;
};

}  // namespace

TEST_F(NetworkProviderTest, FetchesAllTablesOnceAndThenOnlyWhatChanged) {
  store->GetBaseDataStore().SetTestGroupCallback([] {
    return engine::OrderedMap<std::string, std::string>{{"welcome", "more"}, {"platform", "android"}};
  });
  Query();
  auto& asked = store.requests.at(0)->m_parameters;
  EXPECT_EQ(asked["alt_value_criteria"], (engine::JsonValue{{"welcome", "more"}, {"platform", "android"}}));
  // The id of a set is the names of its tables, joined without anything between them.
  std::string joined;
  for (auto& name : asked["depot_sets"][3]["depots"]) joined += name;
  EXPECT_EQ(asked["depot_sets"][3]["depot_set_id"], joined);
  EXPECT_EQ(asked["depot_sets"][3]["checksum"], "");
  Serve("one");
  EXPECT_THAT(told, ElementsAre(true));
  EXPECT_EQ(store.StageName(), "one");
  // Sets are filled with 30 tables each, and the last takes the rest: 100 tables would make 30,
  // 30, 30 and 10. At the end nothing may be left over.
  std::size_t left = store.Data().GetMetadata().size();
  for (auto& body : bodies) {
    EXPECT_EQ(body["depots"].size(), std::min<std::size_t>(left, 30));
    left -= body["depots"].size();
    EXPECT_EQ(body["alt_value_drivers"]["welcome"], "more");
  }
  EXPECT_EQ(left, 0u);
  EXPECT_THAT(Files(), SizeIs(2 * bodies.size() + 2)) << "data and checksum of each set, and for which game";
  EXPECT_EQ(PlayOffline(), "one one");
  EXPECT_EQ(store.Data().Stages_2_1->GetDataSource(), DataSource::Disk);

  bodies.clear();
  Play("one");
  // All checksums agree, so no table is asked for and the content comes from the cache. After such
  // a pass it counts as data from the network all the same, while LoadCache alone makes it data
  // from the disk.
  EXPECT_THAT(bodies, IsEmpty());
  EXPECT_THAT(told, ElementsAre(true, true));
  EXPECT_EQ(store.StageName(), "one");
  EXPECT_EQ(store.Data().Stages_2_1->GetDataSource(), DataSource::Network);

  Play("two");
  EXPECT_THAT(bodies, SizeIs(4));
  EXPECT_EQ(PlayOffline(), "two two");
}

TEST_F(NetworkProviderTest, KeepsTheOldTablesWhenAnyReplyIsBad) {
  Play("one");
  told.clear();
  // Says which of the four replies with tables is bad and what it holds; without a text, there is
  // none. The first reply brings the stage, the last one the gate.
  struct {
    int badReply;
    std::optional<std::string> text;
  } cases[] = {{1, {}},
               {1, ""},
               {1, "<html>Please log in</html>"},
               {1, R"({"Stages_2_1": {"entities": [{"docu)"},
               {1, R"({"error": "busy"})"},
               {4, {}},
               {4, ""},
               {4, "<html>Please log in</html>"},
               {2, "?"}};
  for (auto& c : cases) {
    store.Start();
    Query();
    // The verdict, which finds all four sets outdated. It isn't counted among the replies below.
    ServeOne("two");
    for (int reply = 1; reply <= 4; ++reply) {
      store.Step();
      reply == c.badReply ? store.Answer("host", c.text) : ServeOne("two");
    }
    store.Step();
    EXPECT_THAT(std::exchange(told, {}), ElementsAre(false)) << c.badReply << c.text.value_or("none");
    // Good replies are merged into the running game though the pass fails, but the files change
    // only after a whole pass. If the first reply is bad, no stage was loaded in this start.
    EXPECT_EQ(store.StageName(), c.badReply == 1 ? "" : "two") << "the good ones count at once";
    EXPECT_THAT(Files(), SizeIs(10)) << "nothing is left beside the kept files";
    EXPECT_EQ(PlayOffline(), "one one");
  }
  Play("two");
  EXPECT_EQ(PlayOffline(), "two two") << "the service is asked again as long as the old ones are here";
}

TEST_F(NetworkProviderTest, ClearsACacheThatCannotBeTrusted) {
  auto spoil = [&](const std::string& what) {
    const std::string folder = FileEncryption::PrivatePersistentPath() + "/";
    std::string data;
    // Only a data file has a companion with "_checksum" at its end, so this picks the data of a
    // set, the last one listed.
    for (auto& name : Files())
      if (VexoFile::Exists(folder + name + "_checksum")) data = folder + name;
    if (what == "a missing file") VexoFile::Delete(data);
    if (what == "a file of nonsense") FileEncryption::SaveEncrypted(data, "<html>");
    if (what == "a file that isn't encrypted") VexoFile::WriteAllText(data, "!");
  };
  // A file of somebody else in the same folder, which must survive each clearing.
  VexoFile::WriteAllText(FileEncryption::PrivatePersistentPath() + "/save", "coins");
  for (std::string what : {"a missing file", "a file of nonsense", "a file that isn't encrypted"}) {
    Play("one");
    ASSERT_EQ(PlayOffline(), "one one");
    spoil(what);
    told.clear();
    // The checksums still agree, so the game turns to its cache and finds it spoilt. The pass
    // fails and clears the files, and the next round can fetch everything anew.
    Play("one");
    EXPECT_THAT(told, ElementsAre(false)) << what;
    EXPECT_THAT(Files(), IsEmpty()) << what;
  }
  Play("one");
  store.Start({.enableChecksum = true, .currentVersion = Version(1, 6)});
  Query();
  EXPECT_THAT(Files(), IsEmpty()) << "another version of the game wrote it";
  EXPECT_EQ(VexoFile::ReadAllText(FileEncryption::PrivatePersistentPath() + "/save"), "coins");
}

TEST_F(NetworkProviderTest, KeepsNothingOfAGameWithOtherTables) {
  Play("one");
  ASSERT_EQ(PlayOffline(), "one one");
  // The cache is bound to the note in this file, not just to the version of the game. Once the
  // note differs, none of the cached tables may be used.
  FileEncryption::SaveEncrypted(KeptDepots::GetShippedPath(), "those before the update");
  EXPECT_EQ(PlayOffline(), "no cache") << "though it calls itself the same version";
  Play("two");
  EXPECT_EQ(PlayOffline(), "two two");
}

TEST_F(NetworkProviderTest, DeletesOnlyItsOwnFilesWhateverTheFolderIsCalled) {
  // With this name the path of every file in the folder contains "/refds_", so a search through
  // whole paths would take the save for a cached file.
  auto home = store.home.Path() / "refds_player";
  engine::SetHomeFolder(home);
  VexoFile::WriteAllText(FileEncryption::PrivatePersistentPath() + "/save", "coins");
  Query();
  engine::FinishSaving();
  EXPECT_TRUE(VexoFile::Exists(FileEncryption::PrivatePersistentPath() + "/save"));
  engine::SetHomeFolder(store.home.Path());
}

TEST_F(NetworkProviderTest, RefusesASecondPassAndBadVerdicts) {
  Query();
  // The second query is refused at once, while the first one goes on. That is why false comes
  // before true below.
  Query();
  EXPECT_THAT(told, ElementsAre(false)) << "also while the checksums are on their way";
  Serve("one");
  EXPECT_THAT(std::exchange(told, {}), ElementsAre(false, true));
  // No reply, an empty one, a page, an object without statuses, and statuses that are null. Each
  // ends the pass before any table is asked for, and the cache stays.
  for (std::optional<std::string> text :
       std::vector<std::optional<std::string>>{{}, "", "<html>", "{}", R"({"depot_set_statuses": null})"}) {
    store.Start();
    Query();
    store.Answer(kCompare, text);
    EXPECT_THAT(std::exchange(told, {}), ElementsAre(false)) << text.value_or("none");
    EXPECT_THAT(store.requests, IsEmpty());
  }
  EXPECT_EQ(PlayOffline(), "one one");
}

TEST_F(NetworkProviderTest, AsksForCertainTablesWithoutTheCache) {
  Play("one");
  // With chosen tables the game skips the comparison and asks for them directly. They count in the
  // running game but aren't written to the cache, which still holds "one" afterwards.
  store.Data().SetOverrideQueryDepots({"Stages_2_1"});
  Query();
  ASSERT_THAT(store.requests, SizeIs(1));
  EXPECT_EQ(store.requests[0]->m_parameters["depots"], engine::JsonValue::array({"Stages_2_1"}));
  Serve("two");
  EXPECT_EQ(store.StageName(), "two");
  EXPECT_EQ(PlayOffline(), "one one");

  store.Start({.enableChecksum = false});
  Query();
  EXPECT_EQ(store.requests.at(0)->endpointUrl, "host");
  Serve("three");
  EXPECT_THAT(told, ElementsAre(true, true, true));
  EXPECT_EQ(store.StageName(), "three");
  store->LoadCache([&](bool success) { EXPECT_FALSE(success); });
}

TEST_F(NetworkProviderTest, TakesTheFirstStatusThatAsksForAnUpdate) {
  Play("one");
  store.Start();
  Query();
  auto& sets = store.requests[0]->m_parameters["depot_sets"];
  engine::JsonValue first = sets[0]["depot_set_id"], statuses = engine::JsonValue::array();
  // The first set has two statuses, and the earlier one, which asks for nothing, must not hide the
  // later one. "sweets" is no set of the game and must not lead to a request.
  statuses.push_back({{"depot_set_id", first}, {"checksum", "x"}, {"needs_update", false}});
  statuses.push_back({{"depot_set_id", "sweets"}, {"checksum", "x"}, {"needs_update", true}});
  statuses.push_back({{"depot_set_id", first}, {"checksum", "two"}, {"needs_update", true}});
  store.Answer(kCompare, engine::JsonText({{"depot_set_statuses", statuses}}));
  bodies.clear();
  Serve("two");
  EXPECT_THAT(bodies, SizeIs(1));
  EXPECT_EQ(PlayOffline(), "two one") << "sets without a status stay as they are";
}

TEST_F(NetworkProviderTest, EndsWithoutSuccessWhenItsFolderGoesAway) {
  Play("one");
  // /dev/null is no folder, so nothing can be made below it, whatever rights the process has.
  engine::SetHomeFolder("/dev/null/gone");
  EXPECT_EQ(PlayOffline(), "no cache");
  Query();
  Serve("one");
  EXPECT_THAT(told, ElementsAre(true, false));
  engine::SetHomeFolder(store.home.Path());
  Query();
  Serve("one");
  EXPECT_THAT(told, ElementsAre(true, false, true)) << "and begins again once it is back";
}

TEST_F(NetworkProviderTest, DoesNothingForAStoreThatIsGone) {
  Query();
  // The copy keeps the old request within reach after its store has been replaced, so that a reply
  // can still come in for it.
  auto late = store.requests;
  store.Start();
  late[0]->OnComplete(WebResponse(true, "{}", "{}"), *late[0]);
  Play("one");
  store->LoadCache([&](bool) { ADD_FAILURE(); });
  store.Start();
  store.Step(1);
  EXPECT_THAT(told, ElementsAre(true));
}

TEST_F(NetworkProviderTest, GoesOnWhileTablesAreRead) {
  Query();
  ServeOne("one");
  {
    SlowReader slow;
    // All replies have arrived, but reading them waits behind the slow reader. Frames pass
    // meanwhile without a stage, and a new query is refused, as the pass isn't over.
    for (int reply = 0; reply < 4; ++reply) ServeOne("one");
    for (int frame = 0; frame < 9; ++frame) store.StepAlone();
    EXPECT_EQ(store.StageName(), "");
    store->QueryNetworkProvider([this](bool success) { told.push_back(success); });
    EXPECT_THAT(told, ElementsAre(false)) << "one pass after the other, or older tables might come last";
  }
  Serve("one");
  EXPECT_THAT(told, ElementsAre(false, true));
  EXPECT_EQ(store.StageName(), "one");
  Query();
  Serve("two");
  EXPECT_THAT(told, ElementsAre(false, true, true));
  EXPECT_EQ(PlayOffline(), "two two");
}

TEST_F(NetworkProviderTest, GivesTheNextPlayerNothingThatWasReadForTheLast) {
  Query();
  ServeOne("ann's");
  {
    SlowReader slow;
    for (int reply = 0; reply < 4; ++reply) ServeOne("ann's");
    store.StepAlone();
    // The store is replaced while the replies for the last player still wait to be read. They are
    // read when the block ends, but must neither reach the new store nor call back.
    store.Start();
  }
  store.Step();
  EXPECT_EQ(store.StageName(), "");
  Query();
  Serve("ben's");
  EXPECT_THAT(told, ElementsAre(true));
  EXPECT_EQ(PlayOffline(), "ben's ben's");
}

// Players close the game when they like, also while it puts the fresh tables in place.
TEST_F(NetworkProviderTest, HasWholeTablesOrNoneAfterAKill) {
  Play("old");
  std::set<std::string> seen;
  for (int delay = 0; delay < 25; ++delay) {
    pid_t child = fork();
    if (child == 0) {
      // The child never ends by itself. It goes to and fro between two versions, so that a kill
      // can strike while either replaces the other.
      for (int i = 0;; ++i) Play(i % 2 ? "old" : "new");
    }
    // From 2 ms up to 38 ms in steps of 1.5 ms, to hit different moments of the pass.
    usleep(2000 + 1500 * delay);
    kill(child, SIGKILL);
    waitpid(child, nullptr, 0);
    std::string found = PlayOffline();
    // "new old" would mean sets of two versions side by side, which must never be found. No cache
    // at all is allowed, as the game can fetch it again.
    EXPECT_THAT(found, testing::AnyOf("old old", "new new", "no cache"));
    seen.insert(found);
    // The next child shall start over a whole cache again, so that there is something to tear.
    if (found == "no cache") Play("old");
  }
  // If each kill had left no cache, the check above would hold without proving anything.
  EXPECT_TRUE(seen.contains("old old") || seen.contains("new new"));
}
