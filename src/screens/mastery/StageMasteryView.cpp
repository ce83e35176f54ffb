#include "screens/mastery/StageMasteryView.h"

#include <algorithm>
#include <fmt/format.h>

#include "core/CasualGame.h"
#include "economy/inventory/InventoryController.h"
#include "economy/items/RewardTables.h"
#include "engine/base/Log.h"
#include "screens/mastery/MasteryMeter.h"
#include "stages/StageData.h"
#include "ui/colors/ColorHelper.h"
#include "ui/widgets/Picture.h"

COMPONENT_FIELDS(StageMasteryStoneView, m_fillImage, m_emptyImage, m_piecesText, m_piecesBar, m_dailyBonusTexts,
                 m_incompleteView, m_completeView, m_flames, m_glow)
COMPONENT_FIELDS(StageMasteryView, m_stoneViews, m_totalMasteryStoneView, m_totalProgressBar,
                 m_totalProgressBarEdgeTriangle, m_masteryParticleSystems, m_totalProgressText, m_stageName)

void StageMasteryView::Setup(const StageData& stageData) {
  if (m_stageName) m_stageName->SetText(stageData.m_stage->name, true);
  SetupStones(stageData);
  InitTotalProgressBar(stageData);
}

static int GetDailyBonus(const StageMastery::MasteryObject& object) {
  const auto group = CasualGame::Get()->m_rewardGroups->Get(object.tier.completionReward);
  return group && !group->Rewards.empty() ? group->Rewards.front().GetQuantity() : 0;
}

void StageMasteryView::SetupStones(const StageData& stageData) {
  constexpr const char* kHardcoded =
      "Stone Mastery system is hardcoded to support 6 objects (5 stones and 1 final mastery)";
  auto& objects = stageData.m_stageMastery.m_masteryObjects;
  if (m_stoneViews.size() != 5) engine::LogError("{}. Make sure you've connected 5 stone views.", kHardcoded);
  if (objects.size() != 6) engine::LogError("{} but has received a different amount from stage data.", kHardcoded);
  for (std::size_t i = 0; i < objects.size(); ++i) {
    auto& [item, tier] = objects[i];
    const int dailyBonus = GetDailyBonus(objects[i]);
    if (tier.rarity == StageMastery::ItemRarity::Mastery) {
      m_totalMasteryStoneView->Setup(tier.rarity, stageData.m_stageMastery.GetStageMastery(), dailyBonus);
    } else if (i < m_stoneViews.size() && m_stoneViews[i]) {
      const int held = CasualGame::Get()->m_inventory->QuantityOfItem(item);
      m_stoneViews[i]->Setup(tier.rarity, std::min(held, tier.totalPieces), tier.totalPieces, dailyBonus);
    }
  }
}

void StageMasteryView::InitTotalProgressBar(const StageData& stageData) {
  const float progress = stageData.m_stageMastery.GetStageMastery();
  FillAcross(m_totalProgressBar->GetObject(), progress);
  PaintMeter(ColorHelper::HexToRGB(stageData.m_assets->stagePrimaryColorHex), progress, *m_totalProgressBar,
             m_totalProgressBarEdgeTriangle, m_masteryParticleSystems);
  m_totalProgressText->ShowWords(fmt::format("{:.2f}%", progress * 100));
}

// ---------- one stone

void StageMasteryStoneView::Setup(StageMastery::ItemRarity rarity, int collectedPieces, int totalPieces,
                                  int dailyBonusAmount) {
  const float progress = totalPieces > 0 ? float(collectedPieces) / float(totalPieces) : 0;
  if (m_piecesText) m_piecesText->ShowWords(fmt::format("{}/{}", collectedPieces, totalPieces));
  if (m_piecesBar) FillAcross(*m_piecesBar, progress);
  Setup(rarity, progress, dailyBonusAmount);
}

void StageMasteryStoneView::Setup(StageMastery::ItemRarity rarity, float progress, int dailyBonusAmount) {
  for (auto& text : m_dailyBonusTexts)
    if (text) text->ShowNumber(dailyBonusAmount);
  for (auto& image : {m_fillImage, m_emptyImage}) ShowPicture(image, std::string(RDStage::MasteryStoneImage(rarity)));
  m_fillImage->SetFill(progress);
  const bool isComplete = progress >= 1;
  if (m_incompleteView) m_incompleteView->SetActive(!isComplete);
  for (auto* part : {&m_completeView, &m_flames, &m_glow})
    if (*part) (*part)->SetActive(isComplete);
}
