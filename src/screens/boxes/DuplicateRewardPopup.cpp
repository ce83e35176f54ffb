#include "screens/boxes/DuplicateRewardPopup.h"

#include "core/LumoraGame.h"
#include "economy/daubers/Daubers.h"
#include "economy/inventory/InventoryController.h"
#include "ui/sound/LMSoundController.h"
#include "ui/views/CasualViewController.h"

COMPONENT_FIELDS(DuplicateRewardPopup, m_Duplicate, m_Earned)

DuplicateRewardPopup* DuplicateRewardPopup::Create(CasualViewController& controller, const GachaRollResult& result,
                                                   Done okCallback) {
  auto* popup =
      PopupView::Create<DuplicateRewardPopup>("DuplicateRewardPopupTemplate", &controller, &controller.GetObject());
  if (!popup) return nullptr;
  auto& game = *LumoraGame::Get();
  popup->m_okCallback = std::move(okCallback);
  for (auto& reward : result.original) {
    const int owned = game.m_inventory->QuantityOfItem(reward.ItemName);
    popup->m_Duplicate->SetupReward(reward, {owned, owned}, game);
  }
  for (auto& reward : result.rewards) {
    const int owned = game.m_inventory->QuantityOfItem(reward.ItemName);
    popup->m_Earned->SetupReward(reward, {owned - reward.GetQuantity(), owned}, game);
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
