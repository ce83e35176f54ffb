/*
 * Decides which buttons of the bar are shown, can be tapped and carry a mark. Setup applies the
 * feature switches and queries the platform inbox. RefreshUI does the full update when the bar is
 * shown or the network comes or goes; otherwise OnFrame calls the lighter MarkWhatComes about once
 * a second. Both rely on m_isOnline, which RefreshUI alone sets.
 */
#include "screens/lobby/LobbyBottomBar.h"

#include "bonuses/PlayerBonusController.h"
#include "bonuses/gifts/Referrals.h"
#include "core/LumoraGame.h"
#include "core/web/NetworkStatusCentre.h"
#include "economy/wallet/UserController.h"
#include "events/goals/GoalPoolSets.h"
#include "refdata/Features.h"
#include "store/purchases/VexoPaymentProvider.h"
#include "store/videos/AdConfigs.h"
#include "store/videos/AdsController.h"

COMPONENT_FIELDS(LobbyBottomBar, m_Inbox, m_Goals, m_Leaderboards, m_Gacha, m_Store, m_Bonus)

static constexpr int kManyGems = 650;

static bool CanWatchVideo(const LumoraGame& game) {
  const auto config = game.m_adConfigs->GetAvailableAdConfig(false);
  return config && config->GetAdViewCount() < config->MaxAdViews() && game.m_adController->CanDisplayAds();
}

void LobbyBottomBar::Setup() {
  const auto game = LumoraGame::Get();
  auto& features = *game->m_features;
  m_Inbox->Show(features.GetValue("inboxFeature"));
  m_Goals->Show(features.GetValue("goals_system"));
  m_Leaderboards->Show(features.GetValue("global_leaderboards"));
  for (auto& icon : {m_Inbox, m_Leaderboards}) icon->SetNotificationIcon(0);
  // Bound to the game and not to this bar, so the referrals don't depend on the bar still being
  // there when the answer comes.
  game->m_platformInbox->QueryData(engine::Bind(game.Get(), [game](PlatformInboxResponseCode code) {
    if (code == PlatformInboxResponseCode::OK) game->m_referrals->PerformReferralUpdates();
  }));
}

void LobbyBottomBar::OnFrame(float seconds) {
  CasualViewAnimated::OnFrame(seconds);
  if ((m_untilNextLook -= seconds) > 0) return;
  // Compares with the state at the last full update. RefreshUI ends in MarkWhatComes, so the marks
  // are renewed in both cases.
  LumoraGame::Get()->m_networkStatus->IsNetworkAvailable() == m_isOnline ? MarkWhatComes() : RefreshUI();
}

void LobbyBottomBar::OnShow(Done onShowComplete) {
  RefreshUI();
  CasualViewAnimated::OnShow(std::move(onShowComplete));
}

void LobbyBottomBar::RefreshUI() {
  const auto game = LumoraGame::Get();
  // Set first, because the lines below and MarkWhatComes depend on it.
  m_isOnline = game->m_networkStatus->IsNetworkAvailable();
  for (auto& icon : {m_Inbox, m_Goals, m_Leaderboards, m_Store}) icon->SetInteractable(m_isOnline);
  // 650 gems give no mark, 651 do.
  m_Gacha->SetNotificationIcon(game->m_user->Gems() > kManyGems);
  // Videos are checked only if no purchase is waiting, and neither is checked while offline.
  m_Store->SetNotificationIcon(m_isOnline && game->m_features->GetValue("store_notification_icon") &&
                               (!game->m_paymentProvider->GetUnclaimedPurchases().empty() || CanWatchVideo(*game)));
  MarkWhatComes();
}

// Finished goals, messages and the hourly bonus, also while the player looks on.
void LobbyBottomBar::MarkWhatComes() {
  // Restarted here, so a full update also puts off the next look by a second.
  m_untilNextLook = 1;
  const auto game = LumoraGame::Get();
  // While offline, or until the inbox is complete, the mark stays as it was instead of being
  // cleared.
  if (m_isOnline && game->m_platformInbox->IsComplete())
    m_Inbox->SetNotificationIcon(game->m_platformInbox->HasUnreadMessages() &&
                                 !game->m_gifts->GetMessagesToOpen().empty());
  int goals = 0;  // to collect
  for (auto& set : game->m_goalPoolSets->GetActive()) goals += set->GetAmountOfUnredeemedGoals();
  // Goals, by contrast, lose their mark while offline.
  m_Goals->SetNotificationIcon(m_isOnline ? goals : 0);
  const auto bonus = game->m_playerBonus->GetHourlyBonus();
  // Doesn't depend on the network; without an hourly bonus there is no mark.
  m_Bonus->SetNotificationIcon(bonus && bonus->IsAvailableToCollect());
}
