/*
 * Tests how the data store takes in tables: as chunks of text from providers, as shipped content,
 * as several files joined to one document, and in binary form. A test registers a provider or
 * ships content, starts a load, and then compares what the callback was told, which records are
 * there, and what was logged. The provider here answers within the call, so many results can be
 * checked at once. The callbacks made by Tell share one list, so a test with several loads empties
 * it or expects the earlier results as well.
 */
#include "engine/base/MsgPack.h"
#include "refdata/ResourceProvider.h"
#include "refdata/TestStore.h"
#include "refdata/records/SettingRecords.h"

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Hands over what the test says.
class SpokenProvider : public BaseProvider {
 public:
  struct Chunk {
    bool success;
    std::string text;
  };
  explicit SpokenProvider(std::vector<Chunk> chunks) : m_chunks(std::move(chunks)) {}
  bool LoadDataAsync(const OnDataLoaded& onDataLoaded) override {
    // The third argument says that more chunks follow. Comparing addresses finds the last one even
    // when two chunks have equal texts. Without chunks nobody is called back.
    for (auto& chunk : m_chunks) ProcessData(chunk.text, chunk.success, &chunk != &m_chunks.back(), onDataLoaded);
    return true;
  }
  bool LoadData(const OnDataLoaded& onDataLoaded) override { return LoadDataAsync(onDataLoaded); }
  DataSource GetDataSourceValue() const override { return DataSource::Disk; }

 private:
  std::vector<Chunk> m_chunks;
};

class DataStoreTest : public testing::Test {
 protected:
  auto Tell() {
    return [this](bool success) { told.push_back(success); };
  }
  TestStore store;
  std::vector<bool> told;
};

}  // namespace

TEST_F(DataStoreTest, ReportsALoadOnceWithTheAndOfItsChunks) {
  const std::string cove = Stage("Cove"),
                    shop = R"({"Features_2_1": {"entities": [{"document": {"reference": "shop"}}]}})";
  // An empty text is a success that brings nothing. A chunk reported as failed isn't merged,
  // though its text is good. A broken chunk in the middle makes the one result false, yet the
  // stage after it still arrives.
  struct {
    std::vector<SpokenProvider::Chunk> chunks;
    bool success;
    std::string name;
  } cases[] = {
      {{{true, ""}}, true, ""},
      {{{false, cove}}, false, ""},
      {{{true, shop}, {true, "{"}, {true, cove}}, false, "Cove"},
      {{{true, shop}, {true, cove}}, true, "Cove"},
  };
  for (auto& c : cases) {
    store.Start();
    store->GetBaseDataStore().AddDataProvider(std::make_unique<SpokenProvider>(c.chunks), 7);
    store->QueryProvider(7, Tell(), true);
    EXPECT_THAT(std::exchange(told, {}), ElementsAre(c.success));
    EXPECT_EQ(store.StageName(), c.name);
  }
}

TEST_F(DataStoreTest, GoesOnWhenACallbackThrows) {
  auto& data = store->GetBaseDataStore();
  data.AddDataProvider(std::make_unique<SpokenProvider>(std::vector<SpokenProvider::Chunk>{{true, Stage("Cove")}}));
  int calls = 0;
  // The message carries the count of calls, so the single entry "no luck 1" shows that the
  // exception was caught and that the callback wasn't tried a second time.
  data.LoadProviderData(
      0, [&](bool) { throw std::runtime_error("no luck " + std::to_string(++calls)); }, false);
  EXPECT_THAT(store.log.Take(), ElementsAre(testing::HasSubstr("no luck 1")));
}

TEST_F(DataStoreTest, ReportsAChunkThatCannotBeMergedAsFailed) {
  struct BrokenBytes : SpokenProvider {
    BrokenBytes() : SpokenProvider({}) {}
    bool LoadDataAsync(const OnDataLoaded& onDataLoaded) override {
      // In MessagePack this byte opens a map of one pair, and nothing follows it, so reading fails
      // although the chunk itself was reported as a success.
      ProcessBytes("\x81", true, false, onDataLoaded);
      return true;
    }
  };
  CasualDataStoreController framework({});
  framework.GetBaseDataStore().AddDataProvider(std::make_unique<BrokenBytes>());
  framework.QueryProvider(0, Tell(), true);
  EXPECT_THAT(told, ElementsAre(false)) << "or the start would wait for ever";
}

// Services may know more than a game that wasn't updated.
TEST_F(DataStoreTest, LeavesOutOnlyTheRecordsThatItCannotRead) {
  auto& data = store->GetBaseDataStore();
  const std::string roulette = R"({"document": {"reference": "wheel", "bonusGameType": "Roulette"}})";
  // The given records go into the table of stages, beside a table of features that is always good.
  // So a bad record can be seen to harm neither its neighbours nor the other table.
  const auto load = [&](const std::string& records) {
    return data.LoadData(R"({"Stages_2_1": {"entities": [)" + records + R"(]},
                             "Features_2_1": {"entities": [{"document": {"reference": "shop"}}]}})",
                         DataSource::Network);
  };
  EXPECT_TRUE(load(roulette + R"(, {"document": {"reference": "cove", "name": "Cove"}})"));
  EXPECT_EQ(store.StageName(), "Cove");
  EXPECT_TRUE(store.Data().Features_2_1->Get("shop"));
  EXPECT_THAT(store.log.Take(), ElementsAre(testing::HasSubstr("there is no value named \"Roulette\"")));
  // Now the table has no readable record at all. The load still succeeds, and the stage from the
  // load before stays.
  EXPECT_TRUE(load(roulette));
  EXPECT_EQ(store.StageName(), "Cove") << "a table of which nothing can be read takes nothing away";
}

TEST_F(DataStoreTest, SaysWhichProviderIsMissing) {
  auto& data = store->GetBaseDataStore();
  auto make = [] { return std::make_unique<SpokenProvider>(std::vector<SpokenProvider::Chunk>{{true, ""}}); };
  // Without an id the store counts up from 0. An id that is already taken is refused with -1.
  EXPECT_EQ(data.AddDataProvider(make()), 0);
  EXPECT_EQ(data.AddDataProvider(make()), 1);
  EXPECT_EQ(data.AddDataProvider(make(), 0), -1);
  EXPECT_FALSE(data.LoadProviderData(5, Tell(), true));
  EXPECT_THAT(told, IsEmpty()) << "nobody is called back for an unknown one";
  data.SetNetworkProvider(nullptr);
  data.SetCacheProvider(nullptr);
  data.SetDefaultProvider(nullptr);
  // Unlike an unknown id, a missing network or cache provider does call back, with false. Those
  // are the two results below; LoadDefaults has no callback.
  EXPECT_FALSE(data.QueryNetwork(Tell()));
  EXPECT_FALSE(data.LoadCache(Tell(), true));
  EXPECT_FALSE(store->LoadDefaults());
  EXPECT_THAT(told, ElementsAre(false, false));
  EXPECT_THAT(store.log.Take(),
              ElementsAre("error: Error key already present in data providers:0",
                          "error: Error provider ID not present in data store: 5",
                          "error: Error null network provider in DataStore", "error: Error null m_cacheProvider.",
                          "error: Error null m_defaultsProvider."));
}

TEST_F(DataStoreTest, FailsToLoadContentThatIsMissingOrBroken) {
  EXPECT_FALSE(store->LoadContent());
  store.Ship(R"({"Stages_2_1": )");
  EXPECT_FALSE(store->LoadContent());
  store.Ship(Stage("Cove"));
  EXPECT_TRUE(store->LoadContent());
  EXPECT_EQ(store.StageName(), "Cove");
  EXPECT_EQ(store.Data().Stages_2_1->GetDataSource(), DataSource::Disk);
}

TEST_F(DataStoreTest, TakesOnceWhatWasReadAhead) {
  store.Ship(Stage("Cove"));
  bool isRead = false;
  store->GetBaseDataStore().ReadDefaultsAhead([&] { isRead = true; });
  // Waits for the reading, so that it is surely Cove that was read ahead and not the Bay shipped
  // next.
  engine::FinishSaving();
  store.Ship(Stage("Bay"));
  EXPECT_EQ(store.StageName(), "") << "nothing changes before the load";
  EXPECT_TRUE(store->LoadContent());
  EXPECT_EQ(store.StageName(), "Cove");
  store.Step();
  EXPECT_TRUE(isRead);
  // What was read ahead is used up by the first load, so this one reads the content again and
  // finds Bay.
  EXPECT_TRUE(store->LoadContent());
  EXPECT_EQ(store.StageName(), "Bay");
}

TEST_F(DataStoreTest, JoinsADocumentOfSeveralFiles) {
  TestResources files(store.home, "nothing");
  // Each file holds one key with its value, without the outer braces; the provider makes a whole
  // document of the pieces.
  files.Ship("stages.json", R"("Stages_2_1": {"entities": [{"document": {"reference": "cove", "name": "Cove"}}]})");
  files.Ship("features.json", R"("Features_2_1": {"entities": [{"document": {"reference": "shop"}}]})");
  auto& data = store->GetBaseDataStore();
  using Names = std::vector<std::string>;
  data.AddDataProvider(std::make_unique<MultiPartResourceProvider>(Names{"stages", "features"}));
  data.AddDataProvider(std::make_unique<MultiPartResourceProvider>(Names{"stages", "sweets"}));
  EXPECT_TRUE(data.LoadProviderData(0, Tell(), false));
  EXPECT_EQ(store.StageName(), "Cove");
  // "sweets" was never shipped. One missing piece fails the whole load, and its callback hears
  // false, too.
  EXPECT_FALSE(data.LoadProviderData(1, Tell(), false));
  EXPECT_FALSE(data.LoadProviderData(0, Tell(), true)) << "there is no other way than at once";
  EXPECT_THAT(told, ElementsAre(true, false, false));
  EXPECT_THAT(store.log.Take(), ElementsAre("error: Error loading multi-part resource: sweets"));
}

TEST_F(DataStoreTest, ReadsTheBinaryFormOfTables) {
  store->GetBaseDataStore().LoadData(Stage("Cove", R"(, "mode": "breezy", "bonusGameType": 1)"), DataSource::Disk);
  std::string bytes;
  {
    engine::RichJson rich;
    // Write appends the table behind this key, and the closing brace is added for the conversion.
    bytes = R"({"Stages_2_1":)";
    store.Data().Stages_2_1->Write(bytes);
    bytes = engine::RichJsonToMsgPack(bytes + "}");
  }
  EXPECT_THAT(bytes, testing::HasSubstr("FiftyFifty")) << "enumerations travel by name";
  EXPECT_THAT(bytes, testing::Not(testing::HasSubstr("alt_values")));
  // A fresh store, so that the stage found below can only come from the bytes.
  store.Start();
  EXPECT_TRUE(store->GetBaseDataStore().LoadBytes(bytes, DataSource::Network));
  auto stage = store.Data().Stages_2_1->Get("cove");
  ASSERT_TRUE(stage);
  EXPECT_EQ(stage->mode, "breezy");
  EXPECT_EQ(stage->bonusGameType, RDBonusGame::BonusGameType::FiftyFifty);
  // Called directly, LoadBytes throws at bytes that end too early. Behind a provider such a
  // failure arrives as false instead, as the test of the chunk that cannot be merged shows.
  EXPECT_THROW(store->GetBaseDataStore().LoadBytes(bytes.substr(0, bytes.size() / 2), DataSource::Network),
               engine::JsonError);
  // Here alt_values is a plain number. The record beside it must be read all the same.
  const std::string strange = R"({"Stages_2_1": {"entities": [{"alt_values": 7, "document": {"reference": "hill"}}]}})";
  EXPECT_TRUE(store->GetBaseDataStore().LoadBytes(engine::RichJsonToMsgPack(strange), DataSource::Network));
  EXPECT_TRUE(store.Data().Stages_2_1->Get("hill"));
}
