// The bar at the top of every main screen: wallet, level, portrait, menu, and a way back out of panels.
//
//   m_HUDMenuView->Configure();
//   m_HUDMenuView->SetBackMenuCallback(Bind(this, [this] { OnMenuBackToLobby(); }), "Back to Lobby");
//   m_HUDMenuView->Initialize(this, nullptr, false);
//   m_HUDMenuView->Show();
//
// RefreshInventoryData reads the wallet anew; the bar then rolls to the new values by itself.
#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "refdata/rewards/RewardGroup.h"
#include "screens/topbar/HUDMenuContent.h"
#include "screens/topbar/LevelBar.h"
#include "screens/topbar/Wallet.h"
#include "ui/popups/PopupView.h"
#include "ui/views/CasualView.h"
#include "ui/widgets/Face.h"
#include "ui/widgets/LMBadge.h"

class FullStorePopup;
class LMCasualViewController;
class LumoraGame;
class SettingsView;
struct StoreOrder;

class HUDMenuView : public CasualView {
  COMPONENT(HUDMenuView, CasualView)
  HANDLERS(HUDMenuView, ToggleMenuView, OnBackButtonClicked, OnMoreCoinsClicked, OnMoreGemsClicked)
 public:
  using Callback = std::function<void()>;

  // Once for each screen, before the bar is shown. Without a content of its own it gets the usual one.
  void Configure(const engine::Template& menuContent = {}, IHudMenuViewAudio* audio = nullptr);
  void SetAudio(IHudMenuViewAudio* audio) { m_wallet->SetAudio(audio); }

  // ---------- the menu
  void SetMenuContent(const engine::Template& menuContentTemplate);
  void ResetMenuContent() { SetMenuContent(m_defaultMenuContainer); }
  void SetBackMenuCallback(Callback callback, const std::string& buttonText);
  void SetProfileMenuCallback(Callback callback, const std::string& buttonText);
  void SetSettingsMenuCallback(Callback callback, const std::string& buttonText);
  void SetHelpMenuCallback(Callback callback, const std::string& buttonText);
  void ShowHelpEntry();  // for screens on which nothing runs on meanwhile
  void SetExitMenuCallback(Callback callback, const std::string& buttonText);
  void ToggleMenuView();
  void CloseMenuView();
  void EnableMenuButton();
  void DisableMenuButton();

  // ---------- the way back; the newest callback is taken first
  void ShowBackButton(Callback callback);
  void ShowWithBackButton(CasualViewController& controller,
                          Callback callback);  // all at once, for a screen without a menu
  void HideBackButton();
  void OnBackButtonClicked();
  bool CloseFrontMost(CasualViewBase* popup) override;
  void HideNormalElements();
  bool HasOpened() const { return m_isMenuOpen || !m_backButtonCallbacks.empty(); }  // something over the screen

  // ---------- wallet and level
  void RefreshInventoryData();
  void SetUserWallet(int coins, int gems, bool animate);
  void SetUserLevel(int exp, bool animate);
  void RefreshUserWallet(bool animate) { m_wallet->Refresh(animate); }
  void RefreshUserLevel(bool animate) { m_levelBar->Refresh(animate); }
  void RefreshUI();

  // ---------- what opens over the screen
  // False, with a message, when there is no network. The callback follows the message's button.
  bool CheckNetworkConnection(CasualViewController* controller, engine::Object* parent, Callback callback,
                              const std::string& message, const std::string& buttonText);
  // Over the screen's main view; the top bar's back button closes them, and then calls back.
  SettingsView* ShowSettings(CasualView& parentView, bool showFBConnect, bool extended, Callback onBackButton = {});
  // Puts a plus beside coins and gems. It is told which page of the store to open.
  void ShowStoreButtons(std::function<void(const std::string& entryTab)> onClick);
  void OnMoreCoinsClicked() { m_onStoreClick("coin_store_ref"); }
  void OnMoreGemsClicked() { m_onStoreClick("gem_store"); }
  // The store, closed by the bar's back button. None, with a message, when there is no network.
  FullStorePopup* ShowStorePopup(LMCasualViewController& controller, engine::Object& parent, StoreOrder order);
  // The same for who has too few coins to play. With an `adjustCallback` he may lower his bet instead.
  void ShowCoinStorePopup(LMCasualViewController& controller, engine::Object& parent, Callback closeCallback = {},
                          Callback adjustCallback = {});
  // All that new levels bring, one popup after the other. The callback comes after each; false: that was the last.
  void ShowLevelUpPopup(int previousLevel, int newLevel, const std::optional<RewardGroup>& rewards,
                        bool showAutoDaubUnlockPopup, CasualViewController* controller, CasualView* mainView,
                        engine::Object* parent, std::function<void(bool hasNextPopup)> hideCallback);
  // The same for all levels that the player hasn't been told of yet. The call comes when he knows; at once if he does.
  void TellNewLevels(CasualViewController& controller, CasualView& mainView, Callback onTold);
  // The stage that the last level-up has opened; told once.
  static std::string CheckNewStageRef() { return std::exchange(m_newStageRef, {}); }

  static inline bool HasNewProfileStuff = false;  // daubers, until the player has looked

 protected:
  void OnFrame(float seconds) override;

 private:
  void RefreshStoreButtons(bool visible);
  void LoadPortrait();

  static inline std::string m_newStageRef;

  std::vector<engine::Handle<engine::Object>> m_normalElements, m_backElements;
  engine::Handle<LMButton> m_backButton, m_menuButton;
  engine::Handle<Face> m_portraitImage;
  std::string m_portraitOf;  // by his id in the social network
  engine::Handle<LMBadge> m_portraitBadge;
  engine::Linked<CasualViewItem> m_menuView;  // what drops down
  engine::Template m_defaultMenuContainer, m_settingsView;
  engine::Linked<Wallet> m_wallet;
  engine::Linked<LevelBar> m_levelBar;
  engine::Handle<engine::Object> m_moreCoins, m_moreGems;

  engine::Handle<HUDMenuContent> m_menuContent;
  bool m_isMenuOpen = false;
  struct WayBack {
    Callback callback;
    engine::Handle<PopupView> popup;  // over which it was opened, such as the store
  };
  std::vector<WayBack> m_backButtonCallbacks;
  engine::Handle<PopupView> m_networkConnectionPopup;
  std::function<void(const std::string&)> m_onStoreClick;
  engine::Handle<LumoraGame> m_game;
  float m_fTimeSinceRefresh = 0;
};
