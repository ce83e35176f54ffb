#include "screens/setup/CardSelectRightTopPanel.h"

#include "assets/VexoResourceManager.h"
#include "core/LumoraGame.h"
#include "engine/base/Log.h"
#include "screens/setup/CardSelectView.h"
#include "stages/StageData.h"

void CardSelectBonusItem::Setup(const std::string& iconPath, int number) {
  Icon->GetObject().SetActive(false);
  LumoraGame::Get()->Resources()->LoadSprite(iconPath,
                                             engine::Bind(this, [this, iconPath](bool success, engine::Sprite sprite) {
                                               if (!success)
                                                 return engine::LogError("Error couldn't load: {}", iconPath);
                                               Icon->SetSprite(std::move(sprite));
                                               Icon->GetObject().SetActive(true);
                                             }));
  UpdateNumber(number);
}

void CardSelectBonusItem::UpdateNumber(int number) {
  const bool isNew = std::exchange(m_number, number) != number;
  Number->SetText(std::to_string(number), false, isNew);
}

void CardSelectRightTopPanel::Setup(CardSelectView& cardSelectView, const StageData& stageData) {
  m_cardSelectView = &cardSelectView;
  const bool hasJackpots = !stageData.GetJackpots().empty();
  JackpotView->GetObject().SetActive(hasJackpots);
  m_welcome->SetActive(!hasJackpots);
  if (hasJackpots) {
    JackpotView->Setup(stageData, 0);
  } else {
    LumoraGame::Get()->Resources()->LoadSprite(stageData.m_assets->stageIntroAssetPath,
                                               engine::Bind(this, [this](bool success, engine::Sprite sprite) {
                                                 if (success) m_hero->SetSprite(std::move(sprite));
                                               }));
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
