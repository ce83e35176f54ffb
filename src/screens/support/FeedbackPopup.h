// The form for a letter to support. What is missing is said before anything is sent.
#pragma once
#include "engine/ui/Dropdown.h"
#include "engine/ui/TextInput.h"
#include "ui/popups/PopupView.h"
#include "ui/widgets/LMButton.h"

class FeedbackPopup : public PopupView {
  COMPONENT(FeedbackPopup, PopupView)
  HANDLERS(FeedbackPopup, OnSubmitClicked, OnCancelButtonPressed)
 public:
  static FeedbackPopup* Create(CasualViewController* controller, engine::Object* parent);  // not shown yet
  void OnSubmitClicked();
  void OnCancelButtonPressed() { Hide(); }

  // What is wrong with a letter, a line each; nothing when it may be sent.
  static std::string FindProblems(const std::string& name, const std::string& email, const std::string& feedback,
                                  const std::string& category);

 private:
  void Setup();
  void SendFeedback(const std::string& name, const std::string& email, const std::string& feedback,
                    const std::string& category);

  engine::Linked<engine::TextInput> nameInputField, emailInputField, feedbackInputField;
  engine::Linked<engine::Dropdown> categoryDropDown;
  engine::Linked<LMButton> sendButton;
  bool sendingFeedback = false;
};
