// A box drops in and deals its cards one by one, each for a tap. The motion of the template tells how far it has come.
#pragma once
#include <map>

#include "assets/VexoImageCacher.h"
#include "engine/motion/Animator.h"
#include "screens/boxes/GachaRewardView.h"
#include "store/boxes/GachaBoxes.h"
#include "ui/popups/PopupView.h"

class FancyGachaAnimationPopup : public PopupView {
  COMPONENT(FancyGachaAnimationPopup, PopupView)
  HANDLERS(FancyGachaAnimationPopup, OnPackageTap, SkipButtonTapped)
 public:
  // Shown at once. The call comes when it has gone, however that was.
  static FancyGachaAnimationPopup* Create(CasualViewController& controller, const GachaPull& pull,
                                          const std::string& packURL, VexoImageCacher& images, Done hideComplete);
  void OnPackageTap();
  void SkipButtonTapped() { Hide(); }

 protected:
  void OnShowFinished(Done onShowComplete) override;
  void OnHideFinished(Done onHideComplete) override;

 private:
  void Setup(const GachaPull& pull, const std::string& packURL, VexoImageCacher& images, Done hideComplete);
  void StopWaiting();  // for the picture of the pack
  void TryToStartAnimation();
  void PrepareCard();  // the next one, while it can't be seen
  void OnCardEnterStart();
  void ShowDeck();
  void WaitForTap();

  engine::Linked<engine::Animator> m_Animator;
  engine::Linked<engine::Image> m_PackVis;
  engine::Linked<engine::Object> m_deck;                        // all that lies where the cards come from
  std::vector<engine::Handle<engine::Object>> m_DeckRemaining;  // the lowest card first
  engine::Linked<engine::Object> m_ClickIndicator;
  engine::Linked<LMText> m_CardCount;
  engine::Linked<engine::Object> m_skip, m_continue;  // the latter once there is nothing left to skip
  engine::Linked<FancyGachaRewardView> m_FancyGachaRewardView;
  GachaBox::Rolls m_prizes;
  std::map<std::string, int> m_pieces;  // that the player had of each dauber before the next card
  std::size_t m_PrizeIndex = 0;         // how many cards have been dealt
  bool m_PackageDoneLoading = false, m_PopupShowing = false, m_waitingForTap = false;
  Done m_onHideComplete;
};
