// Celebrates a new level and shows what it pays.
#pragma once
#include <optional>

#include "engine/draw/Image.h"
#include "refdata/rewards/RewardGroup.h"
#include "ui/popups/PopupView.h"
#include "ui/texts/LMText.h"

class LMSoundController;

class LevelUpPopup : public PopupView {
  COMPONENT(LevelUpPopup, PopupView)
  HANDLERS(LevelUpPopup, OnContinueButtonClicked, ClosePopup)
 public:
  // The rewards are those that were paid. With `manualShow` whoever made it shows it, such as a PopupQueue.
  static LevelUpPopup* Create(CasualViewController* controller, engine::Object* parent, int level,
                              const std::optional<RewardGroup>& rewards, bool maxBetIncreased, LMSoundController* audio,
                              Done continueCallback, bool manualShow);
  void OnContinueButtonClicked() { Hide(m_continueCallback); }
  void ClosePopup() override { OnContinueButtonClicked(); }

 protected:
  void OnShowStart(Done onShowComplete) override;

 private:
  void Setup(int level, const std::optional<RewardGroup>& rewards, bool maxBetIncreased, LMSoundController* audio,
             Done continueCallback);
  void AddLevelUpReward(const std::string& itemName, int quantity);
  void ArrangeRows(std::size_t count);

  engine::Linked<LMText> m_levelText;
  engine::Linked<engine::Object> m_rewardsContainer, m_secondRow, m_rewardTemplate, m_board, m_star;
  engine::Linked<LMText> m_rewardTemplateText, m_rewardTemplateName;
  engine::Linked<engine::Image> m_rewardTemplateIcon;
  engine::Handle<engine::Object> m_maxBetIncrease;  // says that more can be bet now
  engine::Sprite coinIcon, premiumIcon;
  engine::Handle<LMSoundController> m_audio;
  Done m_continueCallback;
};
