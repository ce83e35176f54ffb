// The moment in which the player gets his team: the boats ride side by side, his comes forward, and he is on its sail.
#pragma once
#include "engine/draw/Image.h"
#include "engine/motion/ParticleSystem.h"
#include "engine/scene/SceneFile.h"
#include "ui/texts/LMText.h"

class LumoraGame;
class TeamLeaderboardEvent;

class TeamJoinView : public engine::Component {
  COMPONENT(TeamJoinView, engine::Component)
  HANDLERS(TeamJoinView, Close)
 public:
  void Show(LumoraGame& game, const TeamLeaderboardEvent& event);
  void Close() { GetObject().SetActive(false); }

 private:
  void LoadFace(LumoraGame& game);
  void ComeForward();
  void Reveal();

  engine::Linked<engine::Image> m_own;  // the picture of the player's boat
  std::vector<engine::Handle<engine::Image>> m_others;
  engine::Linked<engine::Object> m_face, m_title, m_go;  // what comes into sight then
  engine::Linked<engine::Image> m_photo;
  engine::Linked<LMText> m_name;
  engine::Linked<engine::ParticleSystem> m_confetti;
};
