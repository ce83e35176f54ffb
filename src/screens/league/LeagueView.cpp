/*
 * Shows the league of the player's club, from its divisions down to the clubs of one tier. Setup
 * asks for the league; a good answer sets m_league and m_tier, from which ShowDivisions, ShowTabs
 * and ShowClubs draw, and AskForMembers then brings in the player's own place. Clicks on a
 * division or a tab go through ShowTier, which draws at once and again when another tier has
 * answered. OnFrame counts the season down and asks for the league anew once it is over.
 */
#include "screens/league/LeagueView.h"

#include <algorithm>
#include <fmt/format.h>

#include "competition/clubs/ClubsController.h"
#include "core/LumoraGame.h"
#include "events/leagues/LeaguesController.h"
#include "screens/league/LeagueTexts.h"
#include "ui/texts/CountDownTimer.h"

COMPONENT_FIELDS(LeagueView, m_timeLeft, m_divisions, m_divisionTemplate, m_own, m_way, m_factor, m_place, m_board,
                 m_tabs, m_tabTemplate, m_clubs, m_clubTemplate, m_ownTemplate, m_riseTemplate, m_fallTemplate,
                 m_waiting, m_retry, m_known)

void LeagueView::Setup(LumoraGame& game) {
  m_game = &game;
  m_own->SetActive(false);
  m_way->SetActive(false);
  for (auto& part : m_known) part->SetActive(false);
  AskForLeague();
}

void LeagueView::OnFrame(float seconds) {
  if (!m_league) return;
  m_timeLeft->ShowWords(CountDownTimer::FormatBriefly(m_league->EndTime() - m_game->GetCurrentTime()));
  constexpr float kBetweenLooks = 10;
  // The wait runs down only after the season's end, as the first half of the condition returns
  // before that. It starts at 0, so the first look comes at once and the next ones 10 seconds
  // apart, for as long as the league in hand is over.
  if (m_league->EndTime() > m_game->m_time->UtcNow() || (m_untilNextLook -= seconds) > 0) return;
  m_untilNextLook = kBetweenLooks;
  AskForLeague();  // a new season has begun
}

void LeagueView::Fail(bool hasFailed) {
  m_waiting->SetActive(false);
  m_retry->SetActive(hasFailed);
}

void LeagueView::AskForLeague() {
  m_retry->SetActive(false);
  m_waiting->SetActive(true);
  const auto league = m_game->m_leagues->GetCurrentLeague(EntityType::Club);
  if (!league) return Fail(true);
  league->QueryLeagueData(engine::Bind(this, [this, league](bool success) {
    // An answer without a tier for the player's club counts as a failure, too.
    Fail(!success || !league->GetSelfTier());
    // Fail has just set m_retry, so it tells the outcome here. A league from an earlier answer
    // stays in use, and its clubs are drawn again.
    if (m_retry->IsActive()) return m_league ? ShowClubs() : void();
    m_league = league;
    // Each good answer leads back to the club's own tier, whichever one was in sight.
    m_tier = league->SelfTierIndex();
    for (auto& part : m_known) part->SetActive(true);
    ShowDivisions();
    ShowTabs();
    ShowClubs();
    AskForMembers();
  }));
}

void LeagueView::AskForMembers() {
  const auto club = m_game->m_clubs->GetClub();
  if (!club) return;
  // The clubs are drawn a second time as well, because the player's place in his club scales the
  // prizes in their rows.
  m_league->QueryInternalLeaderboardEntities(club->MaxMemberCount(), engine::Bind(this, [this](bool) {
                                               ShowOwnPlace();
                                               ShowClubs();
                                             }));
}

// ---------- divisions and tiers

// The highest one on top.
void LeagueView::ShowDivisions() {
  // The buttons are built once and kept when a later season answers; the tabs are made anew each
  // time.
  if (!m_divisionButtons.empty()) return;
  const auto divisions = m_league->GetDivisions();
  for (auto division = divisions.rbegin(); division != divisions.rend(); ++division) {
    auto* row = engine::Object::Copy(*m_divisionTemplate, m_divisions.Get());
    row->Get<DivisionRow>()->Setup(*division);
    auto* button = row->Get<LMTabButton>();
    // A division opens at its first tier, so it must have at least one.
    button->GetClick().AddListener(
        engine::Bind(this, [this, first = division->Tiers.front().Index] { ShowTier(first); }));
    m_divisionButtons.push_back(button);
  }
}

void LeagueView::ShowTabs() {
  for (auto& button : m_tierButtons)
    if (button) button->GetObject().Destroy();
  m_tierButtons.clear();
  const auto division = m_league->GetDivisionByIndex(m_tier);
  if (!division) return;
  for (auto& tier : division->Tiers) {
    auto* tab = engine::Object::Copy(*m_tabTemplate, m_tabs.Get());
    for (auto* label : tab->GetAllInChildren<LMText>()) label->ShowWords(GetTierName(tier));
    auto* button = tab->Get<LMTabButton>();
    button->SetFocus(tier.Index == m_tier);
    button->GetClick().AddListener(engine::Bind(this, [this, index = tier.Index] { ShowTier(index); }));
    m_tierButtons.push_back(button);
  }
  const auto divisions = m_league->GetDivisions();
  // The buttons stand in the reverse order of the divisions, so the index is mirrored: of 4
  // buttons, division 0 has number 3.
  for (std::size_t i = 0; i < divisions.size() && i < m_divisionButtons.size(); ++i)
    m_divisionButtons[m_divisionButtons.size() - 1 - i]->SetFocus(divisions[i].m_divisionData ==
                                                                  division->m_divisionData);
}

void LeagueView::ShowTier(int tier) {
  m_tier = tier;
  ShowTabs();
  ShowClubs();
  // Takes away the waiting or retry sign that the tier before may have left.
  Fail(false);
  // The club's own tier is drawn from the league's answer and needs no query.
  if (tier == m_league->SelfTierIndex()) return;
  m_waiting->SetActive(true);
  m_league->QueryTier(tier, engine::Bind(this, [this, tier](bool success) {
                        // The player may have gone on to another tier meanwhile, whose signs a
                        // late answer must not touch.
                        if (tier != m_tier) return;
                        Fail(!success);
                        ShowClubs();
                      }));
}

// ---------- the clubs of a tier

void LeagueView::AddLine(const engine::Template& line, const char* text, int count, int tier) {
  const auto* other = m_league->GetTierByIndex(tier);
  // Without a neighbouring tier to name, the line is left out.
  if (!other) return;
  auto* row = engine::Object::Copy(*line, m_clubs.Get());
  row->GetInChildren<LMText>()->ShowWords(Translate(text, {std::to_string(count), GetTierName(*other)}));
  m_rows.push_back(row);
}

void LeagueView::ShowClubs() {
  for (auto& row : m_rows)
    if (row) row->Destroy();
  m_rows.clear();
  const bool isOwnTier = m_tier == m_league->SelfTierIndex();
  auto clubs = isOwnTier ? m_league->GetTopEntities() : m_league->GetTopEntitiesByTierIndex(m_tier);
  const RankedEntity own = m_league->GetSelfEntity();
  const auto isOwn = [&](const RankedEntity& club) { return club.Id == own.Id; };
  // When the player's club isn't among the top ones it heads the list, so rank 80 would stand
  // above rank 1.
  if (isOwnTier && own.Rank > 0 && std::ranges::none_of(clubs, isOwn)) clubs.insert(clubs.begin(), own);

  // This place sets the factor for the prizes of all rows. With 7 entries and no points of his
  // own, the player counts as number 8.
  const auto self = m_league->GetSelfScoreboardEntity();
  // A player without points sees the prizes for the next free place.
  const int place = self && self->Rank > 0 ? self->Rank : int(m_league->GetTopScoreboardEntities().size()) + 1;
  const float factor = m_league->m_internalScaleSet.GetScalarForBoundsValue(place, 1);
  const auto* tier = m_league->GetTierByIndex(m_tier);
  // The larger number counts, so that the line for falling clubs isn't set too high when the
  // tier's count is below the clubs in hand.
  const int count = std::max(m_league->GetTierEntityCount(m_tier), int(clubs.size()));
  const int rising = std::max(0, m_league->GetPromotionCuttoff(m_tier));
  // Rising goes first, and falling gets what is left. With 12 clubs, 10 rising and a cutoff of 5,
  // only 2 fall, and their line stands above rank 11, which is 12 - 2 + 1. A negative cutoff
  // counts as 0.
  const int falling = std::min(std::max(0, m_league->GetDemotionCuttoff(m_tier)), std::max(0, count - rising));
  for (auto& club : clubs) {
    // Both lines hang on a club of one exact rank, this one above it and the rising one below, so
    // a line stays out when that rank isn't in the list.
    if (falling > 0 && club.Rank == count - falling + 1)
      AddLine(m_fallTemplate, "The last {0} fall to {1}", falling, m_tier - 1);
    const auto prize = tier->m_rewardScaleSet.GetForBoundsValue(club.Rank);
    auto* row = engine::Object::Copy(*(isOwn(club) ? m_ownTemplate : m_clubTemplate), m_clubs.Get());
    row->GetInChildren<RivalRow>()->Setup(club, prize ? std::optional(prize->CreateScaledClone(factor)) : std::nullopt);
    m_rows.push_back(row);
    if (rising > 0 && club.Rank == rising) AddLine(m_riseTemplate, "The first {0} rise to {1}", rising, m_tier + 1);
  }
}

void LeagueView::ShowOwnPlace() {
  const auto self = m_league->GetSelfScoreboardEntity();
  m_own->SetActive(self && self->Rank > 0);
  m_way->SetActive(!m_own->IsActive());
  if (!m_own->IsActive()) return;
  // The format drops needless zeros: 1.5 reads "x1.5" and 2.0 reads "x2".
  m_factor->ShowWords(fmt::format("x{:g}", m_league->m_internalScaleSet.GetScalarForBoundsValue(self->Rank, 0)));
  m_place->ShowWords(TranslateRank(self->Rank));
}
