#include "screens/club/OwnClub.h"

#include <algorithm>

#include "bonuses/club/ClubsDailyBonusController.h"
#include "competition/clubs/ClubsController.h"
#include "core/LumoraGame.h"
#include "engine/motion/Animator.h"
#include "events/clubs/ClubNews.h"
#include "events/leagues/LeaguesController.h"
#include "screens/base/LMCasualViewController.h"
#include "screens/club/ClubPopups.h"
#include "screens/league/LeagueTexts.h"
#include "ui/popups/OkPopup.h"
#include "ui/texts/OthersWords.h"
#include "ui/texts/Translate.h"
#include "ui/views/CasualViewController.h"
#include "ui/widgets/Picture.h"

COMPONENT_FIELDS(OwnClub, m_sign, m_name, m_words, m_level, m_levelBar, m_bonus, m_laterBonus, m_bonusAmount,
                 m_laterTime, m_league, m_emblem, m_place, m_where, m_seasonTime, m_go, m_members, m_gems)

using Code = ClubResponseCode;

void OwnClub::Setup(LumoraGame& game, Callbacks callbacks) {
  m_game = &game;
  m_callbacks = std::move(callbacks);
  m_members->Setup(game, m_callbacks.onAnswer);
}

CasualViewController* OwnClub::Controller() const { return GetObject().GetInParents<CasualViewController>(); }

void OwnClub::ShowClub(std::shared_ptr<Club> club) {
  m_club = std::move(club);
  ShowHead();
  ShowBonus();
  ShowLeague();
  m_members->Show(m_club);
  AskForLeague();
}

void OwnClub::ShowHead() {
  ShowPicture(m_sign, m_club->GetIconSpritePath());
  ShowOthersWords(*m_name, m_club->Name());
  ShowOthersWords(*m_words, m_club->Description());
  const bool isAtTop = m_club->IsMaxLevel();
  const int way = m_club->IncrementalXPRequiredForNextLevel();
  const int gone = m_club->Experience() - m_club->CummulativeXPRequiredForCurrentLevel();
  m_level->ShowWords(isAtTop ? Translate("MAX") : Translate("LEVEL {0}", {std::to_string(m_club->GetCurrentLevel())}));
  m_levelBar->SetValue(isAtTop || way <= 0 ? 1 : std::clamp(float(gone) / float(way), 0.f, 1.f));
}

// ---------- the daily bonus

void OwnClub::ShowBonus() {
  const auto& bonus = *m_game->m_clubBonus;
  const int amount = bonus.CurrentBonusQuantity();
  const bool canCollect = amount > 0 && bonus.CanCollectBonus();
  m_bonus->SetActive(canCollect);
  m_go->GetObject().Get<engine::Animator>()->SetEnabled(!canCollect);  // one thing breathes
  m_laterBonus->SetActive(!canCollect && amount > 0);
  m_bonusAmount->ShowNumber(m_shownBonus = amount);
}

// The league's part is paid only while its answer is fresh, so it is asked first. What has become less is shown, and
// paid to who taps again.
void OwnClub::OnCollectClicked() {
  if (std::exchange(m_isCollecting, true)) return;
  const League::OnDone collect = engine::Bind(this, [this, shown = m_shownBonus](bool success) {
    m_isCollecting = false;
    if (m_game->m_clubBonus->CurrentBonusQuantity() >= shown) return CollectBonus();
    ShowBonus();
    if (!success) SayWhatWasRefused(*Controller(), Code::Unknown);
  });
  const auto league = m_game->m_leagues->GetCurrentLeague(EntityType::Club);
  league ? league->QueryLeagueData(collect) : collect(true);
}

void OwnClub::CollectBonus() {
  if (!m_game->m_clubBonus->ClaimClubBonus()) return ShowBonus();
  auto* gem = engine::Object::Copy(*m_gems, m_gems->GetParent());
  gem->SetActive(true);
  const auto from = gem->GetLocalPosition();
  VexoAnim::Get()->TranslatePathBezier(gem, from, from + engine::Vec3{200, 500, 0}, from + engine::Vec3{940, 1000, 0},
                                       0.6f,
                                       {.onComplete = engine::Bind(this,
                                                                   [this, gem = engine::Handle(gem)] {
                                                                     if (gem) gem->Destroy();
                                                                     m_callbacks.onInventoryChanged();
                                                                   }),
                                        .curveType = VexoAnimEaseType::EaseInOutQuad});
  ShowBonus();
}

void OwnClub::OnFrame(float seconds) {
  if (!m_club) return;
  if (m_laterBonus->IsActive()) {
    if (m_game->m_clubBonus->CanCollectBonus()) ShowBonus();
    m_laterTime->ShowWords(
        CountDownTimer::FormatBriefly(engine::TimeSpan::Seconds(m_game->m_clubBonus->SecondsUntilNextCollect())));
  }
  if (m_season) m_seasonTime->ShowWords(CountDownTimer::FormatBriefly(m_season->EndTime() - m_game->GetCurrentTime()));
  const bool isRunning = m_season && m_season->EndTime() > m_game->m_time->UtcNow();
  if (!isRunning && (m_untilNextLook -= seconds) <= 0) AskForLeague();
}

// ---------- the league

void OwnClub::AskForLeague() {
  constexpr float kBetweenLooks = 10;
  m_untilNextLook = kBetweenLooks;
  const auto league = m_game->m_leagues->GetCurrentLeague(EntityType::Club);
  if (!league) return ShowLeague();
  league->QueryLeagueData(engine::Bind(this, [this, league](bool success) {
    m_season = success ? league : nullptr;
    ShowLeague();
    ShowBonus();  // a good place in the league makes it larger
    m_season ? AskForScores() : m_members->ShowScores({});
  }));
}

void OwnClub::AskForScores() {
  m_season->QueryInternalLeaderboardEntities(m_club->MaxMemberCount(),
                                             engine::Bind(this, [this, league = m_season](bool) {
                                               ClubMembers::Scores scores;
                                               for (auto& row : league->GetTopScoreboardEntities())
                                                 scores.emplace(row.Id, row.Score);
                                               m_members->ShowScores(std::move(scores));
                                             }));
}

void OwnClub::ShowLeague() {
  const auto* tier = m_season ? m_season->GetSelfTier() : nullptr;
  if (!tier) m_season = nullptr;
  m_league->SetActive(tier != nullptr);
  constexpr float kListHeight = 580, kWholeHeight = 728;  // without the league's tile above it
  auto* list = m_members->GetObject().GetRect();
  list->SetSize({list->GetSize().x, tier ? kListHeight : kWholeHeight});
  if (!tier) return;
  const int rank = m_season->GetSelfEntity().Rank;
  ShowPicture(m_emblem, tier->m_tierData->iconImagePath);
  const std::string name = GetTierName(*tier);
  m_place->ShowWords(rank > 0 ? TranslateRank(rank) : name);
  m_where->GetObject().SetActive(rank > 0);
  m_where->ShowWords(Translate("in {0}", {name}));
}

// ---------- changes

void OwnClub::OnSettingsClicked() {
  auto* controller = Controller();
  const auto leave = engine::Bind(this, [this] {
    m_club->LeaveClub(engine::Bind(this, [this](Code code) {
      m_game->m_clubNews->OnLeft();
      m_callbacks.onAnswer(code);
    }));
  });
  const std::function<void()> ask = engine::Bind(this, [this, controller, leave] {
    OkPopup::CreateWithOkCancel(controller, &controller->GetObject(), Translate("Leave {0}?", {m_club->Name()}), "",
                                leave, {});
  });
  if (!m_members->IsLeader()) return ask();
  if (auto* popup = ClubSettingsPopup::Create(controller, m_club, m_callbacks.onAnswer, ask)) popup->Show();
}
