// What the lobby announces for some days holds on each of them, on every level.
#include "kit/RoundGame.h"

namespace {

constexpr std::int64_t kHour = 3600, kDay = 24 * kHour, kFirstDay = 1'798'761'600;  // 1 January 2027
constexpr int kLevels[] = {3, 4, 5, 8, 9, 10, 11, 12, 20, 80};

}  // namespace

TEST(Modifiers, BringWhatIsAnnounced) {
  RoundGame game;
  const auto castle = game->m_stages->Get("castle_dream");
  const auto experience = [&] { return castle->baseXpPerRound(); };
  const auto points = [&] {
    const auto modifier = castle->GetGameModifier();
    return float(modifier ? modifier->GetModifiedCollectionPoints(100) : 100);
  };
  struct Announced {
    const char* schedule;
    int fromLevel;
    std::function<float()> measure;
  };
  for (auto& [schedule, fromLevel, measure] :
       {Announced{"castle_week", 3, experience}, {"carnival_weekends", 5, points}}) {
    for (const int level : kLevels) {
      if (level < fromLevel) continue;
      game.ReachLevel(level);
      for (auto& slot : game.Data().Schedules_2_1->Get(schedule)->timeSlots) {
        const std::int64_t start = slot.startTimestamp.ToUnix();
        if (start < kFirstDay || start > kFirstDay + 365 * kDay) continue;
        game->m_time->Configure(0, 0, int(start - kHour));
        const float before = measure();
        game->m_time->Configure(0, 0, int(start + kHour));
        EXPECT_FLOAT_EQ(measure(), 2 * before)
            << schedule << " on level " << level << ", " << slot.startTimestamp.ToUnix();
      }
    }
  }
}

// Only the first one acts on a stage: two at once need a record that does both.
TEST(Modifiers, HideNoOther) {
  RoundGame game;
  for (const int level : kLevels) {
    game.ReachLevel(level);
    for (int day = 0; day < 365; ++day) {
      game->m_time->Configure(0, 0, int(kFirstDay + day * kDay + kHour));
      for (auto& event : game->m_gameModifierEvents->GetActiveEvents())
        for (auto& stage : game->m_stages->GetAllStages())
          if (event->ActiveForStage(stage->reference()))
            ASSERT_EQ(game->m_gameModifierEvents->GetEventForStage(stage->reference()), event)
                << event->m_reference << " on level " << level << ", day " << day << " of the year";
    }
  }
}
