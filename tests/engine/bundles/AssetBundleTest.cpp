// Bundles: what comes out is what went in, and nothing that comes from outside is believed.
#include <gmock/gmock.h>

#include "engine/bundles/AssetBundle.h"
#include "engine/bundles/BundleRequest.h"
#include "engine/platform/Crypto.h"
#include "engine/scene/World.h"
#include "kit/CapturedLog.h"
#include "kit/ServicesTest.h"

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

// PNG keeps pixels exactly, so a test can look for this very colour after loading.
std::string MakePicture(int width, int height) {
  return EncodePng({width, height, std::vector<std::uint32_t>(std::size_t(width * height), 0xFF3366CC)});
}

// The picture has 4 by 2 pixels but is listed as 40 by 20, so that the size of the sprite and that
// of the texture can be told apart. The capitals in the name come out in lower case.
std::string MakeBundle(const std::string& name = "Assets/Tile.png", int width = 4) {
  AssetBundle::Writer writer;
  writer.Add({.name = name, .width = 40, .height = 20, .border = {1, 2, 3, 4}}, MakePicture(width, 2));
  writer.Add({.name = "assets/ring.ogg", .kind = AssetKind::audioClip},
             ReadResource("sound/effects/button", {".ogg"}).value());
  writer.Add({.name = "assets/box.scene", .kind = AssetKind::gameObject}, "Box: 10x10\n  Lid: center\n");
  return writer.Finish();
}

// A whole bundle around a list that says what it likes.
std::string MakeBundleWithList(const std::string& list) {
  // The length of the list goes first, lowest byte first. Only two of the four bytes are filled,
  // so a list must stay below 65536 bytes.
  std::string rest = {char(list.size() & 255), char(list.size() >> 8), 0, 0};
  rest += list;
  // The checksum is right, so a refusal comes from reading the list and not from the check for
  // damage.
  return "LUMORAB1" + Sha1(rest) + rest;
}

}  // namespace

TEST(AssetBundleTest, HandsOutWhatWasPackedByKind) {
  World world;
  AssetBundle bundle(MakeBundle());
  EXPECT_THAT(bundle.GetAllAssetNames(), ElementsAre("assets/tile.png", "assets/ring.ogg", "assets/box.scene"));
  auto sprite = std::get<Sprite>(bundle.LoadAsset("ASSETS/tile.png", AssetKind::sprite));
  EXPECT_EQ(sprite->size, (Vec2{40, 20}));
  EXPECT_EQ(sprite->borderHigh, (Vec2{3, 4}));
  auto picture = std::get<std::shared_ptr<Texture>>(bundle.LoadAsset("assets/tile.png", AssetKind::texture));
  EXPECT_EQ(picture->GetWidth(), 4);
  EXPECT_EQ(picture->Take().levels.at(0).argb[0], 0xFF3366CC);
  auto clip = std::get<AudioClip>(bundle.LoadAsset("assets/ring.ogg", AssetKind::any));
  EXPECT_FLOAT_EQ(clip->length, FindClip("effects/button")->length);
  EXPECT_EQ(DecodeClip(*clip.operator->()).values, DecodeClip(*FindClip("effects/button").operator->()).values);
  auto box = std::get<Template>(bundle.LoadAsset("assets/box.scene", AssetKind::gameObject));
  EXPECT_EQ(Object::Copy(*box)->GetChildCount(), 1);
  // A name that exists but holds another kind counts as absent, just like an unknown name; neither
  // throws.
  EXPECT_FALSE(IsPresent(bundle.LoadAsset("assets/tile.png", AssetKind::audioClip)));
  EXPECT_FALSE(IsPresent(bundle.LoadAsset("assets/none.png", AssetKind::any)));
  // Frees the texture although the sprite still holds it.
  bundle.FreeAssets();
  EXPECT_TRUE(sprite->texture->IsFreed());
}

TEST(AssetBundleTest, RefusesWhatIsDamagedOrLies) {
  std::string good = MakeBundle();
  std::string changed = good;
  // Flips one bit near the end; size and opening stay the same, so it takes the checksum to
  // notice.
  changed[good.size() - 9] ^= 1;
  struct Case {
    std::string bytes, complaint;
  } cases[] = {
      {"", "no bundle"},
      {"<html>Not found</html>, and more of it so that it is long enough", "no bundle"},
      {good.substr(0, good.size() / 2), "damaged"},
      {changed, "damaged"},
      {MakeBundleWithList("[{"), "can't be read"},
      {MakeBundleWithList(R"([{"name": "a", "at": 0, "size": 1}])"), "a lies outside"},
      {MakeBundleWithList(R"([{"name": "a", "at": 18446744073709551615, "size": 2}])"), ""},
  };
  // In the last case place plus size wraps around in 64 bits: 18446744073709551615 + 2 gives 1,
  // which would look as if it lay inside. A check must not simply add the two.
  for (auto& [bytes, complaint] : cases) {
    try {
      AssetBundle bundle(bytes);
      ADD_FAILURE() << "taken, although " << complaint;
    } catch (const BundleError& error) {
      EXPECT_THAT(error.what(), HasSubstr(complaint));
    }
  }
}

class BundleRequestTest : public ServicesTest {
 protected:
  BundleRequestTest() {
    m_server.On(
        "GET", "/b/{name}",
        [this](const services::Call&) -> services::Reply {
          // Counts the fetches that reach this route; kept copies and other addresses leave it
          // alone.
          ++served;
          return served_bytes;
        },
        services::Server::Access::Open);
  }
  std::unique_ptr<BundleRequest> Run(const std::string& name, int version, const std::string& address = "") {
    // Without an address each name gets the same bytes, whatever served_bytes holds at that
    // moment.
    auto request = std::make_unique<BundleRequest>(address.empty() ? m_server.Url("/b/x") : address, name, version);
    StepUntil([] {}, [&] { return request->IsDone(); });
    return request;
  }

  CapturedLog log;
  std::string served_bytes = MakeBundle();
  int served = 0;
};

TEST_F(BundleRequestTest, IsFetchedOnceAndKeptUntilANewerOneComes) {
  auto first = Run("stage", 1);
  ASSERT_TRUE(first->GetBundle());
  EXPECT_EQ(first->GetBytesDownloaded(), std::int64_t(served_bytes.size()));
  EXPECT_EQ(first->GetProgress(), 1);
  auto again = Run("stage", 1);
  ASSERT_TRUE(again->GetBundle());
  // No bytes and a count still at 1: the kept copy was used.
  EXPECT_EQ(again->GetBytesDownloaded(), 0);
  EXPECT_EQ(served, 1);
  ASSERT_TRUE(Run("stage", 2)->GetBundle());
  EXPECT_FALSE(IsBundleCached("stage", 1)) << "nobody needs it any more";
  EXPECT_TRUE(IsBundleCached("stage", 2));
}

TEST_F(BundleRequestTest, WhatIsBrokenIsNotKeptAndFetchedAgainLater) {
  served_bytes = MakeBundle().substr(0, 100);
  EXPECT_EQ(Run("stage", 1)->GetError(), "it is damaged");
  EXPECT_FALSE(IsBundleCached("stage", 1));
  served_bytes = MakeBundle();
  ASSERT_TRUE(Run("stage", 1)->GetBundle());
  for (auto& file : std::filesystem::directory_iterator(FolderPath(Folder::Cache) / "bundles")) {
    SaveFile(file.path(), "bad sectors");
  }
  ASSERT_TRUE(Run("stage", 1)->GetBundle()) << "the kept copy went bad";
  // One broken fetch, one good one, and one more after the kept copy was spoiled.
  EXPECT_EQ(served, 3);
  EXPECT_THAT(Run("another", 1, m_server.Url("/nowhere"))->GetError(), testing::Optional(HasSubstr("404")));
}

TEST_F(BundleRequestTest, AnUpdateThatDoesNotArriveTakesNothingAway) {
  ASSERT_TRUE(Run("stage", 1)->GetBundle());
  // Asks for version 2 but falls back on the kept version 1; GetVersion tells which one the
  // request holds.
  const auto unreachable = Run("stage", 2, m_server.Url("/nowhere"));
  EXPECT_TRUE(unreachable->GetBundle());
  EXPECT_EQ(unreachable->GetVersion(), 1);
  // A login page arrives like any good answer, so only its contents show that it is no bundle.
  served_bytes = "<html>Please log in to this network</html>";
  EXPECT_EQ(Run("stage", 2)->GetVersion(), 1);
  EXPECT_FALSE(IsBundleCached("stage", 2));
  for (auto& file : std::filesystem::directory_iterator(FolderPath(Folder::Cache) / "bundles"))
    SaveFile(file.path(), "bad sectors");
  // With the kept copy spoiled too, there is nothing left to fall back on.
  EXPECT_TRUE(Run("stage", 2)->GetError());
  served_bytes = MakeBundle();
  EXPECT_EQ(Run("stage", 2)->GetVersion(), 2);
}

TEST_F(BundleRequestTest, WhatStandsInItsWayOnTheDiskEndsNothingButTheRequest) {
  ASSERT_TRUE(Run("stage", 1)->GetBundle());
  const auto folder = FolderPath(Folder::Cache) / "bundles";
  const auto kept = std::filesystem::directory_iterator(folder)->path();
  std::filesystem::remove(kept);
  // The folder in place of the kept file isn't empty, so removing it like a single file would
  // fail.
  std::filesystem::create_directories(kept / "lost+found");
  EXPECT_TRUE(Run("stage", 1)->GetBundle()) << "a folder in its place";
  std::filesystem::remove_all(folder);
  SaveFile(folder, "a file in the place of the folder");
  EXPECT_TRUE(Run("stage", 1)->GetError());
}

TEST_F(BundleRequestTest, NamesLeadNowhere) {
  // Empty, climbing up, absolute, or with an empty part, a backslash or a line break: such names
  // are refused for downloads and shipped bundles alike, and before anything is fetched, as the
  // count of 0 shows.
  for (const char* name : {"", "..", "../stage", "/etc/passwd", "a//b", "a/../../b", "a\\b", "a\nb"}) {
    EXPECT_TRUE(Run(name, 1)->GetError()) << name;
    EXPECT_TRUE(Run(name, 1, std::string(BundleRequest::kShipped) + "android/" + name)->GetError()) << name;
  }
  EXPECT_EQ(served, 0);
  EXPECT_TRUE(IsSafeBundleName("stages/forest_2.1"));
}
