// The coins of the day.
#pragma once
#include "bonuses/DailyBonus.h"
#include "ui/popups/PopupView.h"
#include "ui/texts/LMText.h"

class DailyBonusPopup : public PopupView {
  COMPONENT(DailyBonusPopup, PopupView)
  HANDLERS(DailyBonusPopup, OnDailyBonusCollectButtonClicked)
 public:
  // The callback comes once the popup has gone, whether or not the player has collected. With `manualShow` whoever made
  // it shows it.
  static DailyBonusPopup* Create(CasualViewController* controller, engine::Object* parent,
                                 std::shared_ptr<DailyBonus> dailyBonus, Done collectCallback, bool manualShow);
  void OnDailyBonusCollectButtonClicked();

 protected:
  void OnHideFinished(Done onHideComplete) override;

 private:
  void Setup(std::shared_ptr<DailyBonus> dailyBonus);

  engine::Linked<LMText> m_bonusAmountText;
  engine::Linked<engine::Object> m_bonusCelebrationEffect;
  std::shared_ptr<DailyBonus> m_dailyBonus;
  Done m_collectCallback;
  bool m_isCollected = false;
};
