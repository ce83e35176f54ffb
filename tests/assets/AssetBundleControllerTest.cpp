// Bundles on their way from the table to the screen, over a server of the test's own.
#include <gmock/gmock.h>

#include "assets/AssetBundleController.h"
#include "assets/RemoteBundles.h"
#include "core/LumoraGame.h"
#include "kit/CapturedLog.h"
#include "kit/MediaGame.h"
#include "kit/ServicesTest.h"

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

class AssetBundleControllerTest : public ServicesTest {
 protected:
  AssetBundleControllerTest() {
    assets.ReportDownload = [this](auto bundle) { reported.push_back(engine::JsonText(bundle)); };
    assets.Initialize();
    m_server.On(
        "GET", "/assets/{version}/android/{name}",
        [this](const services::Call& call) -> services::Reply {
          std::string what = call.Field("name") + " " + call.Field("version");
          served.push_back(what);
          if (call.Field("name") == missing) throw services::ServiceError(404, "no such bundle");
          return MakeBundle("Assets/Bundles/Auto/Sprites/" + call.Field("name") + ".png");
        },
        services::Server::Access::Open);
  }

  static std::string MakeBundle(const std::string& sprite) {
    AssetBundle::Writer writer;
    writer.Add({.name = sprite}, EncodePng({2, 2, std::vector<std::uint32_t>(4, 0xFF00FF00)}));
    return writer.Finish();
  }
  static RDRemoteBundle Record(
      const std::string& name, int version, void (*change)(RDRemoteBundle&) = [](auto&) {}) {
    RDRemoteBundle record;
    record.reference = name + std::to_string(version);
    record.name = name;
    record.bundleVersion = version;
    change(record);
    return record;
  }
  void SetTable(std::vector<RDRemoteBundle> records) {
    game.store.Data().RemoteBundles_2_1->SetDocuments(std::move(records));
    assets.RefreshAssetBundles();
  }
  void OpenGates() { assets.bReadyToLoadPackages = assets.bReadyToNetworkDownload = true; }
  void FinishDownloads() {
    StepUntil([&] { Step(0.01f); }, [&] { return !assets.IsDownloadInProgress(); });
  }
  // What a load answers, frames later if need be.
  std::optional<std::string> Load(const std::string& path, AssetKind kind = AssetKind::sprite) {
    std::optional<std::string> answer;
    assets.resourceManager->Load(
        path,
        [&](bool success, const Asset& asset) {
          auto* sprite = std::get_if<Sprite>(&asset);
          answer = sprite ? (*sprite)->name : success ? "something" : "nothing";
        },
        kind);
    StepUntil([&] { Step(0.01f); }, [&] { return answer.has_value(); });
    return answer;
  }

  void Step(float seconds = 0.1f, int frames = 1) {
    for (; frames > 0; --frames) {
      game.Step(seconds);
      assets.Update(seconds);
    }
  }

  MediaGame game;
  RemoteBundles bundles{&game.store};
  AssetBundleController assets{m_server.Url("/assets/"), &bundles};
  CapturedLog log;
  std::vector<std::string> served, reported;
  std::string missing = "missing";
};

TEST_F(AssetBundleControllerTest, TheTableChoosesTheNewestVersionThatThisBuildMayUse) {
  SetTable({Record("twice", 3), Record("twice", 5), Record("twice", 5),
            Record("late", 1, [](auto& r) { r.appVersion = "2.0"; }),
            Record("odd", 1, [](auto& r) { r.appVersion = "soon"; }),
            Record("fits", 1, [](auto& r) { r.appVersion = LumoraGame::Get()->GetVersion() + ".0"; })});
  std::vector<std::string> chosen;
  for (auto& [name, record] : bundles.GetAssetBundles()) {
    chosen.push_back(name + " " + std::to_string(record->bundleVersion));
  }
  EXPECT_THAT(chosen, ElementsAre("twice 5", "fits 1"));
  EXPECT_THAT(log.Take(), testing::Contains(HasSubstr("which is no version")));
}

TEST_F(AssetBundleControllerTest, NothingMovesBeforeTheGatesOpenAndThenTheBarIsTrue) {
  SetTable({Record("a", 1, [](auto& r) { r.isGlobal = true; }), Record("b", 1, [](auto& r) { r.isRecommended = true; }),
            Record("c", 1)});
  Step(0.1f, 3);
  EXPECT_THAT(served, IsEmpty());
  EXPECT_EQ(assets.GetTotalPackageDownloads(), 2) << "the third one waits until somebody asks";
  EXPECT_EQ(assets.GetTotalDownloadProgress(2), 0);
  EXPECT_EQ(assets.GetTotalDownloadProgress(0), 0) << "there is work left";
  OpenGates();
  float last = 0;
  StepUntil(
      [&] {
        Step(0.01f);
        float progress = assets.GetTotalDownloadProgress(2);
        EXPECT_GE(progress, last) << "it never falls";
        EXPECT_EQ(progress == 1, !assets.IsDownloadInProgress()) << "and is full only when all is here";
        last = progress;
      },
      [&] { return !assets.IsDownloadInProgress(); });
  EXPECT_THAT(served, ElementsAre("a 1", "b 1"));
  EXPECT_THAT(reported, ElementsAre(HasSubstr("/assets/1/android/a"), HasSubstr("/assets/1/android/b")));
  EXPECT_TRUE(assets.GetBundle("a")->IsOpen());
  EXPECT_FALSE(assets.GetBundle("b")->IsOpen());
}

TEST_F(AssetBundleControllerTest, ANewerVersionTakesThePlaceOfTheOneThatWaits) {
  SetTable({Record("a", 1, [](auto& r) { r.isRecommended = true; }), Record("had", 1), Record("never", 1)});
  assets.DownloadAssetBundle("had");
  SetTable({Record("a", 2, [](auto& r) { r.isRecommended = true; })});
  OpenGates();
  FinishDownloads();
  EXPECT_THAT(served, ElementsAre("had 1", "a 2"));
  SetTable({Record("had", 2), Record("never", 2)});
  FinishDownloads();
  EXPECT_THAT(served, ElementsAre("had 1", "a 2", "had 2")) << "what the player never had isn't fetched";
}

TEST_F(AssetBundleControllerTest, AnUpdateThatFailsLeavesTheArtThatIsThere) {
  const std::string tile = "assets/bundles/auto/sprites/tile.png";
  OpenGates();
  SetTable({Record("tile", 1)});
  assets.DownloadAssetBundle("tile");
  FinishDownloads();
  missing = "tile";
  SetTable({Record("tile", 2)});
  FinishDownloads();
  EXPECT_EQ(Load("sprites/tile.png"), tile);
  Step(31);
  EXPECT_EQ(Load("sprites/tile.png"), tile);
  EXPECT_THAT(served, ElementsAre("tile 1", "tile 2")) << "asked once a start";
  missing = "";
  SetTable({Record("tile", 2)});
  FinishDownloads();
  EXPECT_EQ(assets.GetBundle("tile")->version, 2);
}

TEST_F(AssetBundleControllerTest, AskingAgainWhileItIsOnItsWayFetchesItOnce) {
  OpenGates();
  assets.DownloadAssetBundle("tile");
  Step();
  ASSERT_EQ(assets.GetBundle("tile")->status, AssetBundleData::Status::DownloadingFromServer);
  assets.DownloadAssetBundle("tile");
  FinishDownloads();
  EXPECT_THAT(served, ElementsAre("tile 0"));
  EXPECT_TRUE(assets.IsBundleDownloaded("tile"));
  EXPECT_EQ(Load("sprites/tile.png"), "assets/bundles/auto/sprites/tile.png");
}

TEST_F(AssetBundleControllerTest, OneThatFailsHoldsUpNoOther) {
  OpenGates();
  for (const char* name : {"missing", "../secret", "good"}) assets.DownloadAssetBundle(name);
  FinishDownloads();
  EXPECT_EQ(assets.GetBundle("missing")->status, AssetBundleData::Status::Error);
  EXPECT_EQ(assets.GetBundle("../secret")->status, AssetBundleData::Status::Error);
  EXPECT_TRUE(assets.IsBundleDownloaded("good"));
  EXPECT_THAT(served, ElementsAre("missing 0", "good 0"));
  bool answered = false;
  assets.LoadBundle(assets.GetBundle("missing"), [&](bool success, auto&) { answered = !success; });
  EXPECT_TRUE(answered);
}

TEST_F(AssetBundleControllerTest, OneThatFailsIsTriedAgainByItself) {
  OpenGates();
  assets.DownloadAssetBundle("missing");
  FinishDownloads();
  Step(30);
  FinishDownloads();
  EXPECT_EQ(served.size(), 1u) << "the services may need a while";
  missing = "";
  Step(31);
  FinishDownloads();
  EXPECT_TRUE(assets.IsBundleDownloaded("missing"));
}

TEST_F(AssetBundleControllerTest, UnusedBundlesCloseAndOpenAgainFromWhatTheDeviceKept) {
  OpenGates();
  assets.DownloadAssetBundle("tile");
  FinishDownloads();
  auto bundle = assets.GetBundle("tile");
  EXPECT_EQ(Load("Sprites/tile"), "assets/bundles/auto/sprites/tile.png") << "by its old name";
  EXPECT_TRUE(bundle->IsOpen());
  Step(29);
  EXPECT_TRUE(bundle->IsOpen());
  Step(2);
  EXPECT_FALSE(bundle->IsOpen());
  EXPECT_EQ(Load("Sprites/tile"), "assets/bundles/auto/sprites/tile.png");
  EXPECT_EQ(served.size(), 1);
}

TEST_F(AssetBundleControllerTest, AllThatTheGamesTableNamesArrivesFromItsFilesOrItsServers) {
  AssetBundleController own(m_server.Url("/lumora/asset_bundles/"), &bundles);
  own.Initialize();
  own.bReadyToLoadPackages = own.bReadyToNetworkDownload = true;
  auto table = bundles.GetAssetBundles();
  own.RefreshAssetBundles();
  for (auto& [name, record] : table) own.DownloadAssetBundle(name);
  StepUntil([&] { own.Update(0.01f); }, [&] { return !own.IsDownloadInProgress(); });
  EXPECT_FALSE(table.empty());
  for (auto& [name, record] : table) EXPECT_TRUE(own.IsBundleDownloaded(name)) << name;
  for (const char* path : {"avatars/owl.png", "stages/coconut-cove/tile.png", "caller/de/b7.ogg"}) {
    EXPECT_TRUE(own.GetBundleFromPath(std::string("Assets/Bundles/Auto/") + path)) << path;
  }
  own.Cleanup();
}

// ---------- loading by path

TEST_F(AssetBundleControllerTest, ThoseWhoWaitForOneBundleAreAllAnsweredOnce) {
  OpenGates();
  assets.DownloadAssetBundle("tile");
  FinishDownloads();
  std::vector<std::string> answers;
  auto ask = [&](const std::string& name, const std::string& path) {
    assets.resourceManager->LoadSprite(path, [&answers, name](bool success, Sprite) {
      answers.push_back(name + (success ? " has it" : " has nothing"));
      if (name == "second") throw std::runtime_error("oops");
    });
  };
  ask("first", "sprites/tile.png");
  ask("second", "sprites/tile.png");
  ask("third", "Assets/Bundles/Auto/Sprites/TILE.png");
  EXPECT_THAT(answers, IsEmpty());
  StepUntil([&] { Step(0.01f); }, [&] { return answers.size() >= 3; });
  Step(0.1f, 5);
  EXPECT_THAT(answers, ElementsAre("second has it", "third has it", "first has it"));
}

TEST_F(AssetBundleControllerTest, WhatNoBundleHoldsComesFromTheGamesOwnFiles) {
  EXPECT_EQ(Load("icons/gem-stone"), "icons/gem-stone");
  EXPECT_EQ(Load("Assets/Bundles/Icons/Gem-Stone.png"), "icons/gem-stone");
  EXPECT_EQ(Load("Assets/Resources/icons/gem-stone.png"), "icons/gem-stone");
  EXPECT_EQ(Load("effects/button.mp3", AssetKind::audioClip), "something");
  EXPECT_EQ(Load("icons/gem-stone", AssetKind::audioClip), "nothing");
  EXPECT_EQ(Load("../../secret"), "nothing");
  EXPECT_EQ(Load(""), "nothing");
  EXPECT_TRUE(assets.resourceManager->Exists("Assets/Resources/icons/gem-stone.png", AssetKind::sprite));
  EXPECT_FALSE(assets.resourceManager->Exists("icons/nothing"));
}

TEST(VexoResourceManagerTest, OldPathsBecomeThoseOfBundles) {
  struct Case {
    const char *path, *extension, *converted;
  } cases[] = {
      {"", "png", ""},
      {"Sprites/Lobby/Foo", "png", "Assets/Bundles/Auto/Sprites/Lobby/Foo.png"},
      {"Audio/Music/Theme", "mp3", "Assets/Bundles/Auto/Audio/Music/Theme.mp3"},
      {"Sprites/Lobby/Foo", "", "Assets/Bundles/Auto/Sprites/Lobby/Foo."},
      {"Sprites/Themes/Forest/stageBubble", "png", "Assets/Bundles/Auto/Sprites/Lobby/StageBubbles/ForestBubble.png"},
      {"Assets/Bundles/Auto/Sprites/X.png", "png", "Assets/Bundles/Auto/Sprites/X.png"},
      {"other/thing", "png", ".png"},
  };
  for (auto& [path, extension, converted] : cases) {
    EXPECT_EQ(VexoResourceManager::ConvertLegacyPath(path, extension), converted) << path;
  }
}
