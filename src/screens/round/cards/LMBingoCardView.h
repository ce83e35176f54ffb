// One card on the screen. Its cells follow the round's card; over them it shows its bingos.
#pragma once
#include "bingo/rules/CardData.h"
#include "engine/draw/Canvas.h"
#include "engine/motion/Animator.h"
#include "screens/round/cards/LMBingoCellView.h"
#include "ui/texts/LMText.h"

class LMCardAreaView;
class LMCardObjectsAnimationController;

class LMBingoCardView : public engine::Component {
  COMPONENT(LMBingoCardView, engine::Component)
 public:
  void Setup(LMCardAreaView& cardArea, IHudMenuViewAudio* audio, CardData& card, float powerupDistributionDelay,
             float columnDelay, bool autoDaub);
  void SetDauberSprite(const engine::Sprite& sprite);
  LMBingoCellView* FindCell(int column, int row) const;

  void OnBallCalled(const BallData& ball, float delay);
  void InterruptBallCall();
  void TriggerHighlightAnimation();
  void OnCardStateChanged();
  void OnJackpotWon();
  void OnPowerupEntranceComplete(LMCardObjectsAnimationController& animations);
  void ShowBestBingoForCelebration();
  void HideBanner();
  void PlayCollectionEventCollectAnimation(engine::Sprite sprite);
  void PlayMasteryCollectAnimation() { PlayCollectionEventCollectAnimation(m_MasteryAsset); }
  void OnCellTouched(CardCellData& cell);

 private:
  void ProcessBingo();
  bool WaitsForPowerup() const;
  void ShowBanner(bool hold);
  void UpdateBingoDaubs();
  void FadeGlow();

  engine::Linked<engine::Image> m_CardImage, m_WonImage;  // the second covers the first once there is a bingo
  engine::Material m_HolofoilCardMaterial{engine::Material::Holofoil};
  float m_ScaleOnJackpotAnimation = 1.5f;
  engine::Linked<engine::Object> m_Celltemplate;
  std::vector<engine::Handle<engine::Object>> m_OrderedColumns;
  engine::Handle<engine::CanvasGroup> m_GlowGroup;
  float m_GlowEffectDuration = 0.5f;
  engine::Handle<engine::Animator> m_Bingoanimation, m_BingoCoinAnim, m_RewardAnimation;
  engine::Handle<LMText> m_BingoTypeText;
  std::vector<std::string> m_BingoTierTexts;  // for 1, 2, 3 ... bingos
  engine::Handle<engine::Image> m_RewardImage;
  engine::Sprite m_MasteryAsset;

  CardData* m_CardData = nullptr;
  engine::Handle<LMCardAreaView> m_CardArea;
  IHudMenuViewAudio* m_audio = nullptr;
  std::vector<engine::Handle<LMBingoCellView>> m_Cells;  // by column, then row
  float m_ColumnDelay = 0, m_powerupDistributionDelay = 0, m_DaubTravelTime = 1;
  int m_totalBingos = 0;  // shown, or about to be
  bool m_autoDaub = false;
  bool m_isBingoHeld = false;  // until the daub that has completed it arrives
};
