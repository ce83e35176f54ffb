/*
 * Feeds the wallet and level bar from the game's user, puts a copied content into the drop-down
 * menu, and keeps a stack of callbacks that lead back out of whatever lies over the screen.
 * Configure comes first: it fetches the game and makes the menu content, without which the menu
 * setters do nothing. ShowBackButton pushes onto the stack, and OnBackButtonClicked and
 * CloseFrontMost take from its end. OnFrame looks about once a second for a new portrait or badge.
 */
#include "screens/topbar/HUDMenuView.h"

#include "accounts/login/VexoAuth.h"
#include "accounts/social/FacebookGraph.h"
#include "core/LumoraGame.h"
#include "core/web/NetworkStatusCentre.h"
#include "economy/daubers/DauberSets.h"
#include "economy/wallet/UserController.h"
#include "engine/base/Log.h"
#include "events/clubs/ClubNews.h"
#include "refdata/Features.h"
#include "screens/topbar/SettingsView.h"
#include "ui/popups/OkPopup.h"
#include "ui/views/CasualViewController.h"

COMPONENT_FIELDS(HUDMenuView, m_normalElements, m_backElements, m_backButton, m_menuButton, m_portraitImage,
                 m_portraitBadge, m_menuView, m_defaultMenuContainer, m_settingsView, m_wallet, m_levelBar, m_moreCoins,
                 m_moreGems)

static void SetActive(const std::vector<engine::Handle<engine::Object>>& objects, bool active) {
  for (auto& object : objects)
    if (object) object->SetActive(active);
}

void HUDMenuView::Configure(const engine::Template& menuContent, IHudMenuViewAudio* audio) {
  // The values go in before the two refreshes, which then show them at once. The other way round,
  // the level bar would find a difference on its next frame and visibly fill up from the old
  // value.
  RefreshInventoryData();
  RefreshUserLevel(false);
  RefreshUserWallet(false);

  m_menuView->Initialize(*this);
  m_menuView->Hide();
  m_isMenuOpen = false;

  m_game = LumoraGame::Get();
  m_wallet->Configure(audio, m_game && m_game->m_features->GetValue("gemCurrency"));
  SetMenuContent(menuContent ? menuContent : m_defaultMenuContainer);
  // The flag is static and so shared by all bars. The dauber sets are asked only while it is
  // false; this line never clears it.
  if (!HasNewProfileStuff && m_game) HasNewProfileStuff = m_game->m_dauberSets->IsSetPrizeAvailable();
  RefreshUI();
}

// ---------- the menu

void HUDMenuView::SetMenuContent(const engine::Template& menuContentTemplate) {
  if (!menuContentTemplate) return engine::LogWarning("Prevented setting null Menu Content");
  // Callbacks were handed to the old content and go with it. Whoever changes the content has to
  // set them again on the new one.
  if (m_menuContent) m_menuContent->GetObject().Destroy();
  m_menuContent = engine::Object::Copy(*menuContentTemplate, &m_menuView->GetObject())->Get<HUDMenuContent>();
  m_menuContent->Initialize(*m_menuView, engine::Bind(this, [this] { CloseMenuView(); }));
}

void HUDMenuView::SetBackMenuCallback(Callback callback, const std::string& buttonText) {
  // Without a content the callback is dropped and not kept for later. The same goes for the other
  // setters of this kind.
  if (m_menuContent) m_menuContent->SetBackMenuCallback(std::move(callback), buttonText);
}
void HUDMenuView::SetProfileMenuCallback(Callback callback, const std::string& buttonText) {
  if (m_menuContent) m_menuContent->SetProfileMenuCallback(std::move(callback), buttonText);
}
void HUDMenuView::SetSettingsMenuCallback(Callback callback, const std::string& buttonText) {
  if (m_menuContent) m_menuContent->SetSettingsMenuCallback(std::move(callback), buttonText);
}
void HUDMenuView::SetHelpMenuCallback(Callback callback, const std::string& buttonText) {
  if (m_menuContent) m_menuContent->SetHelpMenuCallback(std::move(callback), buttonText);
}
void HUDMenuView::ShowHelpEntry() {
  SetHelpMenuCallback(engine::Bind(this,
                                   [this] {
                                     CloseMenuView();
                                     if (m_game) m_game->ShowContactUs(*GetParentController());
                                     engine::LogError("Error helpshift was removed.");
                                   }),
                      "Help");
}
void HUDMenuView::SetExitMenuCallback(Callback callback, const std::string& buttonText) {
  if (m_menuContent) m_menuContent->SetExitMenuCallback(std::move(callback), buttonText);
}

void HUDMenuView::ToggleMenuView() {
  if (m_isMenuOpen) return CloseMenuView();
  m_isMenuOpen = true;
  m_menuView->Show();
}

void HUDMenuView::CloseMenuView() {
  // The exchange clears the flag and tells whether the menu was open, so this can be called at any
  // time, as ShowBackButton does, and hides only an open menu.
  if (std::exchange(m_isMenuOpen, false)) m_menuView->Hide();
}

void HUDMenuView::EnableMenuButton() {
  if (m_menuButton) m_menuButton->SetState(true, LMColorPallettes::LMButton_Blue);
}
void HUDMenuView::DisableMenuButton() {
  if (m_menuButton) m_menuButton->SetState(false, LMColorPallettes::LMButton_Gray);
}

// ---------- the way back

void HUDMenuView::ShowBackButton(Callback callback) {
  // The popup in front at this moment is kept with the callback. CloseFrontMost later compares it
  // to tell whether this way back belongs to the popup it is asked about or to something beneath.
  m_backButtonCallbacks.push_back({std::move(callback), PopupView::GetFrontMostPopup()});
  SetActive(m_backElements, true);
  if (m_backButton) m_backButton->GetObject().SetActive(true);
  if (m_menuButton) m_menuButton->GetObject().SetActive(false);
  CloseMenuView();
}

void HUDMenuView::ShowWithBackButton(CasualViewController& controller, Callback callback) {
  Configure();
  ShowBackButton(std::move(callback));
  Initialize(&controller, nullptr, false);
  Show();
}

// Changes only what is seen. Callbacks that are still on the stack stay there, and HasOpened goes
// on counting them.
void HUDMenuView::HideBackButton() {
  SetActive(m_normalElements, true);
  SetActive(m_backElements, false);
  if (m_backButton) m_backButton->GetObject().SetActive(false);
}

void HUDMenuView::OnBackButtonClicked() {
  if (!m_backButtonCallbacks.empty()) {
    // Taken off the stack before it is called, because the callback may itself show another back
    // button or go back once more. Called in place, it could be moved or removed while it runs.
    auto callback = std::move(m_backButtonCallbacks.back().callback);
    m_backButtonCallbacks.pop_back();
    if (callback) callback();
  }
  // Asked after the callback, which may have pushed a new way back. With settings and credits open
  // there are two entries: the first click leaves one and the button stays, the second leaves none
  // and the normal elements return.
  if (m_backButtonCallbacks.empty()) HideBackButton();
}

bool HUDMenuView::CloseFrontMost(CasualViewBase* popup) {
  // Only the newest way back counts, and only if it was opened over this very popup. Otherwise a
  // popup is left to the caller with false, and without a popup an open menu is closed instead.
  // True means that something was closed here.
  if (!m_backButtonCallbacks.empty() && m_backButtonCallbacks.back().popup.Get() == popup)
    return OnBackButtonClicked(), true;
  if (popup || !m_isMenuOpen) return false;
  CloseMenuView();
  return true;
}

void HUDMenuView::HideNormalElements() { SetActive(m_normalElements, false); }

// ---------- what the player has

void HUDMenuView::RefreshInventoryData() {
  // Fetches the game itself, since Configure calls this before m_game is set. Without a game all
  // values are 0.
  const auto game = LumoraGame::Get();
  m_levelBar->Set(game ? game->m_user->Xp() : 0);
  m_wallet->Set(game ? game->m_user->Coins() : 0, game ? game->m_user->Gems() : 0);
}

void HUDMenuView::SetUserWallet(int coins, int gems, bool animate) {
  m_wallet->Set(coins, gems);
  m_wallet->Refresh(animate);
}

void HUDMenuView::SetUserLevel(int exp, bool animate) {
  m_levelBar->Set(exp);
  // Refreshing right away makes `animate` count. Left to the level bar's next frame, the change
  // would be animated in any case.
  m_levelBar->Refresh(animate);
}

void HUDMenuView::RefreshUI() {
  // Every call starts the second anew, so a refresh by hand also puts off the next one from
  // OnFrame.
  m_fTimeSinceRefresh = 0;
  LoadPortrait();
  if (m_portraitBadge) m_portraitBadge->SetBadge(HasNewProfileStuff || (m_game && m_game->m_clubNews->HasNews()), "!");
}

// Players connect in many places.
void HUDMenuView::LoadPortrait() {
  if (!m_portraitImage || !m_game || !m_game->m_authenticator->IsConnectedToFacebook()) return;
  const std::string id = m_game->m_authenticator->FacebookID();
  // The id is noted before the answer arrives. Otherwise the refresh each second would ask for the
  // same user again while the first request is still under way.
  if (std::exchange(m_portraitOf, id) == id) return;
  m_game->m_facebookGraph->GetUserData(id, engine::Bind(this, [this](const FacebookUserData* user) {
                                         if (user && user->m_id) m_portraitImage->Show(*user->m_id);
                                       }));
}

void HUDMenuView::OnFrame(float seconds) {
  m_fTimeSinceRefresh += seconds;
  if (m_fTimeSinceRefresh >= 1) RefreshUI();
}

// ---------- what opens over the screen

bool HUDMenuView::CheckNetworkConnection(CasualViewController* controller, engine::Object* parent, Callback callback,
                                         const std::string& message, const std::string& buttonText) {
  if (m_game && m_game->m_networkStatus->IsNetworkAvailable()) return true;
  // One message at a time: while it stands, further calls return false and their callbacks are not
  // kept.
  if (m_networkConnectionPopup) return false;
  m_networkConnectionPopup = NetworkErrorPopup::Create(controller, parent,
                                                       engine::Bind(this,
                                                                    [this, callback = std::move(callback)] {
                                                                      // Cleared before the callback, which may check the
                                                                      // connection again and must then be able to bring up
                                                                      // a new message.
                                                                      m_networkConnectionPopup = nullptr;
                                                                      if (callback) callback();
                                                                    }),
                                                       "", message, buttonText);
  return false;
}

SettingsView* HUDMenuView::ShowSettings(CasualView& parentView, bool showFBConnect, bool extended,
                                        Callback onBackButton) {
  // Without a template nothing opens: no way back is pushed and `onBackButton` is never called.
  if (!m_settingsView) return nullptr;
  auto* settings = engine::Object::Copy(*m_settingsView, &parentView.GetObject())->Get<SettingsView>();
  settings->Initialize(parentView, *this, showFBConnect, extended);
  settings->Show();
  // The view may be gone before the player goes back, for instance with its parent, so it is held
  // by a handle and checked. `onBackButton` is called in either case.
  ShowBackButton([view = engine::Handle(settings), onBackButton = std::move(onBackButton)] {
    if (view) view->Hide();
    if (onBackButton) onBackButton();
  });
  return settings;
}
