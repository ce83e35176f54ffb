/*
 * Opens the dauber popup over the profile page and checks what it tells and offers. One way in is
 * Create, for a given dauber; the other is Announce, which weighs a reward against the pieces
 * owned and may give no popup at all. The pieces therefore have to be owned before Announce is
 * called.
 */
#include <gtest/gtest.h>

#include "kit/CapturedLog.h"
#include "kit/ScreenGame.h"
#include "ui/popups/DauberUnlockPopup.h"
#include "ui/views/CasualViewController.h"

TEST(DauberUnlockPopup, PutsTheDauberToUse) {
  ScreenGame game;
  game.Open("UserProfile");
  auto* screen = game.Find("Profile")->GetParent();
  // Closing comes first, while the default dauber is still active. The other way round, "unicorn"
  // would stay active and the check after closing would fail.
  for (const bool equips : {false, true}) {
    int continued = 0;
    auto* popup = DauberUnlockPopup::Create(screen->Get<CasualViewController>(), screen, "unicorn", nullptr,
                                            [&] { ++continued; });
    game.Pass(1);
    EXPECT_EQ(game.Text("Board/Facts/Tier/Label"), "Uncommon");
    equips ? game.Tap("Equip") : popup->ClosePopup();
    game.Pass(1);
    EXPECT_EQ(continued, 1);
    EXPECT_EQ(game->m_user->GetPlayerData()->ActiveDauberRef(), equips ? "unicorn" : "default_dauber");
  }
}

TEST(DauberUnlockPopup, TellsWhatNewPiecesHaveBrought) {
  ScreenGame game;
  game.Open("UserProfile");
  auto* screen = game.Find("Profile")->GetParent();
  const int all = game->m_daubers->Get("parrot")->PiecesRequiredForMaxLevel();
  struct {
    int before, now;
    const char* title;
  } cases[] = {{0, 1, "New Dauber!"}, {2, 3, ""}, {1, 2, "Level 2!"}, {1, all, "Last Level!"}};
  std::map<std::string, engine::Color> colors;  // behind the word for its rarity
  for (auto& [before, now, title] : cases) {
    game.Own("parrot", now);
    // The quantity is only the gain: with 2 pieces now and 1 before, the reward holds 1, and the
    // earlier amount follows as 2 - 1.
    const Reward pieces{.ItemName = "parrot", .QuantityMin = now - before, .QuantityMax = now - before};
    auto* popup = DauberUnlockPopup::Announce(screen->Get<CasualViewController>(), screen, pieces, {});
    ASSERT_EQ(popup != nullptr, *title != 0) << before << " " << now;
    if (!popup) continue;
    popup->Show();
    game.Pass(2);
    EXPECT_EQ(game.Text("Board/Title/Label"), title);
    EXPECT_TRUE(game.Find("Board/Equip"));
    colors[title] = game.Find("Board/Facts/Tier/Background")->Get<engine::Graphic>()->GetColorAt(1);
    popup->ClosePopup();
    game.Pass(1);
  }
  EXPECT_EQ(colors["Level 2!"], colors["New Dauber!"]) << "it is as common as before";
}

TEST(DauberUnlockPopup, LeadsToNoWeakerDauber) {
  ScreenGame game;
  game.Open("UserProfile");
  auto* screen = game.Find("Profile")->GetParent();
  game.Own("parrot", 5);
  game->m_user->ActivateDauber("parrot");
  // Against a parrot with 5 pieces, a crab with 1 or 2 is no stronger and only gets Ok; 10 pieces
  // make it worth equipping.
  for (const auto& [pieces, isStronger] : {std::pair(1, false), {2, false}, {10, true}}) {
    game.Own("crab", pieces);
    auto* popup = DauberUnlockPopup::Announce(screen->Get<CasualViewController>(), screen, {.ItemName = "crab"}, {});
    ASSERT_TRUE(popup);
    popup->Show();
    game.Pass(2);
    EXPECT_EQ(game.Find("Board/Equip") != nullptr, isStronger);
    EXPECT_EQ(game.Find("Board/Ok") != nullptr, !isStronger);
    popup->ClosePopup();
    game.Pass(1);
  }
}
