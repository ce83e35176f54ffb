/*
 * Turns a picked age into a stored one or a counted wrong answer. Setup must come first, as it
 * supplies the game, the required age and the limit of attempts. The count lives in the device
 * settings, so it outlasts a restart, and RefreshView reads it to choose between the input panel
 * and the blocked one. An accepted age hides the view, and the end of hiding runs the callback
 * given to Setup.
 */
#include "screens/lobby/AgeGate.h"

#include "core/CasualGame.h"
#include "core/web/VexoTimeController.h"
#include "engine/base/Text.h"
#include "engine/platform/Application.h"
#include "engine/platform/Settings.h"
#include "refdata/GameSettings.h"
#include "ui/views/CasualViewController.h"

COMPONENT_FIELDS(AgeGate, m_inputPanel, m_dropdown, m_readyButton, m_warningText, m_blockedPanel)

void AgeGate::Setup(CasualGame& game, int requiredAge, Done onHideComplete) {
  Initialize(GetObject().GetInParents<CasualViewController>(), nullptr, false);
  m_requiredAge = requiredAge;
  m_game = &game;
  m_onHideComplete = std::move(onHideComplete);
  // The setting is in minutes: the default of 240 makes 14400 seconds, four hours.
  const auto timeout = engine::TimeSpan::Seconds(game.m_gameSettings->GetInt(UserAgeTimeoutSettingKey, 240) * 60.);
  const auto lastAttempt = GetLastAttemptTime();
  // The count starts over once the wait has passed. A stored time ahead of the clock also clears
  // it, or a clock once set wrong could block the player for far longer.
  if (game.m_time->UtcNow() > lastAttempt + timeout || game.m_time->LiesAhead(lastAttempt.ToUnix()))
    engine::DeviceSettings().SetInt(UserAgeNumAttemptPrefKey, 0);
  m_maxAttemptsAllowed = game.m_gameSettings->GetInt(UserAgeMaxAttemptSettingKey, 2);
  std::vector<std::string> ages;
  // Option n must stay age n, because the index is compared and stored as the age. "100+" has
  // index 100.
  for (int age = 0; age < 100; ++age) ages.push_back(std::to_string(age));
  ages.emplace_back("100+");
  m_dropdown->SetOptions(std::move(ages));
  m_dropdown->Clear();
  if (m_warningText) m_warningText->SetActive(false);
  RefreshView();
}

void AgeGate::RefreshView() {
  m_numAttempts = engine::DeviceSettings().GetInt(UserAgeNumAttemptPrefKey);
  // With the default limit of 2, counts 0 and 1 leave the input open and 2 blocks it.
  const bool mayTry = m_numAttempts < m_maxAttemptsAllowed;
  m_inputPanel->SetActive(mayTry);
  m_blockedPanel->SetActive(!mayTry);
}

void AgeGate::OnDropdownUpdated() {
  m_selectedIndex = m_dropdown->GetIndex();
  const bool hasChosen = m_selectedIndex >= 0;
  m_readyButton->SetState(hasChosen, hasChosen ? LMColorPallettes::LMButton_Green : LMColorPallettes::LMButton_Gray);
  if (m_warningText) m_warningText->SetActive(false);
}

void AgeGate::OnPressedReadyButton() {
  auto& settings = engine::DeviceSettings();
  if (m_selectedIndex >= m_requiredAge) {
    settings.SetInt(UserAgePrefKey, m_selectedIndex);
    return Hide();
  }
  m_dropdown->Clear();  // so that a second tap isn't a second answer
  settings.SetInt(UserAgeNumAttemptPrefKey, m_numAttempts + 1);
  settings.SetText(UserAgeLastAttemptPrefKey, std::to_string(m_game->m_time->UtcNow().Ticks()));
  // Switched on only after the dropdown was cleared, since OnDropdownUpdated switches it off.
  if (m_warningText) m_warningText->SetActive(true);
  RefreshView();
}

void AgeGate::OnPressedCloseButton() {
  // Only the first press asks to quit; the flag is never reset here.
  if (!std::exchange(m_quitRequested, true)) engine::RequestQuit();
}

bool AgeGate::CloseFrontMost(CasualViewBase* popup) {
  if (popup) return false;
  OnPressedCloseButton();
  return true;
}

engine::DateTime AgeGate::GetLastAttemptTime() {
  const auto ticks =
      engine::ReadNumber<std::int64_t>(engine::DeviceSettings().GetText(UserAgeLastAttemptPrefKey)).value_or(-1);
  // Missing or unreadable text has become -1 and yields the earliest date, which Setup takes as
  // long past.
  const bool isTime = ticks >= 0 && ticks <= engine::DateTime::Max().Ticks();
  return isTime ? engine::DateTime(ticks, engine::DateTime::Kind::Utc) : engine::DateTime::Min();
}

void AgeGate::OnHideFinished(Done onHideComplete) {
  CasualView::OnHideFinished(std::move(onHideComplete));
  // Emptied before the call, so the callback runs once at most and may itself set a new one.
  if (auto done = std::exchange(m_onHideComplete, {})) done();
}
