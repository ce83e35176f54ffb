// A prize on a path, with the part of the line that leads to it.
#pragma once
#include "engine/draw/Image.h"
#include "engine/motion/Animator.h"
#include "refdata/rewards/Reward.h"
#include "ui/texts/LMText.h"
#include "ui/texts/LMUILineRenderer.h"

class LMCollectionPathPrizeVisual : public engine::Component {
  COMPONENT(LMCollectionPathPrizeVisual, engine::Component)
 public:
  void SetPrizeData(const Reward& reward);
  void SetProgress(float progress);  // of the way to it, 0 to 1: then it lights up
  LMUILineRenderer& GetLine() const { return *m_Line; }

 protected:
  void OnEnable() override { UpdateVisibility(); }

 private:
  void UpdateVisibility();

  engine::Linked<engine::Image> m_PrizeVisual;
  engine::Linked<LMText> m_PrizeText;
  engine::Linked<LMUILineRenderer> m_Line, m_LineLight;  // the second lies on the first
  engine::Linked<engine::Animator> m_Animator;
  bool m_isLocked = true;
};

// Five of them, a screen wide.
class LMCollectionPathPrizeSetVisual : public engine::Component {
  COMPONENT(LMCollectionPathPrizeSetVisual, engine::Component)
 public:
  const std::vector<engine::Handle<LMCollectionPathPrizeVisual>>& GetPrizes() const { return m_Prizes; }
  void ConnectLineToStart(engine::Vec3 place);  // in the world

 private:
  std::vector<engine::Handle<LMCollectionPathPrizeVisual>> m_Prizes;
};
