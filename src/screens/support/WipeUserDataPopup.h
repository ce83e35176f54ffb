// Deletes the account, once the player has typed that this is meant.
#pragma once
#include "engine/ui/TextInput.h"
#include "ui/popups/PopupView.h"
#include "ui/widgets/LMButton.h"

class WipeUserDataPopup : public PopupView {
  COMPONENT(WipeUserDataPopup, PopupView)
  HANDLERS(WipeUserDataPopup, OnPressConfirm)
 public:
  static WipeUserDataPopup* Create(CasualViewController* controller, engine::Object* parent);
  void OnPressConfirm();
  void ClosePopup() override {
    if (!m_isDeleting) PopupView::ClosePopup();
  }
  bool ConfirmUserInput() const;

 protected:
  void OnShow(Done onShowComplete) override;

 private:
  static constexpr const char* EXPECT_CONFIRM = "CONFIRM";  // in letters of any size
  void OnInputChanged();
  void OnFailed();
  void SetDeleting(bool isDeleting);  // there is no way out while it runs

  engine::Linked<engine::TextInput> inputField;
  engine::Linked<LMButton> confirmButton;
  engine::Linked<LMText> errorText;
  engine::Linked<engine::Object> closeButton;
  bool m_isDeleting = false;
};
