// The lobby's frames after years of events and offers: ten thousand of each that are over, and some that run.
// Milliseconds of the game's own thread, which tell more than the time while others use the machine, too.
#include <cstdio>

#include "FrameTimes.h"
#include "engine/base/Log.h"
#include "kit/ScreenGame.h"
#include "refdata/records/OfferRecords.h"

int main() {
  engine::SetLogSink([](const engine::LogLine&) {});
  ScreenGame game;
  engine::Display display({.width = 1280, .height = 720, .loadsAhead = true});
  RDEventSchedule always, past;
  always.reference = "always";
  always.timeSlots = {{engine::DateTime::FromUnix(0), engine::DateTime::FromUnix(2'000'000'000)}};
  past.reference = "past";
  past.timeSlots = {{engine::DateTime::FromUnix(0), engine::DateTime::FromUnix(9)}};
  RDHudIcon icon;
  icon.reference = "gift";
  icon.IconType = HudIconType::Sprite;
  icon.IconPath = "icons/wrapped-gift";
  icon.IconLocations = {0};
  std::vector<RDStageEvent> events(10'000);
  for (std::size_t i = 0; i < events.size(); ++i) {
    events[i].reference = "event_" + std::to_string(i);
    events[i].hudIconReference = icon.reference;
    events[i].eventSchedule = i % 1'000 == 0 ? "always" : "past";
    events[i].stageReference = "stage_1_ref";
    events[i].userSegments = {"here_lately"};
  }
  std::vector<RDDynamicOfferSet> offers(10'000);
  for (std::size_t i = 0; i < offers.size(); ++i) {
    offers[i].reference = "offer_" + std::to_string(i);
    offers[i].hudIcon = icon.reference;
  }
  game.Data().Schedules_2_1->SetDocuments({always, past});
  game.Data().HudIcons_2_1->SetDocuments({icon});
  game.Data().StageEvents_2_1->SetDocuments(events);
  game.Data().DynamicOfferSets_2_4->SetDocuments(offers);
  game.Open("Lobby");

  FrameTimes times;
  for (int i = 0; i < 200; ++i) game.Pass(0.016f);
  for (int i = 0; i < 600; ++i) times.MeasureInTime([&] { game.Pass(0.016f); });
  std::printf("median %.1f  99 of 100 %.1f  longest %.1f ms\n", times.GetOwnWork(0.5), times.GetOwnWork(0.99),
              times.GetOwnWork(1));
}
