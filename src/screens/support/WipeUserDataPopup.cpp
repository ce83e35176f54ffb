#include "screens/support/WipeUserDataPopup.h"

#include "accounts/support/AccountDeletion.h"
#include "analytics/CasualTallix.h"
#include "core/LumoraGame.h"
#include "engine/base/Letters.h"
#include "ui/texts/Localizations.h"

COMPONENT_FIELDS(WipeUserDataPopup, inputField, confirmButton, errorText, closeButton)

WipeUserDataPopup* WipeUserDataPopup::Create(CasualViewController* controller, engine::Object* parent) {
  auto* popup = PopupView::Create<WipeUserDataPopup>("WipeUserDataPopup", controller, parent);
  if (popup) popup->Show();
  return popup;
}

void WipeUserDataPopup::OnShow(Done onShowComplete) {
  PopupView::OnShow(std::move(onShowComplete));
  inputField->GetChanged().AddListener(engine::Bind(this, [this](const std::string&) { OnInputChanged(); }));
  OnInputChanged();
}

void WipeUserDataPopup::OnInputChanged() {
  const bool isConfirmed = ConfirmUserInput();
  confirmButton->SetState(isConfirmed, isConfirmed ? LMColorPallettes::LMButton_Red : LMColorPallettes::LMButton_Gray);
}

bool WipeUserDataPopup::ConfirmUserInput() const { return engine::IsSameName(inputField->GetText(), EXPECT_CONFIRM); }

void WipeUserDataPopup::OnPressConfirm() {
  if (!ConfirmUserInput()) return;
  const auto game = LumoraGame::Get();
  SetDeleting(true);
  game->m_tallixController->LogGenericEvent("gdpr", "user_confirmed_delete");
  game->m_tallixController->ForceDispatch();  // what still waits is deleted with all else
  errorText->ShowWords(game->m_localization->TranslateString("UserDataDeleteProgress", "Deleting User ..."));
  game->m_accountDeletion->Start(engine::Bind(this, [this] { OnFailed(); }));
}

void WipeUserDataPopup::OnFailed() {
  errorText->ShowWords(LumoraGame::Get()->m_localization->TranslateString("something_went_wrong",
                                                                          "Something went wrong, please try again"));
  SetDeleting(false);
}

void WipeUserDataPopup::SetDeleting(bool isDeleting) {
  m_isDeleting = isDeleting;
  closeButton->SetActive(!isDeleting);
  inputField->SetInteractable(!isDeleting);
  confirmButton->SetState(!isDeleting, isDeleting ? LMColorPallettes::LMButton_Gray : LMColorPallettes::LMButton_Red);
}
