// One stone's new pieces after a round, counted one by one. The bar begins at what the player held before; pieces that
// the stone has no more room for are paid in coins.
#pragma once
#include <string>

#include "engine/draw/Image.h"
#include "engine/scene/SceneFile.h"
#include "engine/ui/Slider.h"
#include "ui/texts/LMText.h"

struct MasteryTierProgressData;

class MasteryPieceSummary : public engine::Component {
  COMPONENT(MasteryPieceSummary, engine::Component)
 public:
  // The progress is what the round brought; none: nothing.
  void Setup(int totalPieces, int currentPieces, const MasteryTierProgressData* progress,
             const std::string& dauberPath);
  void Refresh(bool bounce);
  bool CountUp();  // whether the piece just counted was one too many
  bool IsCountDone() const { return m_countedPieces >= m_countedPiecesMax; }
  void SetCountToMax();
  int GetUncountedExtraPieces() const { return m_countedPiecesMax - std::max(m_countedPieces, m_delta); }
  int GetExtraPieceCoins() const { return m_extraPieceCoins; }

 private:
  engine::Handle<engine::Image> m_pieceImage;
  engine::Linked<LMText> m_earnedText, m_progressText;
  engine::Linked<engine::Slider> m_progressBar;
  int m_totalPieces = 0, m_currentPieces = 0;
  int m_countedPieces = 0, m_countedPiecesMax = 0;
  int m_delta = 0;  // those that found room
  int m_extraPieceCoins = 0;
};
