// How an event between teams has ended: the player's boat comes to the middle, and what it has reached is told there.
#pragma once
#include "engine/draw/Canvas.h"
#include "engine/draw/Image.h"
#include "engine/scene/SceneFile.h"
#include "events/teams/EventTeams.h"
#include "ui/texts/LMText.h"
#include "ui/widgets/Face.h"

class LumoraGame;

struct TeamFinish {
  EventTeam team;
  int rank = 0;  // none without points
  std::int64_t score = 0;
};

class TeamScore : public engine::Component {
  COMPONENT(TeamScore, engine::Component)
 public:
  void Show(const TeamFinish& finish);

 private:
  engine::Linked<engine::Image> m_medal;
  std::vector<engine::Sprite> m_medals;  // of the first ranks
  engine::Linked<LMText> m_score;
};

class TeamResultView : public engine::Component {
  COMPONENT(TeamResultView, engine::Component)
 public:
  // Again when the last points have come late.
  void Show(const LumoraGame& game, const std::string& event, const TeamFinish& own,
            const std::vector<TeamFinish>& others);  // the best first

 private:
  void ShowOthers(const std::vector<TeamFinish>& others);
  void ComeIn();
  void Reveal();

  engine::Linked<engine::CanvasGroup> m_topBar;  // out of sight meanwhile
  engine::Linked<engine::Image> m_boat, m_laurel;
  std::vector<engine::Sprite> m_laurels;  // of the first ranks
  std::vector<engine::Handle<TeamScore>> m_scores;
  engine::Linked<Face> m_face;
  std::vector<engine::Handle<engine::Object>> m_others;  // places for other boats
  engine::Linked<LMText> m_title, m_name;
  // They come into sight for who has won, and for who hasn't.
  std::vector<engine::Handle<engine::Object>> m_ofWinner;
  std::vector<engine::Handle<engine::Object>> m_ofOthers;
  int m_rank = 0;
  bool m_isRevealed = false;
};
