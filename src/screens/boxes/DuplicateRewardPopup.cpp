/*
 * Builds a popup that lays the refused cards of a roll in a pile and shows what was earned in
 * their place. Create does nearly all of it: the first card is the template's own, the further
 * ones are copies of it, and the counts come from the inventory as it stands at that moment. The
 * caller has to show the popup afterwards; the OK button and ClosePopup both hide it with
 * m_okCallback.
 */
#include "screens/boxes/DuplicateRewardPopup.h"

#include <algorithm>

#include "core/LumoraGame.h"
#include "economy/daubers/Daubers.h"
#include "economy/inventory/InventoryController.h"
#include "economy/items/ItemController.h"
#include "ui/sound/LMSoundController.h"
#include "ui/views/CasualViewController.h"
#include "ui/widgets/Picture.h"

static constexpr float kStep = 52, kPile = 104;  // how much of a card is seen below the next one, and of all at most

COMPONENT_FIELDS(DuplicateRewardPopup, m_Duplicate, m_Earned, m_picture)

DuplicateRewardPopup* DuplicateRewardPopup::Create(CasualViewController& controller, const GachaRollResult& result,
                                                   Done okCallback) {
  auto* popup =
      PopupView::Create<DuplicateRewardPopup>("DuplicateRewardPopupTemplate", &controller, &controller.GetObject());
  if (!popup) return nullptr;
  auto& game = *LumoraGame::Get();
  popup->m_okCallback = std::move(okCallback);
  // Several lie on one another, so that each one's name can be read.
  const auto count = float(result.original.size());
  // Three cards lie 52 apart and just fill the 104; five get 104 / 4 = 26. A single card needs no
  // step, and the check also keeps the division away from zero.
  const float step = count > 1 ? std::min(kStep, kPile / (count - 1)) : 0;
  auto& first = popup->m_Duplicate->GetObject();
  // Half of the spread goes above the template's place, so the pile stays centred on it: three
  // cards lie at +52, 0 and -52. It has to be read before the loop moves the first card.
  const engine::Vec2 top = first.GetRect()->GetAnchoredPosition() + engine::Vec2{0, step * (count - 1) / 2};
  for (std::size_t i = 0; i < result.original.size(); ++i) {
    auto& reward = result.original[i];
    auto& card = i == 0 ? first : *engine::Object::Copy(first, first.GetParent());
    card.GetRect()->SetAnchoredPosition(top - engine::Vec2{0, step * float(i)});
    // The same count before and now, since a refused card added nothing.
    const int owned = game.m_inventory->QuantityOfItem(reward.ItemName);
    card.Get<GachaRewardView>()->SetupReward(reward, {owned, owned}, game);
  }
  for (auto& reward : result.rewards) {
    const int owned = game.m_inventory->QuantityOfItem(reward.ItemName);
    // Counts on the inventory already holding the reward: with 30 owned and 10 earned, the card
    // goes from 20 to 30.
    popup->m_Earned->SetupReward(reward, {owned - reward.GetQuantity(), owned}, game);
    ShowPicture(popup->m_picture, game.m_items->Get(reward.ItemName)->GetProductImage());
  }
  return popup;
}

bool DuplicateRewardPopup::IsLevelledReward(const Reward& reward, LumoraGame& game) {
  const auto dauber = game.m_daubers->Get(reward.ItemName);
  return dauber && dauber->HasLevels();
}

void DuplicateRewardPopup::OnShowStart(Done onShowComplete) {
  LumoraGame::Get()->audioController->FireSoundEvent(LMSoundEvents::EventKey::OnGachaRewardDupe);
  PopupView::OnShowStart(std::move(onShowComplete));
}
