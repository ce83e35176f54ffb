// The strip of banners in the lobby.
#include <gmock/gmock.h>

#include "events/alerts/AlertEvents.h"
#include "kit/ScreenGame.h"
#include "screens/lobby/LobbyFeaturedView.h"
#include "screens/lobby/LobbyFeaturedViewItem.h"

namespace {

class BannersTest : public testing::Test {
 protected:
  // Each belongs to an event that opens the first stage.
  void Open(const std::vector<RDLobbyBanner>& banners) {
    std::vector<RDStageEvent> events;
    for (auto& banner : banners) {
      RDStageEvent event;
      event.reference = event.lobbyBanner = banner.reference;
      event.eventSchedule = banner.reference == "short" ? "short" : "always";
      event.stageReference = "stage_1_ref";
      events.push_back(event);
    }
    game.Data().LobbyBanners_2_4->SetDocuments(banners);
    game.Data().StageEvents_2_1->SetDocuments(events);
    game.Open("Lobby");
  }
  static RDLobbyBanner Make(const std::string& name, int sortOrder) {
    RDLobbyBanner banner;
    banner.reference = banner.primaryText = name;
    banner.imageType = int(HudIconType::Sprite);
    banner.backgroundImagePath = "stages/castle-dream/tile";
    banner.sortOrder = sortOrder;
    return banner;
  }
  // The title of the banner that stands exactly in the middle.
  std::string Seen() {
    for (auto* item : game.Find("Featured")->GetAllInChildren<LobbyFeaturedViewItem>())
      if (std::abs(item->GetObject().ToWorld({}).x - game.Find("Featured")->ToWorld({}).x) < 0.01f)
        return item->GetObject().GetInChildren<engine::Text>()->GetText();
    return "none";
  }
  ScreenGame game;
};

}  // namespace

TEST_F(BannersTest, GoOnByThemselvesAndAsThePlayerWants) {
  Open({Make("third", 30), Make("first", 1), Make("second", 20)});
  EXPECT_EQ(Seen(), "first");
  for (const char* next : {"second", "third", "first"}) {
    game.Pass(15);
    EXPECT_EQ(Seen(), next);
  }
  auto* strip = game.Find("Featured")->Get<LobbyFeaturedView>();
  for (auto& [notch, next] : {std::pair{1.f, "third"}, {1.f, "second"}, {-1.f, "third"}, {-1.f, "first"}}) {
    strip->OnWheel({.wheel = {0, notch}});
    game.Pass(1);
    EXPECT_EQ(Seen(), next) << notch;
  }
  game.Tap("Featured");
  game.Pass(1);
  EXPECT_EQ(game.Scene(), "GameSetup");
}

TEST_F(BannersTest, TellTheTimeThatIsLeft) {
  RDEventSchedule schedule;
  schedule.reference = "short";
  schedule.timeSlots = {{engine::DateTime::FromUnix(0), engine::DateTime::FromUnix(RealGame::kServerTime + 200'000)}};
  game.Data().Schedules_2_1->SetDocuments({schedule});
  auto banner = Make("short", 1);
  banner.showTimer = true;
  Open({banner});
  EXPECT_THAT(game.Text("Lines/Time"), testing::StartsWith("2 Days\n 07H:33M:"));
  game->m_time->Configure(0, 0, RealGame::kServerTime + 200'001);
  game.Pass(1.5f);
  EXPECT_EQ(Seen(), "none") << "it is over";
}

TEST_F(BannersTest, HaveRoomForNone) {
  Open({});
  game.Pass(31);
  EXPECT_EQ(Seen(), "none");
}
