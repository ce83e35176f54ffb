// A panel over the lobby: collects the hourly bonus, leads to a daily one that waits, and tells what makes both grow.
//
//   m_TimedBonusExplanationPopupView->Setup(Bind(this, [this](int claimed) { ... }), ...);   // once
//   m_TimedBonusExplanationPopupView->Show();
#pragma once
#include "bonuses/DailyBonus.h"
#include "screens/bonuses/TimedBonusView.h"
#include "ui/views/CasualView.h"

class TimedBonusExplanationPopupView : public CasualView {
  COMPONENT(TimedBonusExplanationPopupView, CasualView)
  HANDLERS(TimedBonusExplanationPopupView, OnCloseButtonPressed, OnDailyBonusButtonClicked)
 public:
  // The first is called with the coins of each claim, and with 0 when the panel closes.
  void Setup(std::function<void(int claimed)> onInventoryChanged, std::function<void()> openDailyBonus);
  void OnCloseButtonPressed();
  void OnDailyBonusButtonClicked();
  bool CloseFrontMost(CasualViewBase* popup) override;

 protected:
  void OnShowStart(Done onShowComplete) override;
  void OnHide(Done onHideComplete) override;
  void OnFrame(float seconds) override;

 private:
  engine::Linked<TimedBonusView> m_TimedBonusView;
  engine::Linked<LMText> m_DailyBonusBreakdownText, m_DailyBonusAmountText, m_DailyBonusTimeText;
  engine::Linked<LMText> m_HourlyBonusLevelBreakdownText, m_HourlyBonusStreakBreakdownText;
  engine::Linked<engine::Object> m_DailyBonusTime, m_DailyBonusButton;  // while it isn't due, and when it is
  std::shared_ptr<DailyBonus> m_dailyBonus;
  std::function<void(int claimed)> m_onInventoryChanged;
  std::function<void()> m_openDailyBonus;
};
