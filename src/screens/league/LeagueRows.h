// What the league's page is made of: divisions, and the clubs of a tier.
#pragma once
#include "engine/draw/Image.h"
#include "engine/scene/SceneFile.h"
#include "events/leagues/League.h"
#include "ui/texts/LMText.h"
#include "ui/widgets/RewardAmount.h"

// How others know a club: by what it posts along with its points.
struct ClubLook {
  std::string name, sign;
  static ClubLook Of(const std::string& clubData);
};

class DivisionRow : public engine::Component {
  COMPONENT(DivisionRow, engine::Component)
 public:
  void Setup(const League::Division& division);

 private:
  engine::Linked<engine::Image> m_emblem;
  engine::Linked<LMText> m_name;
};

class RivalRow : public engine::Component {
  COMPONENT(RivalRow, engine::Component)
 public:
  void Setup(const RankedEntity& club, const std::optional<RewardGroup>& prize);

 private:
  engine::Linked<LMText> m_rank, m_name, m_points;
  engine::Linked<engine::Image> m_medal, m_sign;
  std::vector<engine::Sprite> m_medals;
  std::vector<engine::Handle<RewardAmount>> m_prizes;  // as many as there is room for
};
