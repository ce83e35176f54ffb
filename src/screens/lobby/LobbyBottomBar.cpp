#include "screens/lobby/LobbyBottomBar.h"

#include "bonuses/PlayerBonusController.h"
#include "core/LumoraGame.h"
#include "core/web/NetworkStatusCentre.h"
#include "refdata/Features.h"

void LobbyBottomBar::Setup() {
  auto& features = *LumoraGame::Get()->m_features;
  m_Inbox->Show(features.GetValue("inboxFeature"));
  m_Goals->Show(features.GetValue("goals_system"));
  m_Leaderboards->Show(features.GetValue("global_leaderboards"));
}

void LobbyBottomBar::OnShow(Done onShowComplete) {
  RefreshUI();
  CasualViewAnimated::OnShow(std::move(onShowComplete));
}

void LobbyBottomBar::RefreshUI() {
  const auto game = LumoraGame::Get();
  for (auto& icon : {m_Inbox, m_Goals, m_Leaderboards}) {
    icon->SetNotificationIcon(0);
    icon->SetInteractable(game->m_networkStatus->IsNetworkAvailable());
  }
  const auto bonus = game->m_playerBonus->GetHourlyBonus();
  m_Bonus->SetNotificationIcon(bonus && bonus->IsAvailableToCollect());
}
