// Everything that a box brought, as the wallet got it.
#pragma once
#include "assets/VexoImageCacher.h"
#include "screens/boxes/GachaRewardView.h"
#include "store/boxes/GachaBoxes.h"
#include "ui/popups/PopupView.h"
#include "ui/widgets/LMButton.h"

class GachaRewardSummaryView : public PopupView {
  COMPONENT(GachaRewardSummaryView, PopupView)
  HANDLERS(GachaRewardSummaryView, ClosePopup)
 public:
  // Not shown yet: that does the queue, which the call tells of its end.
  static GachaRewardSummaryView* Create(CasualViewController& controller, const GachaBoxes::Deltas& prizes,
                                        const std::string& packURL, VexoImageCacher& images, Done closeCallback);
  void ClosePopup() override { Hide(m_closeCallback); }

 protected:
  void OnShowStart(Done onShowComplete) override;
  void OnShowFinished(Done onShowComplete) override;

 private:
  void Setup(const GachaBoxes::Deltas& prizes, const std::string& packURL, VexoImageCacher& images, Done closeCallback);

  engine::Template m_Rewardtemplate;
  engine::Linked<engine::Object> TopRow, BottomRow;
  engine::Linked<engine::Image> PackageVis;
  engine::Linked<LMButton> m_CollectButton;
  Done m_closeCallback;
};
