// What the top bar shows when the player reaches a new level.
#include "bingo/round/LMGameLogicConfig.h"
#include "core/LumoraGame.h"
#include "core/web/NetworkStatusCentre.h"
#include "economy/inventory/InventoryController.h"
#include "economy/levels/LevelNews.h"
#include "economy/wallet/Badges.h"
#include "refdata/Features.h"
#include "refdata/GameSettings.h"
#include "screens/popups/LevelUpPopup.h"
#include "screens/topbar/HUDMenuView.h"
#include "screens/topbar/StageUnlockPopup.h"
#include "stages/StagesController.h"
#include "ui/popups/CarouselPopup.h"
#include "ui/popups/DauberUnlockPopup.h"
#include "ui/popups/PopupQueue.h"
#include "ui/sound/LMSoundController.h"
#include "ui/views/CasualViewController.h"

// Makes all popups first, in the order in which they are to come, and then shows the first. Each
// one's closing moves the queue on. Needs m_game, so Configure must have run.
void HUDMenuView::ShowLevelUpPopup(int previousLevel, int newLevel, const std::optional<RewardGroup>& rewards,
                                   bool showAutoDaubUnlockPopup, CasualViewController* controller, CasualView* mainView,
                                   engine::Object* parent, std::function<void(bool)> hideCallback) {
  // With nothing to show the popups over, the caller still hears false and can go on as after the
  // last one.
  if (!mainView) return hideCallback ? hideCallback(false) : void();
  // Popups lie over the bar, which lies over the main view.
  if (!parent) parent = controller ? &controller->GetObject() : &mainView->GetObject();

  bool maxBetIncreased = false;
  if (auto& config = m_game->m_gameLogicConfig) {
    const auto stage = m_game->m_stages->Get(config->m_sStageRef);
    // Compares how many bet tiers each level allows: 3 before and 4 now means that the highest bet
    // has grown. Without a configured stage it stays false.
    maxBetIncreased =
        stage && stage->GetValidBetTiers(0, previousLevel).size() < stage->GetValidBetTiers(0, newLevel).size();
  }
  if (maxBetIncreased) m_game->m_badges->SetBadge("max_bet_badge", true);

  auto queue = std::make_shared<PopupQueue>(engine::Bind(this, [this, hideCallback](bool hasNextPopup) {
    // Comes before the caller's callback, so that the bar already has the new values when the
    // caller goes on.
    RefreshInventoryData();
    if (hideCallback) hideCallback(hasNextPopup);
  }));
  auto next = [queue] { queue->CloseCallback(); };  // so the queue lives as long as its popups
  auto* audio = m_game->audioController;
  // The last argument leaves the showing to the queue, here and for the stages below. Otherwise
  // they would all appear at once.
  queue->Add(LevelUpPopup::Create(controller, parent, newLevel, rewards, maxBetIncreased, audio, next, true));
  for (auto& reward : rewards ? rewards->Rewards : std::vector<Reward>())
    if (auto* news = DauberUnlockPopup::Announce(controller, parent, reward, next)) queue->Add(news);
  if (showAutoDaubUnlockPopup && m_game->m_networkStatus->IsNetworkAvailable() &&
      m_game->m_features->GetValue("manualDaubFeature")) {
    queue->Add(CarouselPopup::Create(GetParentController(), &GetObject(),
                                     {"Assets/Bundles/Local/AutoPlayUnlockedHelpScreen.png"}, next));
  }
  // The old level is left out, since its stage was open already: from 3 to 5 this looks at 4 and
  // 5. If both open a stage, both get a popup, but only the later one is kept for
  // CheckNewStageRef. It is noted while queuing, before the player has seen the popup.
  for (int level = previousLevel + 1; level <= newLevel; ++level) {
    const auto stage = m_game->m_stages->GetStageUnlockedAt(level);
    if (!stage) continue;
    queue->Add(StageUnlockPopup::Create(controller, parent, stage, audio, next, true));
    m_newStageRef = stage->reference();
  }
  queue->ShowNext();
}

void HUDMenuView::TellNewLevels(CasualViewController& controller, CasualView& mainView, Callback onTold) {
  const auto news = LevelNews::Get(m_game->GetUserID());
  if (!news) return onTold();
  // What was won on this device is lost when the player has gone on with another one meanwhile.
  if (news->levelAfter > m_game->m_inventory->GetUserLevel()) return LevelNews::Forget(news->player), onTold();
  RewardGroup paid;
  for (auto& [item, quantity] : news->paid) paid.AddReward(item, quantity);
  // The popup belongs to the step that crosses this level. With 5, going from 4 to 6 shows it,
  // while going from 5 to 6 doesn't. The default of 1 leaves it out for whoever was at level 1 or
  // above before.
  const int unlockLevel = m_game->m_settings->GetInt("daubToggleUnlockLevel", 1);
  // The popups outlast this method, so the callback takes `onTold` and the player along as its own
  // copies and not by reference.
  ShowLevelUpPopup(news->levelBefore, news->levelAfter, paid,
                   unlockLevel > news->levelBefore && unlockLevel <= news->levelAfter, &controller, &mainView, nullptr,
                   [onTold = std::move(onTold), player = news->player](bool hasNextPopup) {
                     LevelNews::Forget(player);  // with the first window that he closes himself, since he is there
                     if (!hasNextPopup) onTold();
                   });
}
