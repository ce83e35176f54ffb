// The screen with the five stones of a stage, what each has given, and the whole.
#pragma once
#include <vector>

#include "engine/draw/Image.h"
#include "engine/motion/ParticleSystem.h"
#include "engine/scene/SceneFile.h"
#include "stages/StageMastery.h"
#include "ui/texts/LMText.h"
#include "ui/views/CasualView.h"

class StageData;

class StageMasteryStoneView : public engine::Component {
  COMPONENT(StageMasteryStoneView, engine::Component)
 public:
  void Setup(StageMastery::ItemRarity rarity, int collectedPieces, int totalPieces, int dailyBonusAmount);
  void Setup(StageMastery::ItemRarity rarity, float progress, int dailyBonusAmount);

 private:
  engine::Linked<engine::Image> m_fillImage, m_emptyImage;
  engine::Handle<LMText> m_piecesText;
  engine::Handle<engine::Object> m_piecesBar;
  std::vector<engine::Handle<LMText>> m_dailyBonusTexts;
  engine::Handle<engine::Object> m_incompleteView, m_completeView, m_flames, m_glow;
};

class StageMasteryView : public CasualView {
  COMPONENT(StageMasteryView, CasualView)
 public:
  void Setup(const StageData& stageData);

 private:
  void SetupStones(const StageData& stageData);
  void InitTotalProgressBar(const StageData& stageData);

  std::vector<engine::Handle<StageMasteryStoneView>> m_stoneViews;
  engine::Linked<StageMasteryStoneView> m_totalMasteryStoneView;
  engine::Linked<engine::Image> m_totalProgressBar;
  engine::Handle<engine::Image> m_totalProgressBarEdgeTriangle;
  std::vector<engine::Handle<engine::ParticleSystem>> m_masteryParticleSystems;
  engine::Linked<LMText> m_totalProgressText;
  engine::Handle<LMText> m_stageName;
};
