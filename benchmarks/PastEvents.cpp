// The lobby's frames after years of events and offers: ten thousand of each that are over, and some that run. Then on a
// busy day: fifty events that run, and twenty stages that they open.
// Milliseconds of the game's own thread, which tell more than the time while others use the machine, too.
#include <cstdio>

#include "FrameTimes.h"
#include "engine/base/Log.h"
#include "kit/ScreenGame.h"
#include "refdata/records/OfferRecords.h"

namespace {

std::vector<RDStageEvent> MakeEvents(int count, int eachRuns, int stages) {
  std::vector<RDStageEvent> events(count);
  for (int i = 0; i < count; ++i) {
    events[i].reference = "event_" + std::to_string(i);
    events[i].hudIconReference = "gift";
    events[i].eventSchedule = i % eachRuns == 0 ? "always" : "past";
    events[i].stageReference = stages > 1 ? "event_stage_" + std::to_string(i % stages) : "stage_1_ref";
    if (stages == 1) events[i].userSegments = {"here_lately"};
  }
  return events;
}

void Open(ScreenGame& game, std::vector<RDStageEvent> events) {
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
  game.Data().Schedules_2_1->SetDocuments({always, past});
  game.Data().HudIcons_2_1->SetDocuments({icon});
  game.Data().StageEvents_2_1->SetDocuments(std::move(events));
  game.Open("Lobby");
}

void Measure(const char* what, ScreenGame& game) {
  FrameTimes times;
  for (int i = 0; i < 200; ++i) game.Pass(0.016f);
  for (int i = 0; i < 600; ++i) times.MeasureInTime([&] { game.Pass(0.016f); });
  std::printf("%-12s median %.1f  99 of 100 %.1f  longest %.1f ms\n", what, times.GetOwnWork(0.5),
              times.GetOwnWork(0.99), times.GetOwnWork(1));
}

void OpenAfterYears() {
  ScreenGame game;
  std::vector<RDDynamicOfferSet> offers(10'000);
  for (std::size_t i = 0; i < offers.size(); ++i) {
    offers[i].reference = "offer_" + std::to_string(i);
    offers[i].hudIcon = "gift";
  }
  game.Data().DynamicOfferSets_2_4->SetDocuments(offers);
  Open(game, MakeEvents(10'000, 1'000, 1));
  Measure("after years", game);
}

void OpenOnABusyDay() {
  ScreenGame game;
  std::vector<RDStage> stages;
  for (auto& stage : game.Data().Stages_2_1->GetDocuments()) stages.push_back(*stage);
  for (int i = 0; i < 20; ++i) {
    stages.push_back(stages.front());
    stages.back().reference = "event_stage_" + std::to_string(i);
    stages.back().lobbyID = 0;
  }
  game.Data().Stages_2_1->SetDocuments(stages);
  Open(game, MakeEvents(50, 1, 20));
  Measure("busy day", game);
}

}  // namespace

int main() {
  engine::SetLogSink([](const engine::LogLine&) {});
  engine::Display display({.width = 1280, .height = 720, .loadsAhead = true});
  OpenAfterYears();
  OpenOnABusyDay();
}
