// What the top bar's menu holds. An entry is seen as long as a screen has said what it does.
#pragma once
#include <functional>
#include <string>

#include "ui/views/CasualViewBase.h"
#include "ui/widgets/LMButton.h"

// Keeps one callback for each button and one for closing. Screens fill the entries through the
// setters, and the handlers run them.
class HUDMenuContent : public engine::Component {
  COMPONENT(HUDMenuContent, engine::Component)
  HANDLERS(HUDMenuContent, OnBackButtonPressed, OnSettingsButtonPressed, OnProfileButtonPressed, OnHelpButtonPressed,
           OnExitButtonPressed, OnOverlayClick)
 public:
  using Callback = std::function<void()>;

  // Entries set before this call are kept, and their buttons shown. The closeAction is what a
  // click on the overlay runs.
  void Initialize(CasualViewBase& parentView, Callback closeAction);
  // Like the other setters, it replaces the callback and the text together; an empty callback
  // hides the button.
  void SetBackMenuCallback(Callback callback, const std::string& buttonText) {
    SetEntry(m_back, m_backButton, std::move(callback), buttonText);
  }
  void SetSettingsMenuCallback(Callback callback, const std::string& buttonText) {
    SetEntry(m_settings, m_settingsButton, std::move(callback), buttonText);
  }
  void SetProfileMenuCallback(Callback callback, const std::string& buttonText) {
    SetEntry(m_profile, m_profileButton, std::move(callback), buttonText);
  }
  void SetHelpMenuCallback(Callback callback, const std::string& buttonText) {
    SetEntry(m_help, m_helpButton, std::move(callback), buttonText);
  }
  void SetExitMenuCallback(Callback callback, const std::string& buttonText) {
    SetEntry(m_exit, m_exitButton, std::move(callback), buttonText);
  }

  // None of the button handlers runs m_closeAction, so a callback that should also close the menu
  // has to see to it itself.
  void OnBackButtonPressed() { Call(m_back); }
  void OnSettingsButtonPressed() { Call(m_settings); }
  void OnProfileButtonPressed() { Call(m_profile); }
  void OnHelpButtonPressed() { Call(m_help); }
  void OnExitButtonPressed() { Call(m_exit); }
  void OnOverlayClick() { Call(m_closeAction); }

 private:
  // Without the copy, a callback that sets its own entry anew would destroy itself while it runs.
  // An empty one is passed over.
  static void Call(Callback callback) {  // a copy, since the entry may change meanwhile
    if (callback) callback();
  }
  // Static, so the setter has to pass the callback and the button that belong together.
  static void SetEntry(Callback& entry, const engine::Handle<LMButton>& button, Callback callback,
                       const std::string& buttonText);

  // May be absent; Initialize then leaves out joining it to the parent view.
  engine::Handle<CasualViewItem> m_viewItem;  // moves the content in and out
  engine::Linked<LMButton> m_backButton, m_settingsButton, m_profileButton, m_helpButton, m_exitButton;
  Callback m_closeAction, m_back, m_settings, m_profile, m_help, m_exit;
};
