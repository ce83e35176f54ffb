// What was drawn for a treat stands on its cake: daubers in an arc, coins and gems before them.
#pragma once
#include "engine/scene/SceneFile.h"
#include "refdata/rewards/RewardGroup.h"

class LumoraGame;

class TreatView : public engine::Component {
  COMPONENT(TreatView, engine::Component)
 public:
  void Show(LumoraGame& game, const std::vector<Reward>& rewards);

 private:
  void PlaceDaubers(const std::vector<Reward>& daubers, bool areHidden);
  void PlacePiles(LumoraGame& game, const std::vector<Reward>& piles, bool isDauberBehind);

  engine::Linked<engine::Object> m_things, m_sums;
  engine::Template m_dauberTemplate, m_pileTemplate, m_sumTemplate;
};
