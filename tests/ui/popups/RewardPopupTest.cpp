/*
 * Shows a reward popup on the profile screen for several items and owned amounts, and reads the
 * level, the count and the bar from it. Levelled daubers show their progress, other items show
 * none.
 */
#include <gtest/gtest.h>

#include "engine/ui/Slider.h"
#include "kit/ScreenGame.h"
#include "ui/popups/RewardPopup.h"
#include "ui/views/CasualViewController.h"

TEST(RewardPopup, ShowsHowFarALevelledDauberIs) {
  ScreenGame game;
  game.Open("UserProfile");
  auto& controller = *game.Find("Profile")->GetInParents<CasualViewController>();
  const auto parrot = game->m_daubers->Get("parrot");
  const std::string lastLevel = std::to_string(parrot->GetMaxLevel());
  struct {
    const char* item;
    int owned;
    std::string level, progress;
    // 3 parrot pieces make level 2 with 1 of the 3 pieces for the next level, so the bar is a
    // third full.
    float fill;
  } cases[] = {{"parrot", 3, "2", "1/3", 1 / 3.f},
               {"parrot", parrot->PiecesRequiredForMaxLevel(), lastLevel, "Max", 1},
               {"coins", 100, "(none)", "(none)", 0},
               {"default_dauber", 1, "(none)", "(none)", 0}};
  for (auto& [item, owned, level, progress, fill] : cases) {
    game.Own(item, owned);
    Reward reward;
    reward.ItemName = item;
    auto* popup = RewardPopup::Create(&controller, &controller.GetObject(), reward, {}, "OK");
    game.Pass(1);
    EXPECT_EQ(game.Text("Levelled/Progress/Level/Line/Number"), level) << item << owned;
    EXPECT_EQ(game.Text("Levelled/Progress/Count"), progress) << item << owned;
    if (auto* bar = game.Find("Levelled/Progress/Bar"))
      EXPECT_FLOAT_EQ(bar->Get<engine::Slider>()->GetValue(), fill) << item << owned;
    // The popup has to go before the next case, because texts are found by path alone.
    popup->OnOkButtonPressed();
    game.Pass(1);
  }
}
