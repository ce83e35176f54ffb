#include "screens/leaderboard/StageLeader.h"

#include "accounts/social/FacebookGraph.h"
#include "analytics/UserAnalyticsController.h"
#include "core/LumoraGame.h"
#include "events/boards/LeaderboardController.h"
#include "refdata/Features.h"
#include "stages/StagesController.h"

COMPONENT_FIELDS(StageLeader, m_face)

void StageLeader::Setup(const StageData& stageData) {
  GetObject().SetActive(false);
  const auto game = LumoraGame::Get();
  if (!game->m_features->GetValue("show_lobby_leaderboard")) return;
  const auto boards = game->m_stages->GetLeaderboards(stageData);
  if (boards.empty()) return;
  const std::string userId = game->GetUserID();
  game->m_leaderboardController->QueryEntriesForLeaderboards(
      {boards.front().m_leaderboard}, {userId}, engine::Bind(this, [this, userId](auto& results) {
        const auto found = results.find(userId);
        if (found == results.end() || found->second.empty() || found->second.front().Top.empty()) return;
        Show(found->second.front().Top.front().entityId.value_or(""));
      }));
}

void StageLeader::Show(const std::string& entityId) {
  const auto showFace = engine::Bind(this, [this](bool success, engine::Sprite face) {
    if (!success) return;
    m_face->SetSprite(std::move(face));
    GetObject().SetActive(true);
  });
  LumoraGame::Get()->m_userAnalyticsController->QueryUserProfile({entityId}, [=](bool success, auto& profiles) {
    const auto found = profiles.find(entityId);
    if (!success || found == profiles.end()) return;
    const std::string person = found->second.userData.GetValue("fb_id", "");
    if (!person.empty() && person != "0")
      LumoraGame::Get()->m_facebookGraph->DownloadFacebookProfileImage(person, showFace);
  });
}
