/*
 * Fills the rows of the league page and works out how a club looks to others. ClubLook::Of turns
 * the text that a club has posted into a name and a sign, which RivalRow shows beside its rank,
 * points and prizes.
 */
#include "screens/league/LeagueRows.h"

#include "competition/clubs/ClubIcons.h"
#include "competition/clubs/ClubScoreboardData.h"
#include "core/CasualGame.h"
#include "ui/texts/OthersWords.h"
#include "ui/texts/Translate.h"
#include "ui/widgets/OfRank.h"
#include "ui/widgets/Picture.h"

COMPONENT_FIELDS(DivisionRow, m_emblem, m_name)
COMPONENT_FIELDS(RivalRow, m_rank, m_name, m_points, m_medal, m_sign, m_medals, m_prizes)

// Only a sign that clubs can have is shown, whatever somebody has posted.
ClubLook ClubLook::Of(const std::string& clubData) {
  // A club that has posted nothing keeps this translated name.
  ClubScoreboardData data{.m_clubName = Translate("Club"), .m_dauberIconPath = ""};
  if (!clubData.empty()) data.Deserialize(clubData);
  const auto& icons = *CasualGame::Get()->m_clubIcons;
  const auto sign = icons.GetFromImage(data.m_dauberIconPath), fallback = icons.Get("Duck");
  // A sign that isn't among the icons gives way to "Duck", and without that one the path stays
  // empty.
  return {data.m_clubName, sign ? sign->GetIconImagePath() : fallback ? fallback->GetIconImagePath() : ""};
}

void DivisionRow::Setup(const League::Division& division) {
  ShowPicture(m_emblem, division.m_divisionData->iconImagePath);
  m_name->SetText(division.m_divisionData->displayName, true);
}

void RivalRow::Setup(const RankedEntity& club, const std::optional<RewardGroup>& prize) {
  const bool hasMedal = ShowOfRank(*m_medal, m_medals, club.Rank);
  // Rank 5 without a medal reads "5"; with a medal, or at rank 0, the text is empty.
  m_rank->ShowWords(club.Rank > 0 && !hasMedal ? std::to_string(club.Rank) : "");
  const ClubLook look = ClubLook::Of(club.Data.value_or(""));
  ShowPicture(m_sign, look.sign);
  ShowOthersWords(*m_name, look.name);
  m_points->ShowNumber(club.Score);
  RewardAmount::ShowAll(m_prizes, prize ? prize->GetRewards() : std::vector<Reward>());
}
