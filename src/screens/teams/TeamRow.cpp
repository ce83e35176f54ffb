/*
 * Draws one team's row and lets its boat glide to where the standing says. Setup fills in what
 * belongs to the team; Show may come again with each new standing and only sets m_target, which
 * OnFrame then approaches through m_way. PlaceBoat turns m_way into the bar's value and the
 * positions of the boat and of the words beside it.
 */
#include "screens/teams/TeamRow.h"

#include <algorithm>
#include <cmath>

#include "ui/colors/ColorHelper.h"
#include "ui/texts/TextHelper.h"
#include "ui/widgets/OfRank.h"
#include "ui/widgets/Picture.h"
#include "ui/widgets/RewardAmount.h"

COMPONENT_FIELDS(TeamRow, m_medal, m_boat, m_filling, m_treasure, m_medals, m_treasures, m_name, m_score, m_bar,
                 m_prizeTemplate, m_prizes, m_yours)

void TeamRow::Setup(const EventTeam& team) {
  auto& data = team.m_eventTeamData;
  m_name->SetText(data.teamName, true);
  m_filling->SetColor(ColorHelper::HexToRGB(data.teamColorHexCode));
  ShowPicture(m_boat, data.teamLargeImagePath);
  Show({});
  PlaceBoat();
}

void TeamRow::Show(const Standing& standing) {
  ShowOfRank(*m_medal, m_medals, standing.rank);
  // Ranks past the last picture share it: with three pictures, rank 5 with a prize takes the
  // third. Without a prize the rank passed is 0.
  ShowOfRank(*m_treasure, m_treasures, standing.prize ? std::min(standing.rank, int(m_treasures.size())) : 0);
  m_score->ShowWords(standing.rank > 0 ? TextHelper::AddThousandsSeperators(standing.score) : "");
  m_target = standing.way;
  RewardAmount::ShowAll(*m_prizes, m_prizeTemplate,
                        standing.prize ? standing.prize->GetRewards() : std::vector<Reward>());
}

void TeamRow::OnFrame(float seconds) {
  constexpr float kSwiftness = 2.5f;  // what is left of its way, times this, is its speed
  if (std::abs(m_target - m_way) < 0.0005f) return;
  // The share is capped at 1, so a long frame can't carry the boat past its target: 0.5 seconds
  // would give 1.25. A frame of 0.02 seconds covers 0.05 of what is left.
  m_way += (m_target - m_way) * std::min(1.f, seconds * kSwiftness);
  PlaceBoat();
}

void TeamRow::PlaceBoat() {
  m_bar->SetValue(m_way);
  const auto& bar = *m_bar->GetObject().GetRect();
  auto& boat = *m_boat->GetObject().GetRect();
  // At least half the boat's width: for a boat of 100 on a bar of 400, a way of 0.05 gives 20,
  // which is raised to 50.
  const float half = boat.GetWidth() / 2, x = std::max(half, m_way * bar.GetWidth());
  boat.SetAnchoredPosition({x, boat.GetAnchoredPosition().y});
  if (!m_yours) return;
  // The words stand where the boat comes from, or before it while there is no room.
  auto& words = *m_yours->GetRect();
  // With words 120 wide and a boat of 100 at x = 50, there is 0 behind it, so they start at 100,
  // its front. At x = 200 there is 150, and they start at the bar's left.
  const float left = bar.GetAnchoredPosition().x, before = x - half < words.GetWidth() ? x + half : 0;
  words.SetAnchoredPosition({left + before, words.GetAnchoredPosition().y});
}
