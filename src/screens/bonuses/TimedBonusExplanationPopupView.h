// A panel over the lobby: collects the hourly bonus, and tells what makes both bonuses grow.
//
//   m_TimedBonusExplanationPopupView->Setup(Bind(this, [this] { OnInventoryChanged(); }));   // once
//   m_TimedBonusExplanationPopupView->Show();
#pragma once
#include "bonuses/DailyBonus.h"
#include "screens/bonuses/TimedBonusView.h"
#include "ui/views/CasualView.h"

class TimedBonusExplanationPopupView : public CasualView {
  COMPONENT(TimedBonusExplanationPopupView, CasualView, m_TimedBonusView, m_DailyBonusBreakdownText,
            m_DailyBonusAmountText, m_DailyBonusTimeText, m_HourlyBonusLevelBreakdownText,
            m_HourlyBonusStreakBreakdownText)
  HANDLERS(TimedBonusExplanationPopupView, OnCloseButtonPressed)
 public:
  void Setup(std::function<void()> onInventoryChanged);  // after each claim, and when it closes
  void OnCloseButtonPressed();
  bool CloseFrontMost(CasualViewBase* popup) override;

 protected:
  void OnShowStart(Done onShowComplete) override;
  void OnFrame(float seconds) override;

 private:
  engine::Linked<TimedBonusView> m_TimedBonusView;
  engine::Linked<LMText> m_DailyBonusBreakdownText, m_DailyBonusAmountText, m_DailyBonusTimeText;
  engine::Linked<LMText> m_HourlyBonusLevelBreakdownText, m_HourlyBonusStreakBreakdownText;
  std::shared_ptr<DailyBonus> m_dailyBonus;
  std::function<void()> m_onInventoryChanged;
};
