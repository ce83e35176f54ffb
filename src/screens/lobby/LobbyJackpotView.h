// What the highest jackpot of a stage has grown to; offline nobody knows.
#pragma once
#include <memory>

#include "engine/draw/Canvas.h"
#include "engine/scene/SceneFile.h"
#include "ui/texts/LMText.h"

class Jackpot;
class StageData;

class LobbyJackpotView : public engine::Component {
  COMPONENT(LobbyJackpotView, engine::Component)
 public:
  void Setup(std::shared_ptr<StageData> stageData);  // switches itself off where nothing can be won

 protected:
  void OnFrame(float seconds) override;

 private:
  engine::Linked<LMText> m_amount;
  engine::Linked<engine::CanvasGroup> m_plate;
  std::shared_ptr<StageData> m_stageData;
  std::shared_ptr<Jackpot> m_jackpot;
  float m_wait = 0;  // seconds until it has grown
};
