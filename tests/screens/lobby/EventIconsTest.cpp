// The row of running events in the lobby.
#include <gmock/gmock.h>

#include "events/alerts/AlertEvents.h"
#include "kit/ScreenGame.h"
#include "screens/lobby/LMHudIconViewController.h"
#include "ui/popups/URLImagePopup.h"

namespace {

class EventIconsTest : public testing::Test {
 protected:
  struct Event {
    std::string name;
    int priority;
    std::string schedule = "always";
    int glow = 0;
  };
  // Each opens the first stage.
  void Open(const std::vector<Event>& events) {
    std::vector<RDHudIcon> icons;
    std::vector<RDStageEvent> records;
    for (auto& event : events) {
      RDHudIcon icon;
      icon.reference = event.name;
      icon.IconType = HudIconType::Sprite;
      icon.IconPath = "icons/wrapped-gift";
      icon.IconLocations = {0};
      icon.DisplayPriority = event.priority;
      icon.AnimTrigger = event.glow;
      icon.IconText = event.name;
      icon.ShowsTimer = true;
      icons.push_back(icon);
      RDStageEvent record;
      record.reference = record.hudIconReference = event.name;
      record.eventSchedule = event.schedule;
      record.stageReference = "stage_1_ref";
      records.push_back(record);
    }
    game.Data().HudIcons_2_1->SetDocuments(icons);
    game.Data().StageEvents_2_1->SetDocuments(records);
    game.Open("Lobby");
  }
  std::vector<engine::Object*> Icons() {
    std::vector<engine::Object*> icons;
    for (auto* view : game.Find("Events")->GetAllInChildren<LMHudIconView>())
      if (view->IsRunning()) icons.push_back(&view->GetObject());
    return icons;
  }
  float Place() { return game.Find("Events")->Get<engine::ScrollView>()->GetNormalizedPosition().x; }
  ScreenGame game;
};

}  // namespace

TEST_F(EventIconsTest, ShowsWhatRunsTheMostImportantFirst) {
  RDEventSchedule always, day, past;
  always.reference = "always";
  always.timeSlots = {{engine::DateTime::FromUnix(0), engine::DateTime::FromUnix(2'000'000'000)}};
  day.reference = "day";
  day.timeSlots = {{engine::DateTime::FromUnix(0), engine::DateTime::FromUnix(RealGame::kServerTime + 7200)}};
  past.reference = "past";
  past.timeSlots = {{engine::DateTime::FromUnix(0), engine::DateTime::FromUnix(9)}};
  game.Data().Schedules_2_1->SetDocuments({always, day, past});
  Open({{"last", 9}, {"long", 5}, {"over", 1, "past"}, {"short", 5, "day"}, {"first", 2}});
  std::vector<std::string> times;
  for (auto* icon : Icons()) times.push_back(icon->FindChild("Time")->Get<engine::Text>()->GetText());
  ASSERT_EQ(times.size(), 4u);
  EXPECT_EQ(times[1], "01h 59m");  // of equal ones the one that ends first
  EXPECT_THAT(times[2], testing::HasSubstr("d "));

  game.SetTime("2026-05-29T20:00:00Z");
  game.Pass(1.5f);
  EXPECT_EQ(Icons().size(), 3u);
}

TEST_F(EventIconsTest, SaysThatTheDailyBonusWaitsForWhoHasNeverTakenOne) {
  RDLobbyFeature bonus;
  bonus.reference = bonus.hudIconReference = "Collect";
  bonus.schedule = "always";
  bonus.featureType = RDLobbyFeature::FeatureType::DailyBonus;
  game.Data().LobbyFeatures_2_4->SetDocuments({bonus});
  Open({{"Collect", 1, "never"}});
  ASSERT_EQ(Icons().size(), 1u);
  EXPECT_EQ(Icons()[0]->FindChild("Time")->Get<engine::Text>()->GetText(), "Collect");
}

TEST_F(EventIconsTest, PagesWhatHasNoRoom) {
  std::vector<Event> events;
  for (int event = 0; event < 25; ++event) events.push_back({"event" + std::to_string(event), event});
  Open(events);
  EXPECT_EQ(Icons().size(), 20u);
  const float before = Place();
  auto leads = [&](const char* arrow) { return game.Find(arrow)->Get<engine::Selectable>()->IsInteractable(); };
  EXPECT_FALSE(leads("Events/Left"));
  game.Tap("Events/Right");
  game.Pass(0.5f);
  EXPECT_GT(Place(), before);
  EXPECT_TRUE(leads("Events/Left"));
  game.Tap("Events/Left");
  game.Pass(0.5f);
  EXPECT_FLOAT_EQ(Place(), before);
}

TEST_F(EventIconsTest, StandsStillWhereAllAreInSight) {
  Open({{"a", 1}, {"b", 2}, {"c", 3}});
  EXPECT_EQ(game.Find("Events/Right"), nullptr);
  auto* row = game.Find("Events")->Get<LMHudIconViewController>();
  const float before = Place();
  row->ScrollRight();
  row->ScrollLeft();
  game.Pass(0.5f);
  EXPECT_EQ(Place(), before);
  game.Tap(*Icons().front());  // and nothing is locked
  game.Pass(2);
  EXPECT_EQ(game.Scene(), "GameSetup");
}

TEST_F(EventIconsTest, TellsTwoOfOneNameApart) {
  RDAlertEvent event;
  event.reference = event.hudIconReference = "party";
  event.eventSchedule = "always";
  game.Data().AlertEvents_2_4->SetDocuments({event});
  Open({{"party", 1}});
  EXPECT_EQ(Icons().size(), 2u);
}

TEST_F(EventIconsTest, GlowsWhereTheTablesWantIt) {
  Open({{"quiet", 1}, {"bright", 2, "always", 1}});
  ASSERT_EQ(Icons().size(), 2u);
  EXPECT_FALSE(Icons()[0]->FindChild("Glow")->IsRunning());
  EXPECT_TRUE(Icons()[1]->FindChild("Glow")->IsRunning());
}

TEST_F(EventIconsTest, OpensAnAlertAndCountsItsView) {
  RDAlert alert;
  alert.reference = "news";
  game.Data().Alerts_2_1->SetDocuments({alert});
  RDAlertEvent event;
  event.reference = "news";
  event.hudIconReference = "stage";
  event.eventSchedule = "always";
  game.Data().AlertEvents_2_4->SetDocuments({event});
  Open({{"stage", 1, "never"}});
  ASSERT_EQ(Icons().size(), 1u);
  game.Tap(*Icons().front());
  game.Pass(1);
  auto* popup = PopupView::GetFrontMostPopup();
  ASSERT_TRUE(dynamic_cast<URLImagePopup*>(popup));
  popup->ClosePopup();
  game.Pass(1);
  EXPECT_EQ(game->m_alerts->Get("news")->GetShowCount(), 1);
}
