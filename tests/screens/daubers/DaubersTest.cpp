// What no screen shows yet: a new dauber in a popup, and daubers as a plain list.
#include <gtest/gtest.h>

#include "kit/CapturedLog.h"
#include "kit/ScreenGame.h"
#include "spare/DauberInvGroupView.h"
#include "ui/popups/DauberUnlockPopup.h"
#include "ui/views/CasualViewController.h"

TEST(DauberUnlockPopup, PutsTheDauberToUse) {
  ScreenGame game;
  game.Open("UserProfile");
  auto* screen = game.Find("Profile")->GetParent();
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
  struct {
    int before, now;
    const char* title;
  } cases[] = {{0, 1, "New Dauber!"}, {2, 3, ""}, {1, 2, "Level 2!"}, {1, 20, "Last Level!"}};
  for (auto& [before, now, title] : cases) {
    game.Own("parrot", now);
    const Reward pieces{.ItemName = "parrot", .QuantityMin = now - before, .QuantityMax = now - before};
    auto* popup = DauberUnlockPopup::Announce(screen->Get<CasualViewController>(), screen, pieces, {});
    ASSERT_EQ(popup != nullptr, *title != 0) << before << " " << now;
    if (!popup) continue;
    popup->Show();
    game.Pass(2);
    EXPECT_EQ(game.Text("Board/Title/Label"), title);
    popup->ClosePopup();
    game.Pass(1);
  }
}

TEST(DauberInvGroupView, ListsDaubersThatBelongTogether) {
  ScreenGame game;
  constexpr const char* kItem = R"(
Item: 100x100
  + DauberInvGroupViewItem container=Item tierText=Tier image=Icon lockedLabel=Lock activeLabel=Active rarityFrame=Frame progressContainer=Progress progressText=Progress levelText=Level
  Frame: fill
    + RarityTierFrame topArea=Top outline=Outline gradient=Rise
    Top: fill
      + Image
    Outline: fill
      + Image
    Rise: fill
      + GradientImage
  Icon: fill
    + Image
  Tier: fill
    + LMText
  Lock: fill
  Active: fill
  Progress: fill
    + LMText
  Level: fill
    + LMText
)";
  const auto item = std::move(engine::ReadSceneText(kItem, "test").front());
  auto* screen = engine::Object::Make("Group");
  screen->Add<engine::Canvas>();
  auto* label = engine::Object::Make("Label")->Add<LMText>();
  std::string selected;
  DauberInvGroupView group(*screen, label);
  group.Initialize(item.get(), 3, [&](auto& dauber) { selected = dauber->reference; });

  game.Own("unicorn", 3);
  game.Own("parrot", 20);
  auto& daubers = *game->m_daubers;
  const auto describe = [&](int n) {
    const auto& entry = *screen->GetChild(n);
    if (!entry.IsActive()) return std::string("off");
    std::string words;
    for (const char* text : {"Tier", "Level", "Progress"})
      words += engine::FindInScope(entry, text)->Get<engine::Text>()->GetText() + " ";
    for (const char* mark : {"Progress", "Lock", "Active"})
      if (engine::FindInScope(entry, mark)->IsActive()) words += mark[0];
    return words;
  };
  group.UpdateGroup("Friends", {daubers.Get("unicorn"), daubers.Get("parrot")}, "parrot");
  EXPECT_EQ(label->GetText(), "Friends");
  EXPECT_EQ(describe(0), "Uncommon LVL 2 1/3 P");
  EXPECT_EQ(describe(1), "Common LVL 5 MAX A");
  EXPECT_EQ(describe(2), "off");
  EXPECT_EQ(engine::FindInScope(*screen->GetChild(0), "Frame")->Get<RarityTierFrame>()->GetRarity(),
            LMColorPallettes::MasteryRarity_Uncommon);
  screen->GetChild(1)->Get<DauberInvGroupViewItem>()->OnDauberClick();
  EXPECT_EQ(selected, "parrot");

  group.UpdateGroup("Friends", {daubers.Get("crab")}, "parrot");
  EXPECT_EQ(describe(0), "Common LVL 0 0/1 PL");

  CapturedLog log;
  group.UpdateGroup("Nobody", {}, "parrot");
  EXPECT_FALSE(screen->IsActive());
  EXPECT_EQ(label->GetText(), "");
  EXPECT_EQ(log.Take(), std::vector<std::string>{"warning: Empty dauber group: Nobody"});
}
