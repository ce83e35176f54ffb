// The store, over the screen from which it was opened and below its top bar, whose arrow closes it.
#pragma once
#include "screens/store/FullStoreView.h"
#include "ui/popups/PopupView.h"

class FullStorePopup : public PopupView {
  COMPONENT(FullStorePopup, PopupView)
 public:
  // What was paid for and never granted is granted before the player sees the store.
  static FullStorePopup* Create(LMCasualViewController& controller, engine::Object& parent, const StoreOrder& order);
  FullStoreView& GetStoreView() const { return *m_fullStoreView; }

 protected:
  void OnShowFinished(Done onShowComplete) override;
  void OnHideStart(Done onHideComplete) override;

 private:
  engine::Linked<FullStoreView> m_fullStoreView;
  std::function<void()> m_closeCallback;
  std::vector<FinalizedReward> m_cameLate;
};
