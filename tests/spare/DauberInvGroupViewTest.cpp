/*
 * Checks that a group view fills its entries from a list of daubers and reports clicks. The view
 * is initialized with an item template, a number of entries and a callback, and UpdateGroup may
 * then be called repeatedly on the same entries. The test reduces an entry to a short string, so
 * that texts and visible marks are compared together.
 */
#include <fmt/format.h>
#include <gtest/gtest.h>

#include "kit/CapturedLog.h"
#include "kit/ScreenGame.h"
#include "spare/DauberInvGroupView.h"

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
  // Three entries for groups of at most two daubers leave a spare one, which must be switched off.
  group.Initialize(item.get(), 3, [&](auto& dauber) { selected = dauber->reference; });

  game.Own("unicorn", 3);
  auto& daubers = *game->m_daubers;
  game.Own("parrot", daubers.Get("parrot")->PiecesRequiredForMaxLevel());
  // Joins the tier, level and progress texts, then adds the first letter of each active mark: P
  // for Progress, L for Lock, A for Active. An inactive entry gives "off".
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
  // Three pieces bring the unicorn to level 2 with 1 of the next 3 pieces. It is neither locked
  // nor the active dauber, so only P follows.
  EXPECT_EQ(describe(0), "Uncommon LVL 2 1/3 P");
  // At the maximum level the progress part is hidden, and A appears because the last argument of
  // UpdateGroup names the parrot.
  EXPECT_EQ(describe(1), fmt::format("Common LVL {} MAX A", daubers.Get("parrot")->GetMaxLevel()));
  EXPECT_EQ(describe(2), "off");
  EXPECT_EQ(engine::FindInScope(*screen->GetChild(0), "Frame")->Get<RarityTierFrame>()->GetRarity(),
            LMColorPallettes::MasteryRarity_Uncommon);
  screen->GetChild(1)->Get<DauberInvGroupViewItem>()->OnDauberClick();
  EXPECT_EQ(selected, "parrot");

  group.UpdateGroup("Friends", {daubers.Get("crab")}, "parrot");
  // The crab is not owned, so the entry that showed the unicorn now shows level 0 with both
  // progress and lock.
  EXPECT_EQ(describe(0), "Common LVL 0 0/1 PL");

  CapturedLog log;
  // An empty group hides the whole view and clears the label, so that "Friends" does not stay
  // behind.
  group.UpdateGroup("Nobody", {}, "parrot");
  EXPECT_FALSE(screen->IsActive());
  EXPECT_EQ(label->GetText(), "");
  EXPECT_EQ(log.Take(), std::vector<std::string>{"warning: Empty dauber group: Nobody"});
}
