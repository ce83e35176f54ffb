/*
 * Lays out the rewards of a treat: daubers along an arc, other things in piles, with their sums
 * shown separately. Show clears the earlier layout, splits the rewards in two, and lets each
 * group's size and count steer how the other is placed.
 */
#include "screens/store/TreatView.h"

#include <algorithm>
#include <fmt/format.h>
#include <map>

#include "core/LumoraGame.h"
#include "economy/daubers/Daubers.h"
#include "economy/items/ItemController.h"
#include "store/catalogue/Stores.h"
#include "ui/widgets/Picture.h"
#include "ui/widgets/RewardAmount.h"

COMPONENT_FIELDS(TreatView, m_things, m_sums, m_dauberTemplate, m_pileTemplate, m_sumTemplate)

void TreatView::Show(LumoraGame& game, const std::vector<Reward>& rewards) {
  for (int i = m_things->GetChildCount(); i-- > 0;) m_things->GetChild(i)->Destroy();
  std::vector<Reward> daubers, others;
  for (auto& reward : rewards) (game.m_daubers->Get(reward.ItemName) ? daubers : others).push_back(reward);
  // Two or more piles push the daubers to the wider arc, where less of them is covered.
  PlaceDaubers(daubers, others.size() > 1);
  // An odd number of daubers puts one at x = 0, just where a single pile stands, so that pile has
  // to be smaller.
  PlacePiles(game, others, others.size() == 1 && daubers.size() % 2 == 1);
  RewardAmount::ShowAll(*m_sums, m_sumTemplate, others);
}

void TreatView::PlaceDaubers(const std::vector<Reward>& daubers, bool areHidden) {
  constexpr float kNear = 164, kFar = 196, kTop = 104, kDrop = 42;
  const std::size_t count = daubers.size();
  const float reach = count > 3 || areHidden ? kFar : kNear, scale = count > 4 ? 0.79f : count > 3 ? 0.94f : 1;
  for (std::size_t i = 0; i < count; ++i) {
    // Runs from -1 to 1 across the arc: three near daubers stand at x = -164, 0 and 164, with y =
    // 62, 104 and 62. A single one gets 0, which also avoids dividing by zero.
    const float side = count > 1 ? 2 * float(i) / float(count - 1) - 1 : 0;
    const int quantity = daubers[i].GetQuantity();
    auto* dauber = engine::Object::Copy(*m_dauberTemplate, m_things.Get());
    dauber->GetRect()->SetAnchoredPosition({side * reach, kTop - kDrop * side * side});
    dauber->SetScale({scale, scale, 1});
    dauber->Get<RewardAmount>()->Show(daubers[i].ItemName, quantity);
    dauber->GetInChildren<LMText>()->ShowWords(quantity > 1 ? fmt::format("x{}", quantity) : "");
  }
}

// The store's pictures of a thing, by the amounts for which they stand there.
static std::map<int, std::string> FindPictures(LumoraGame& game, const std::string& thing) {
  std::map<int, std::string> pictures;
  for (auto& tab : game.m_stores->GetTabs())
    for (auto& item : game.m_stores->GetPageBehind(tab)->items) {
      const auto goods = item->isDrawn() ? std::nullopt : game.m_stores->GetRewards(*item);
      // Only the first reward of an item counts, and of two items with the same amount the later
      // one's picture stays.
      if (goods && !goods->Rewards.empty() && goods->Rewards[0].ItemName == thing)
        pictures[goods->Rewards[0].GetQuantity()] = item->m_storeItemData->imagePath;
    }
  return pictures;
}

// A smaller one leaves the dauber behind it in sight.
void TreatView::PlacePiles(LumoraGame& game, const std::vector<Reward>& piles, bool isDauberBehind) {
  constexpr float kBetween = 136, kHeight = 34, kFoot = -76, kHalf = 120;
  const float ofMore = isDauberBehind ? 0.58f : 0.75f;
  for (std::size_t i = 0; i < piles.size(); ++i) {
    const auto pictures = FindPictures(game, piles[i].ItemName);
    auto next = pictures.upper_bound(piles[i].GetQuantity());
    // Finds the largest pictured amount that isn't above the quantity. With pictures for 100, 500
    // and 2000, a quantity of 700 finds 2000 first and steps back to 500. A quantity of 50 stays
    // at 100, the smallest. Without pictures, next is the end and mustn't be read, hence the test
    // for empty below.
    if (next != pictures.begin()) --next;
    const bool isHandful = next == pictures.begin();  // which is drawn small in its picture
    const float scale = isHandful ? 1 : ofMore;
    auto* pile = engine::Object::Copy(*m_pileTemplate, m_things.Get());
    // Piles are centred around 0: two of them stand at x = -68 and 68. The height follows the
    // scale, 14 for 0.75 and -6.4 for 0.58, so that smaller piles don't float.
    pile->GetRect()->SetAnchoredPosition(
        {(float(i) - float(piles.size() - 1) / 2) * kBetween, isHandful ? kHeight : kFoot + kHalf * scale});
    pile->SetScale({scale, scale, 1});
    ShowPicture(pile->Get<engine::Image>(),
                pictures.empty() ? game.m_items->Get(piles[i].ItemName)->LargeImage() : next->second);
  }
}
