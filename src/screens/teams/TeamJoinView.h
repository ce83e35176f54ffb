// The moment in which the player gets his team: the boats ride side by side, his comes forward, and he is on its sail.
#pragma once
#include "engine/draw/Image.h"
#include "engine/scene/SceneFile.h"
#include "ui/texts/LMText.h"
#include "ui/widgets/Face.h"

class LumoraGame;
class TeamLeaderboardEvent;

class TeamJoinView : public engine::Component {
  COMPONENT(TeamJoinView, engine::Component)
  HANDLERS(TeamJoinView, Close)
 public:
  void Show(LumoraGame& game, const TeamLeaderboardEvent& event);
  void Close() { GetObject().SetActive(false); }

 private:
  void ComeForward();
  void Reveal();
  void ShowNews(bool isShown);

  engine::Linked<engine::Image> m_own;  // the picture of the player's boat
  std::vector<engine::Handle<engine::Image>> m_others;
  engine::Linked<Face> m_face;                               // the player's, which comes into sight then, with
  engine::Linked<engine::Object> m_title, m_go, m_confetti;  // these
  engine::Linked<LMText> m_name;
};
