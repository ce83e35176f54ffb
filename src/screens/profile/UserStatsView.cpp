/*
 * Fills the statistics page from the player data, the stage list, the dauber in use and, when
 * connected, Facebook. Setup must run first, since Refresh reads the game and the sorted stages it
 * keeps. Each showing of the page refreshes it before the base class goes on. Most texts are set
 * at once, while the name and face come through a callback.
 */
#include "screens/profile/UserStatsView.h"

#include <algorithm>

#include "accounts/login/VexoAuth.h"
#include "accounts/social/FacebookGraph.h"
#include "analytics/UserAnalyticsController.h"
#include "core/LumoraGame.h"
#include "economy/daubers/Daubers.h"
#include "economy/wallet/PlayerItems.h"
#include "economy/wallet/UserController.h"
#include "engine/base/Log.h"
#include "stages/StagesController.h"
#include "ui/texts/Localizations.h"
#include "ui/texts/Translate.h"
#include "ui/widgets/Picture.h"

COMPONENT_FIELDS(UserStatsView, m_playerNameText, m_startedAtText, m_greatestWinningText, m_totalWinningsText,
                 m_favoriteStageText, m_dauberLevelText, m_boostText, m_profileImage, m_activeDauberImage, m_boostImage,
                 m_dauberEffectUI)

void UserStatsView::Setup(LumoraGame& game) {
  m_game = &game;
  m_stages = game.m_stages->GetAllStages();
  // This order decides the favorite stage when two were played equally often.
  std::ranges::stable_sort(m_stages, StageData::CompareStageDisplayOrder);
}

// On the other pages he may have connected, and so got a name and a face.
void UserStatsView::OnShowStart(Done onShowComplete) {
  Refresh();
  CasualView::OnShowStart(std::move(onShowComplete));
}

void UserStatsView::Refresh() {
  const auto player = m_game->m_user->GetPlayerData();
  if (!player) return engine::LogError("Player data not found");
  const std::int64_t start = FindStartTime();
  // An ISO time begins with its date, so ten characters of "2021-03-09T12:00:00" leave
  // "2021-03-09".
  m_startedAtText->ShowWords(engine::DateTime::FromUnix(start).ToIso().substr(0, 10));
  // A start of 0 means no date was found; the whole row goes then, not just the text, which would
  // read 1970-01-01.
  m_startedAtText->GetObject().GetParent()->SetActive(start > 0);
  m_favoriteStageText->ShowWords(Translate(FindFavoriteStage(*player)));
  m_greatestWinningText->ShowNumber(player->GreatestWin());
  m_totalWinningsText->ShowNumber(std::int64_t(player->TotalWinnings()));
  ShowDauber(m_game->m_daubers->Get(player->ActiveDauberRef()).get());
  LoadFacebookInfo();
}

// Unix seconds. No login tells when the account was made, but the analytics know when the player was first seen.
std::int64_t UserStatsView::FindStartTime() const {
  if (const int created = m_game->m_authenticator->GetUserCreationTime(); created > 0) return created;
  std::int64_t milliseconds = 0;
  m_game->m_userAnalyticsController->GetLong(UserAnalyticsController::InstallDate, milliseconds);
  // The analytics value is in milliseconds. If GetLong leaves the 0 in place, 0 is returned and
  // Refresh hides the row.
  return milliseconds / 1000;
}

// The one played most; before any round, the lobby's first.
std::string UserStatsView::FindFavoriteStage(const PlayerDataItem& player) const {
  int best = -1;
  std::string name;
  for (auto& stage : m_stages) {
    const int played = player.GetStagePlayed(stage->reference());
    // A played stage must beat the best so far, so the earlier one wins a tie. An unplayed one
    // counts only while nothing is chosen, and only from the main lobby. With counts 0, 4, 4, 7
    // the first is taken provisionally if it is in the main lobby, then the first 4, and at last
    // the 7.
    if (played > 0 ? played <= best : best >= 0 || stage->m_stage->lobbyID != StageData::MainLobby) continue;
    best = played;
    name = stage->m_stage->name;
  }
  return name;
}

void UserStatsView::ShowDauber(const Dauber* dauber) {
  const bool hasLevels = dauber && dauber->HasLevels();
  if (dauber) ShowPicture(m_activeDauberImage, dauber->image_large());
  m_dauberLevelText->SetText(hasLevels ? std::to_string(dauber->GetLevel()) : "-", true);
  for (auto& object : m_dauberEffectUI)
    if (object) object->SetActive(hasLevels);
  // The boost texts are looked up through the dauber's modifier, which is shown only with levels;
  // this also keeps a null dauber from being read below.
  if (!hasLevels) return;
  auto& texts = *m_game->m_localization;
  m_boostText->ShowWords(texts.TranslateString(dauber->GetModifierDisplayNameKey()));
  const std::string picture = texts.TranslateString(dauber->GetModifierImageKey());
  if (m_boostImage && !picture.empty()) {
    // The image is switched on only after its picture has loaded, so a failed load does not bring
    // up an empty frame.
    ShowPicture(m_boostImage, picture, engine::Bind(this, [this](bool success) {
                  if (success) m_boostImage->GetObject().SetActive(true);
                }));
  }
}

void UserStatsView::LoadFacebookInfo() {
  if (!m_game->m_authenticator->IsConnectedToFacebook() || !m_game->m_facebookGraph) return;
  auto showName = engine::Bind(this, [this](const FacebookUserData* user) {
    // Without a user or an id, the name and the face stay as they were.
    if (!user || !user->m_id) return;
    m_playerNameText->ShowWords(user->ShortName(""));
    if (m_profileImage) m_profileImage->Show(*user->m_id);
  });
  m_game->m_facebookGraph->GetUserData(m_game->m_authenticator->FacebookID(), showName);
}
