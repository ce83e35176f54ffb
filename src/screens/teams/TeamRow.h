// A team in its event: its rank, how far its boat has come, and what the rank brings.
#pragma once
#include "engine/draw/Image.h"
#include "engine/scene/SceneFile.h"
#include "engine/ui/Slider.h"
#include "events/teams/EventTeams.h"
#include "refdata/rewards/RewardGroup.h"
#include "ui/texts/LMText.h"

class TeamRow : public engine::Component {
  COMPONENT(TeamRow, engine::Component)
 public:
  struct Standing {
    int rank = 0;  // 0: nothing is known of it yet
    std::int64_t score = 0;
    float way = 0;  // 0 to 1
    std::optional<RewardGroup> prize = {};
  };
  void Setup(const EventTeam& team);
  void Show(const Standing& standing);  // the boat follows by itself

 protected:
  void OnFrame(float seconds) override;

 private:
  void PlaceBoat();

  engine::Linked<engine::Image> m_medal, m_boat, m_filling, m_treasure;
  std::vector<engine::Sprite> m_medals, m_treasures;  // of the first ranks
  engine::Linked<LMText> m_name, m_score;
  engine::Linked<engine::Slider> m_bar;
  engine::Template m_prizeTemplate;
  engine::Linked<engine::Object> m_prizes;
  engine::Handle<engine::Object> m_yours;  // the words that it is the player's own
  float m_way = 0, m_target = 0;
};
