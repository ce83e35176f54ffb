/*
 * Runs the reference tables through a TestStore, which ships a JSON document, starts a fresh
 * controller over it and captures the log. The tests check which records a device gets to see, how
 * versions are read, when a loaded table replaces the one held, and how tables and their
 * controllers are found by record class. The last two tests keep objects made from records, and
 * there order matters: loading data leaves kept objects as they are until OnDataUpdated is called.
 */
#include "refdata/LMDepotController.h"
#include "refdata/TestStore.h"
#include "refdata/records/SettingRecords.h"

using testing::ElementsAre;
using testing::IsEmpty;

TEST(Tables, ShowARecordOnlyToVersionsAndPlatformsWithinItsBounds) {
  // A missing part of a version ranks below a zero: 1.2 is less than 1.2.0, so a maximum of 1.2.0
  // shows the record to 1.2 and a minimum of 1.2.0 hides it. A bound for platform 0 counts for
  // android too: 1.9 passes the android minimum of 1.5 but fails the 2.0 beside it. A bound for
  // android doesn't touch amazon, and a null list is no bound.
  struct {
    const char* bounds;
    VersionPlatform platform;
    Version version;
    bool isVisible;
  } cases[] = {
      {R"("enabled": false)", VersionPlatform::android, {1, 5}, false},
      {R"("minimum_version": [{"Version": "1.5", "Platform": "android"}, {"Version": "2.0", "Platform": 0}])",
       VersionPlatform::android,
       {1, 9},
       false},
      {R"("minimum_version": [{"Version": "1.5", "Platform": "android"}, {"Version": "2.0", "Platform": 0}])",
       VersionPlatform::android,
       {2, 0},
       true},
      {R"("maximum_version": [{"Version": "1.2.0", "Platform": 0}])", VersionPlatform::android, {1, 2}, true},
      {R"("minimum_version": [{"Version": "1.2.0", "Platform": 0}])", VersionPlatform::android, {1, 2}, false},
      {R"("minimum_version": [{"Version": "1.2.0.0", "Platform": 0}])", VersionPlatform::android, {1, 2, 1}, true},
      {R"("minimum_version": [{"Version": "1.0", "Platform": 1}, {"Version": "9.0", "Platform": 1}])",
       VersionPlatform::android,
       {1, 2},
       true},
      {R"("maximum_version": [{"Version": "1.0", "Platform": "ios"}])", VersionPlatform::android, {3, 0}, true},
      {R"("maximum_version": [{"Version": "1.0", "Platform": "android"}])", VersionPlatform::amazon, {3, 0}, true},
      {R"("maximum_version": [{"Version": "1.0", "Platform": "amazon"}])", VersionPlatform::amazon, {3, 0}, false},
      {R"("minimum_version": null)", VersionPlatform::android, {1, 0}, true},
  };
  TestStore store;
  for (auto& c : cases) {
    // Stage puts this text right behind the closing quote of the name, so it needs the comma to
    // stay valid JSON.
    store.Ship(Stage("Cove", std::string(", ") + c.bounds));
    // Starting again drops the former controller with its tables, so no case sees the record of
    // the one before. It has to come before LoadContent, as the new controller begins without the
    // shipped data.
    store.Start({.platform = c.platform, .currentVersion = c.version});
    EXPECT_TRUE(store->LoadContent());
    EXPECT_EQ(store.StageName(), c.isVisible ? "Cove" : "") << c.bounds << " " << c.version.ToString();
    EXPECT_EQ(store.Data().Stages_2_1->GetDocuments().size(), c.isVisible ? 1 : 0);
    EXPECT_TRUE(store.Data().Stages_2_1->IsValid()) << "hidden records count too";
  }
}

TEST(Tables, HideOneRecordWhoseBoundIsNoVersionAndReadAllOthers) {
  TestStore store;
  // Four records share one reference. The first is hidden by its unreadable version and the second
  // is switched off, so the third answers for "cove" and the fourth is shadowed by it.
  store.Ship(R"({"Stages_2_1": {"entities": [
    {"document": {"reference": "cove", "name": "Broken", "minimum_version": [{"Version": "soon", "Platform": 0}]}},
    {"document": {"reference": "cove", "name": "Off", "enabled": false}},
    {"document": {"reference": "cove", "name": "Cove"}},
    {"document": {"reference": "cove", "name": "Late"}},
    {"document": {"reference": "", "name": "Nobody"}}, {"document": null}, null]}})");
  store->LoadContent();
  // Asking twice shows that the complaint about the bad version is logged once, not with each
  // lookup.
  for (int i = 0; i < 2; ++i) EXPECT_EQ(store.StageName(), "Cove");
  EXPECT_THAT(store.log.Take(), ElementsAre("error: \"soon\" in the record cove is no version"));
  // A record with an empty reference does exist, but an empty reference finds nothing.
  EXPECT_EQ(store.StageName(""), "");
  std::vector<std::string> names;
  // The list holds what a lookup can't reach, namely the duplicate and the record without a
  // reference. Hidden records and null entries are left out.
  for (auto& stage : store.Data().Stages_2_1->GetDocuments()) names.push_back(stage->name);
  EXPECT_THAT(names, ElementsAre("Cove", "Late", "Nobody"));
}

TEST(Tables, ReadVersionsAsTheyAreWritten) {
  // Two to four parts are valid, and their number survives: 1.2 doesn't come back as 1.2.0. A text
  // that fails to parse turns into the default version here, so it shows up as a mismatch.
  for (std::string text : {"1.2", "1.2.0", "1.2.3.4", "2147483647.0"})
    EXPECT_EQ(Version::Parse(text).value_or(Version()).ToString(), text);
  // Too few or too many parts, empty parts, signs, spaces and trailing letters are refused, and so
  // is 99999999999, which is beyond a 32-bit int.
  for (std::string text : {"", "1", "1.", ".1", "1.2.", "1.-2", "-1.2", "1.2.3.4.5", "1.2a", "1.99999999999", " 1.2"})
    EXPECT_FALSE(Version::Parse(text)) << text;
}

TEST(Tables, GiveWayToFreshOnesThatHoldAnything) {
  TestStore store;
  auto& model = store.Data();
  std::vector<std::string> names = model.GetMetadata();
  EXPECT_EQ(names.front(), "Stages_2_1");
  EXPECT_EQ(names.at(98), "LevelGates_2_4") << "devices hold them in this order, so new ones come after it";

  auto& data = store->GetBaseDataStore();
  EXPECT_TRUE(data.LoadData(Stage("Old"), DataSource::Disk));
  auto held = model.Stages_2_1;
  auto stage = held->Get("cove");
  // An empty table, a null one and a name the model doesn't know are no failure, but they replace
  // nothing: the table from disk stays, as the same object.
  EXPECT_TRUE(
      data.LoadData(R"({"Stages_2_1": {"entities": []}, "Features_2_1": null, "Sweets": [1]})", DataSource::Network));
  EXPECT_TRUE(data.LoadData("{}", DataSource::Network));
  EXPECT_EQ(model.Stages_2_1, held);
  EXPECT_EQ(held->GetDataSource(), DataSource::Disk);

  EXPECT_TRUE(data.LoadData(Stage("Gone", R"(, "enabled": false)"), DataSource::Network));
  EXPECT_EQ(store.StageName(), "") << "one record that is switched off replaces the whole table";
  EXPECT_EQ(model.Stages_2_1->GetDataSource(), DataSource::Network);
  EXPECT_EQ(held->Get("cove")->name, "Old") << "whoever holds an old table keeps it";
  EXPECT_EQ(stage->name, "Old");
  EXPECT_EQ(model.GetMetadata(), names) << "replaced tables keep their places";

  // Drops what the loads above may have logged, so that the check below sees just the refused
  // texts.
  store.log.Take();
  // The last text is valid JSON but an array, and it is refused like the broken ones.
  for (std::string text : {"", "<html>", R"({"Stages_2_1": {"entities": [{"docu)", "[]"})
    EXPECT_FALSE(data.LoadData(text, DataSource::Network)) << text;
  EXPECT_THAT(store.log.Take(), testing::Contains("error: Incorrect datastore type passed for update"));
}

TEST(Tables, AreFoundByTheClassOfTheirRecordsAndNamedForAQuery) {
  TestStore store;
  auto& model = store.Data();
  EXPECT_EQ(model.GetDepotByClass("RDStage"), model.Stages_2_1);
  // An unknown class gives null, while an unknown table name further down comes back unchanged.
  EXPECT_EQ(model.GetDepotByClass("RDSweet"), nullptr);
  EXPECT_EQ(model.GetDepotClassName("Stages_2_1"), "RDStage");
  EXPECT_EQ(model.GetDepotClassName("Sweets"), "Sweets");
  EXPECT_EQ(model.GetDepotName(model.Stages_2_1.get()), "Stages_2_1");
  // It has the right record type but isn't held by the model, so the name is looked up by the
  // object and not by its type.
  DepotEntity<RDStage> stranger;
  EXPECT_EQ(model.GetDepotName(&stranger), "");

  // The full list is taken before the override, to compare with what the second query gets.
  const auto all = model.GetMetadata();
  model.SetOverrideQueryDepots({"Sales_2_3", "LTOs_2_3"});
  EXPECT_TRUE(model.AreOverrideDepotsSet());
  EXPECT_THAT(model.GetMetadata(), ElementsAre("Sales_2_3", "LTOs_2_3"));
  EXPECT_EQ(model.GetMetadata(), all) << "an override serves one query";

  CasualDataStoreModel plain;
  EXPECT_NE(plain.Stores(), plain.Stores()) << "the framework's own model has no tables";
  EXPECT_FALSE(model.OnDataStoreUpdated(&plain, DataSource::Disk));
}

TEST(Tables, HaveServicesThatMakeEachObjectOnceForEveryUpdate) {
  // Notes each call of Create, so the test can tell a kept object from one made anew.
  struct Gates : TypedDepotController<RDFeature, std::string> {
    using TypedDepotController::TypedDepotController;
    std::shared_ptr<std::string> Create(const std::string& reference) override {
      // Noted before the lookup, so that failed attempts are counted as well.
      asked.push_back(reference);
      return GetDepot()->Get(reference) ? std::make_shared<std::string>(reference) : nullptr;
    }
    std::vector<std::string> asked;
  };
  TestStore store;
  store.Ship(R"({"Features_2_1": {"entities": [{"document": {"reference": "shop"}}]}})");
  store->LoadContent();
  // The constructor is enough to register the controller: the model finds it by its record class
  // right after.
  Gates gates(store.operator->());
  EXPECT_EQ(store.Data().GetDepotController("RDFeature"), &gates);
  EXPECT_EQ(gates.Get(""), nullptr);
  auto shop = gates.Get("shop");
  EXPECT_EQ(gates.Get("shop"), shop);
  EXPECT_EQ(gates.Get("bank"), nullptr);
  // Null isn't kept, so a missing record is looked up again each time and "bank" is noted twice.
  EXPECT_EQ(gates.Get("bank"), nullptr);
  // Drops the kept objects. The next Get makes a new "shop", while the pointer taken earlier still
  // holds the old one.
  gates.OnDataUpdated();
  EXPECT_NE(gates.Get("shop"), shop);
  EXPECT_EQ(*shop, "shop") << "held objects stay";
  // The empty reference isn't among them: Get answers it with null without calling Create.
  EXPECT_THAT(gates.asked, ElementsAre("shop", "bank", "bank", "shop"));
}

struct Stages : LMDepotController<RDStage> {
  using LMDepotController::LMDepotController;
  // Takes either kind of Kept. The function passed to Get runs when nothing is kept for the
  // reference, and its null result comes out as "none".
  std::string Name(auto& kept, const std::string& reference) {
    auto name = kept.Get(reference, [&] {
      auto stage = Data().Stages_2_1->Get(reference);
      return stage ? std::make_shared<std::string>(stage->name) : nullptr;
    });
    return name ? *name : "none";
  }
  Kept<const std::string, ForGood> first;
  // It is given the controller because its answers end with that controller's OnDataUpdated; the
  // one above needs no such tie.
  Kept<const std::string, UntilFreshData> latest{this};
};

TEST(Tables, HaveServicesWhoseAnswersStandAsLongAsTheirTypeSays) {
  TestStore store;
  Stages stages(store.operator->());
  EXPECT_EQ(stages.Name(stages.first, "cove"), "none");
  // In the first round nothing is kept yet, so "Old" is read straight from the new table. In the
  // second the table already says "New", and "Old" comes from what was kept until OnDataUpdated.
  for (std::string name : {"Old", "New"}) {
    store->GetBaseDataStore().LoadData(Stage(name), DataSource::Network);
    EXPECT_EQ(stages.Name(stages.latest, "cove"), "Old") << "until all services are told";
    stages.OnDataUpdated();
    EXPECT_EQ(stages.Name(stages.latest, "cove"), name);
    EXPECT_EQ(stages.Name(stages.first, "cove"), "Old") << "none didn't stand, the first name does";
  }
}
