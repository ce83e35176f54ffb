/*
 * Shows the face of whoever leads a stage's first board. Setup hides the object, asks for that
 * board and hands its top entry to Show, which looks up the profile and then the face. The object
 * appears only when the face calls back, so a step that finds nothing leaves it hidden.
 */
#include "screens/leaderboard/StageLeader.h"

#include "accounts/social/People.h"
#include "core/LumoraGame.h"
#include "engine/base/Log.h"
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
        // The answer is filed under the player's own ID, though the face wanted is that of the
        // first in Top.
        const auto found = results.find(userId);
        if (found == results.end() || found->second.empty() || found->second.front().Top.empty()) return;
        Show(found->second.front().Top.front().entityId.value_or(""));
      }));
}

void StageLeader::Show(const std::string& entityId) {
  const auto showFace = [this, entityId](bool success, auto& profiles) {
    if (!success) return;
    const auto person = FindPerson(profiles, entityId).m_id;
    if (!person) return engine::LogError("Could not load facebook data");
    m_face->Show(*person, [this] { GetObject().SetActive(true); });
  };
  LumoraGame::Get()->m_userAnalyticsController->QueryUserProfile({entityId}, engine::Bind(this, showFace));
}
