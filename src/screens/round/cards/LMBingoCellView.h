// A cell of a card: its number, the light of a call, the daub, and the tile with its rewards.
#pragma once
#include "bingo/rules/CardCellData.h"
#include "core/Routine.h"
#include "engine/draw/Text.h"
#include "screens/round/cards/CellRewardView.h"
#include "ui/sound/IHudMenuViewAudio.h"

class LMBingoCardView;

class LMBingoCellView : public engine::Component {
  COMPONENT(LMBingoCellView, engine::Component)
  HANDLERS(LMBingoCellView, ManualTappedCell)
 public:
  void Setup(CardCellData& cell, IHudMenuViewAudio* audio, float columnDelay, bool autoDaub,
             LMBingoCardView& parentCard);
  void SetDauberSprite(engine::Sprite sprite);

  void ManualTappedCell();  // the player's finger is on it
  void CellNumberCalled(float delay);
  void InterruptCellCalled() { m_cellHighlightInterrupt = true; }
  void OnCellStateChanged();
  void DaubCell(bool fireSound);
  bool HasMark() const { return m_DauberObject->IsActive(); }
  void OnCellBingoed(int level);  // 1 to 3: on a card with so many bingos; 4: a bingo by itself, or the card's fourth

  void OnCellRewardAdded();
  void AddRewardToCell(const std::shared_ptr<const CardCellReward>& reward);
  bool NeedsPowerupDaubAnimation() { return std::exchange(m_NeedsPowerupDaub, false); }  // true once
  CardCellData& GetCell() const { return *m_CellData; }

 private:
  static Routine ShowCall(LMBingoCellView* cell, float delay);
  static Routine DaubAfter(LMBingoCellView* cell, float delay);
  void SetCallIndicator(bool visible);
  void Collect(CardCellReward::ActivationType kind);

  engine::Linked<engine::Object> m_CallIndicator, m_DauberObject;
  engine::Linked<engine::Text> m_CellNumberText;
  engine::Color m_calledNumberColor, m_numberColor;
  engine::Linked<engine::Image> m_dauberImage;
  engine::Template m_cellRewardTemplate;
  engine::Sprite BingoSingle, BingoDouble, BingoTriple, InstantBingo;

  CardCellData* m_CellData = nullptr;
  IHudMenuViewAudio* m_audio = nullptr;
  engine::Handle<LMBingoCardView> m_parentCard;
  engine::Handle<CellRewardView> m_rewardView;  // made with the first reward
  std::vector<std::shared_ptr<const CardCellReward>> m_existingRewards;
  float m_columnDelay = 0;
  bool m_usesAutoDaub = false, m_NeedsPowerupDaub = false, m_isCellBingoDaubed = false;
  bool m_cellHighlightInterrupt = false;
};
