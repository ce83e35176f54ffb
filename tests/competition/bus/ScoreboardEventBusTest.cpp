/*
 * Checks which listeners a scoreboard event bus calls, how often and in what order, by letting
 * them write to one list.
 */
#include <gmock/gmock.h>

#include "competition/bus/ScoreboardEventBusController.h"

using Type = ScoreboardEventBusController::EventType;

TEST(ScoreboardEventBus, TellsEveryEventToAllFirstAndThenToThoseWhoAskedForIt) {
  ScoreboardEventBusController bus;
  std::vector<std::string> heard;
  auto listener = [&](std::string name) {
    return [&heard, name](Type type, int value) {
      heard.push_back(name + " " + std::to_string(int(type)) + "=" + std::to_string(value));
      // Thrown after the entry is made: the EarnXp event behind -5 must still arrive.
      if (value < 0) throw std::runtime_error("no such value");
    };
  };
  // A type named twice is heard twice.
  bus.RegisterListener(listener("some"), {Type::PlayBingoRounds, Type::PlayBingoRounds});
  bus.RegisterListener(listener("all"));
  bus.DispatchEvents({{Type::PlayBingoRounds, 1}, {Type::CoinWinnings, -5}, {Type::EarnXp, 0}});
  EXPECT_THAT(heard, testing::ElementsAre("all 3=1", "some 3=1", "some 3=1", "all 1=-5", "all 8=0"));
}
