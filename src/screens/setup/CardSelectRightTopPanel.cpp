#include "screens/setup/CardSelectRightTopPanel.h"

#include "core/LumoraGame.h"
#include "engine/base/Log.h"
#include "screens/setup/CardSelectView.h"
#include "stages/StageData.h"
#include "ui/widgets/Picture.h"

COMPONENT_FIELDS(CardSelectBonusItem, Icon, Number)
COMPONENT_FIELDS(CardSelectRightTopPanel, JackpotView, BonusItemContainer, BonusItemTemplate, LeaderboardView, m_hero)

void CardSelectBonusItem::Setup(const std::string& iconPath, int number) {
  Icon->GetObject().SetActive(false);
  ShowPicture(
      Icon, iconPath, [icon = Icon](bool success) { icon->GetObject().SetActive(success); },
      [](auto& path) { engine::LogError("Error couldn't load: {}", path); });
  UpdateNumber(number);
}

void CardSelectBonusItem::UpdateNumber(int number) {
  const bool isNew = std::exchange(m_number, number) != number;
  Number->SetText(std::to_string(number), false, isNew);
}

void CardSelectRightTopPanel::Setup(CardSelectView& cardSelectView, const StageData& stageData) {
  m_cardSelectView = &cardSelectView;
  const bool hasJackpots = stageData.HasJackpots();
  JackpotView->GetObject().SetActive(hasJackpots);
  LeaderboardView->GetObject().SetActive(!hasJackpots);
  if (hasJackpots) {
    JackpotView->Setup(stageData, 0);
  } else {
    LeaderboardView->Setup(*LumoraGame::Get(), stageData, false);
    ShowPicture(m_hero, stageData.m_assets->stageIntroAssetPath);
  }
  BonusItemTemplate->GetObject().SetActive(false);
  if (!stageData.HasMasteryTiles()) return;
  m_MasteryTileView = engine::Object::Copy(*BonusItemTemplate, BonusItemContainer.Get());
  m_MasteryTileView->GetObject().SetActive(true);
  m_MasteryTileView->Setup("Assets/Bundles/Local/mystery_box.png", 0);
}

void CardSelectRightTopPanel::OnBetChanged() {
  JackpotView->BetTierChanged(m_cardSelectView->GetBetTier());
  if (m_MasteryTileView) m_MasteryTileView->UpdateNumber(m_cardSelectView->MasteryTileCount());
}
