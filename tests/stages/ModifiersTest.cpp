// What the lobby announces for some days holds on each of them, on every level.
#include "kit/PlayRound.h"

namespace {

constexpr std::int64_t kHour = 3600, kDay = 24 * kHour, kFirstDay = 1'798'761'600;  // 1 January 2027
constexpr int kLevels[] = {3, 4, 5, 8, 9, 10, 11, 12, 20, 80};

// Of some rounds in Castle Dream while it is announced, the same ones each time.
float PlayForExperience(int level, int cardOption, bool hasModifiers) {
  RoundGame game;
  game->m_currentBonusLogicConfig = std::make_shared<BonusRoundLogicConfig>();
  if (!hasModifiers) game.Data().GameModifierEvents_2_1->SetDocuments({});
  game->OnDataUpdated();
  const auto start = game.Data().Schedules_2_1->Get("castle_week")->timeSlots.at(0).startTimestamp.ToUnix();
  game->m_time->Configure(0, 0, int(start + kHour));
  engine::SeededRandom draws(30);
  engine::SetTheRandom(&draws);
  float experience = 0;
  for (int round = 0; round < 30; ++round) {
    game.ReachLevel(level);
    game.Own("coins", 1'000'000);
    PlayRound(game, "castle_dream", cardOption, 0);
    for (auto& line : game->transactions)
      if (line.starts_with("xp ") && line.find(" bingo_game_reward ") != line.npos)
        experience += std::stof(line.substr(3));
  }
  engine::SetTheRandom(nullptr);
  return experience;
}

}  // namespace

// Not all experience of a round grows with the modifier, so its factor is larger than 2.
TEST(Modifiers, DoubleTheExperienceInCastleDream) {
  for (const int level : {3, 40})
    for (const int cards : {0, 2})
      EXPECT_NEAR(PlayForExperience(level, cards, true) / PlayForExperience(level, cards, false), 2, 0.2)
          << "on level " << level << ", cards " << cards;
}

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
    float times;
  };
  for (auto& [schedule, fromLevel, measure, times] :
       {Announced{"castle_week", 3, experience, 2.385f}, {"carnival_weekends", 5, points, 2}}) {
    for (const int level : kLevels) {
      if (level < fromLevel) continue;
      game.ReachLevel(level);
      for (auto& slot : game.Data().Schedules_2_1->Get(schedule)->timeSlots) {
        const std::int64_t start = slot.startTimestamp.ToUnix();
        if (start < kFirstDay || start > kFirstDay + 365 * kDay) continue;
        game->m_time->Configure(0, 0, int(start - kHour));
        const float before = measure();
        game->m_time->Configure(0, 0, int(start + kHour));
        EXPECT_NEAR(measure() / before, times, 0.01)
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
