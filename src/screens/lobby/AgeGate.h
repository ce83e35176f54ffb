// Asks how old the player is, before he plays. Whoever is too young, or guesses, may try again some hours later.
//
//   m_ageGate->Setup(*m_Lumora, 18, Bind(this, [this] { ... }));   // once he is old enough and the prompt has gone
//   m_ageGate->Show();
#pragma once
#include "engine/ui/Dropdown.h"
#include "ui/views/CasualView.h"
#include "ui/widgets/LMButton.h"

class CasualGame;
namespace engine {
class DateTime;
}

class AgeGate : public CasualView {
  COMPONENT(AgeGate, CasualView)
  HANDLERS(AgeGate, OnDropdownUpdated, OnPressedReadyButton, OnPressedCloseButton)
 public:
  static constexpr const char* UserAgePrefKey = "user_age";  // the accepted age; -1 when there is none
  static constexpr const char* UserAgeRequiredSettingKey = "user_age_required";

  void Setup(CasualGame& game, int requiredAge, Done onHideComplete);
  void OnDropdownUpdated();
  void OnPressedReadyButton();
  void OnPressedCloseButton();  // the only other way out: quits the game
  bool CloseFrontMost(CasualViewBase* popup) override;

 protected:
  void OnHideFinished(Done onHideComplete) override;

 private:
  static constexpr const char* UserAgeNumAttemptPrefKey = "user_age_num_attempts";
  static constexpr const char* UserAgeLastAttemptPrefKey = "user_age_last_attempt";
  static constexpr const char* UserAgeMaxAttemptSettingKey = "user_age_max_attempt";
  static constexpr const char* UserAgeTimeoutSettingKey = "user_age_timeout_min";
  void RefreshView();
  static engine::DateTime GetLastAttemptTime();

  engine::Linked<engine::Object> m_inputPanel, m_blockedPanel;
  engine::Linked<engine::Dropdown> m_dropdown;
  engine::Linked<LMButton> m_readyButton;
  engine::Handle<engine::Object> m_warningText;
  engine::Handle<CasualGame> m_game;
  int m_requiredAge = 0, m_maxAttemptsAllowed = 0, m_numAttempts = 0;
  int m_selectedIndex = -1;  // which is also the age; -1 until the player has chosen, and after each wrong answer
  bool m_quitRequested = false;
  Done m_onHideComplete;
};
