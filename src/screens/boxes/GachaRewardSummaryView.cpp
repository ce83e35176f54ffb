/*
 * Lists what a box brought as cards in two rows, with a short pause before it can be collected.
 * Setup requests the pack's picture and fills the rows, and Create returns the popup unshown, or
 * null if it couldn't be made. Once the showing has finished, a timer enables the collect button;
 * closing passes m_closeCallback to Hide.
 */
#include "screens/boxes/GachaRewardSummaryView.h"

#include "core/LumoraGame.h"
#include "core/VexoTimer.h"
#include "ui/sound/LMSoundController.h"
#include "ui/views/CasualViewController.h"

COMPONENT_FIELDS(GachaRewardSummaryView, m_Rewardtemplate, TopRow, BottomRow, PackageVis, m_CollectButton)

static constexpr float kFirstLook = 0.4f;  // seconds in which a tap that was meant for the last card collects nothing

GachaRewardSummaryView* GachaRewardSummaryView::Create(CasualViewController& controller,
                                                       const GachaBoxes::Deltas& prizes, const std::string& packURL,
                                                       VexoImageCacher& images, Done closeCallback) {
  auto* popup = PopupView::Create<GachaRewardSummaryView>("GachaSummaryScreen", &controller, &controller.GetObject());
  if (popup) popup->Setup(prizes, packURL, images, std::move(closeCallback));
  return popup;
}

void GachaRewardSummaryView::Setup(const GachaBoxes::Deltas& prizes, const std::string& packURL,
                                   VexoImageCacher& images, Done closeCallback) {
  m_closeCallback = std::move(closeCallback);
  images.DownloadImage(packURL, engine::Bind(this, [this](bool success, engine::Sprite sprite) {
                         // After a failed download PackageVis keeps the picture it has.
                         if (success) PackageVis->SetSprite(std::move(sprite));
                       }));
  bool isOnTop = true;
  for (auto& [item, quantity] : prizes) {
    // The exchange yields the old value and flips the flag, so the cards alternate: first and
    // third on top, second and fourth below.
    auto& row = std::exchange(isOnTop, !isOnTop) ? TopRow : BottomRow;
    // Counts on the inventory already holding the prizes: with 15 owned and 5 brought, the card
    // goes from 10 to 15.
    const int owned = LumoraGame::Get()->m_inventory->QuantityOfItem(item);
    engine::Object::Copy(*m_Rewardtemplate, row.Get())
        ->Get<GachaRewardView>()
        ->SetupReward({.ItemName = item, .QuantityMin = quantity, .QuantityMax = quantity}, {owned - quantity, owned},
                      *LumoraGame::Get());
  }
}

void GachaRewardSummaryView::OnShowStart(Done onShowComplete) {
  LumoraGame::Get()->audioController->FireSoundEvent(LMSoundEvents::EventKey::OnGachaSummary);
  PopupView::OnShowStart(std::move(onShowComplete));
}

void GachaRewardSummaryView::OnShowFinished(Done onShowComplete) {
  // Counted from the end of the showing, so a long entry doesn't use up the pause.
  VexoTimer::SetTimeout(this, kFirstLook, [this] { m_CollectButton->SetInteractable(true); });
  PopupView::OnShowFinished(std::move(onShowComplete));
}
