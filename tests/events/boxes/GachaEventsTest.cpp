#include <gmock/gmock.h>

#include "events/boxes/GachaEvents.h"
#include "kit/RoundGame.h"

TEST(GachaEvents, SellTheirBoxWhileTheyRun) {
  RoundGame game;
  std::vector<RDGachaEvent> records;
  const auto add = [&](const char* reference, const char* box, const char* schedule) -> RDGachaEvent& {
    auto& record = records.emplace_back();
    record.reference = reference;
    record.GachaBoxReference = box;
    record.EventSchedule = schedule;
    return record;
  };
  add("golden", "golden_box", "always").UserSegmentReferences = {"unknown"};
  add("over", "surprise_box", "");
  add("empty", "no_box", "always");
  add("online", "surprise_box", "always").isOnlineOnly = true;
  game.Data().GachaEvents_2_2->SetDocuments(records);

  GachaEvents events(*game.game, game->m_dataStoreController, *game->m_gachaBoxes);
  EXPECT_EQ(events.GetAllEvents().size(), 3u);
  const auto golden = game->m_gachaBoxes->Get("golden_box"), surprise = game->m_gachaBoxes->Get("surprise_box");
  EXPECT_THAT(events.GetActiveGachas(), testing::ElementsAre(golden, surprise));
  game.SetOnline(false);
  game.Step(1, 15);
  EXPECT_THAT(events.GetActiveGachas(), testing::ElementsAre(golden));
}
