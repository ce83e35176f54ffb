/*
 * Ties each menu button to a callback and shows it only while that callback is set. SetEntry does
 * so for one entry at any time, and Initialize brings all five in line with what has been set
 * until then.
 */
#include "screens/topbar/HUDMenuContent.h"

COMPONENT_FIELDS(HUDMenuContent, m_viewItem, m_backButton, m_settingsButton, m_profileButton, m_helpButton,
                 m_exitButton)

void HUDMenuContent::Initialize(CasualViewBase& parentView, Callback closeAction) {
  if (m_viewItem) {
    parentView.AddChildItem(*m_viewItem);
    m_viewItem->Initialize(parentView);
  }
  m_closeAction = std::move(closeAction);
  m_backButton->GetObject().SetActive(bool(m_back));
  m_settingsButton->GetObject().SetActive(bool(m_settings));
  m_profileButton->GetObject().SetActive(bool(m_profile));
  m_helpButton->GetObject().SetActive(bool(m_help));
  m_exitButton->GetObject().SetActive(bool(m_exit));
}

void HUDMenuContent::SetEntry(Callback& entry, const engine::Handle<LMButton>& button, Callback callback,
                              const std::string& buttonText) {
  entry = std::move(callback);
  button->SetText(buttonText, true);
  // The entry is asked, not the parameter, which has been moved from.
  button->GetObject().SetActive(bool(entry));
}
