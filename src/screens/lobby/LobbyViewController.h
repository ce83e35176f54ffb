// The way into the lobby, and all ways out of it. What wants the player's attention there comes once he has seen the
// place, one after the other: levels that he hasn't heard of yet, the question for his age, the daily bonus, a new
// event in teams, the alerts, and offers.
#pragma once
#include <memory>

#include "screens/base/LMCasualViewController.h"
#include "screens/bonuses/DailyBonusPopup.h"
#include "screens/bonuses/TimedBonusExplanationPopupView.h"
#include "screens/lobby/AgeGate.h"
#include "screens/lobby/LobbyView.h"
#include "screens/lobby/ToasterView.h"
#include "screens/offers/LMSaleViewParent.h"
#include "screens/store/FullStorePopup.h"
#include "screens/topbar/HUDMenuView.h"

class StageData;

class LobbyViewController : public LMCasualViewController, public LMSaleViewParent {
  COMPONENT(LobbyViewController, LMCasualViewController)
  HANDLERS(LobbyViewController, OnInboxButtonClick, OnLeaderboardButtonClick, OnGoalsButtonClick,
           OnCoinStoreButtonClick, OnGachaStoreButtonClick, OnTimedBonusButtonPressed, OnMenuUserProfile)
 public:
  void Initialize(CasualSceneController& parentController) override;
  void SetPreviousViewBackground(engine::Sprite sprite) override;  // gives way to the lobby's own
  void OnStagesShown(bool hasNewStage);
  bool CheckDailyBonus();     // shows it when it is due
  void OnInventoryChanged();  // the bars show what the player has now
  void OnSaleComplete() override { OnInventoryChanged(); }
  // Two windows a visit come by themselves after the daily bonus. The others wait for the next visits.
  bool AdmitWindow() override { return m_windowsToCome > 0 && m_windowsToCome--; }
  bool IsPlayerBusy() const override;
  void OnMenuUserProfile();

  // ---------- ways out
  void OnStageSelect(const std::shared_ptr<StageData>& stageData);  // prepares a round there, and goes to its setup
  void GoToCollectionView(const std::string& reference);
  void GoToTeamEvent(const std::string& reference);
  void OnInboxButtonClick();
  void OnLeaderboardButtonClick();
  void OnGoalsButtonClick();
  void OnCoinStoreButtonClick();
  void OnGachaStoreButtonClick();
  void ShowStorePopup(const std::string& entryTab);
  void OnTimedBonusButtonPressed();

 private:
  void ShowTopIcons();
  void LookAtReceipts();
  void TellNotices();
  void Follow(const ToasterNotification& notice);
  void ShowWhatIsDue();
  void TellNewLevels();
  void AskForAge();
  void OfferDailyBonus();
  void OnDailyBonusClosed(int amount);
  void OnTimedBonusChanged(int claimed);
  // More of what was collected, for a video; false when this player isn't offered any.
  bool OfferVideo(const std::string& feature, const std::string& setting, int amount, std::function<void()> onClosed);
  bool ShowTeamEvent();  // its page comes by itself once when it has begun, and once with its result
  void ShowLobbyPopups();
  void ShowOffers();  // once for each time that the player comes here
  void ShowSettings();
  void GoOnline(Scenes scene, SceneParameters parameters = {});

  engine::Linked<AgeGate> m_ageGate;
  engine::Linked<HUDMenuView> m_HUDMenuView;
  engine::Linked<LobbyView> m_lobbyView;
  engine::Linked<TimedBonusExplanationPopupView> m_TimedBonusExplanationPopupView;
  engine::Linked<ToasterView> m_toaster;
  engine::Handle<DailyBonusPopup> m_dailyBonusPopup;
  engine::Handle<FullStorePopup> m_storePopup;
  bool m_areSettingsOpen = false;
  std::shared_ptr<PopupQueue> m_lobbyPopupQueue;
  bool m_mayPlay = false;
  bool m_hasShownOffers = false;
  int m_windowsToCome = 2;
  static bool m_isFirstLobbyVisit;  // of this run
};
