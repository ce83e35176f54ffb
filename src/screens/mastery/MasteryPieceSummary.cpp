#include "screens/mastery/MasteryPieceSummary.h"

#include <fmt/format.h>

#include "stages/StageMastery.h"
#include "ui/widgets/Picture.h"

COMPONENT_FIELDS(MasteryPieceSummary, m_pieceImage, m_earnedText, m_progressText, m_progressBar)

static constexpr engine::Color kNothing{0.6f, 0.65f, 0.8f, 1};

void MasteryPieceSummary::Setup(int totalPieces, int currentPieces, const MasteryTierProgressData* progress,
                                const std::string& dauberPath) {
  m_totalPieces = totalPieces;
  m_currentPieces = currentPieces;
  m_countedPieces = 0;
  m_countedPiecesMax = progress ? progress->totalPieces : 0;
  m_delta = progress ? progress->totalPieces - progress->extraPieces : 0;
  m_extraPieceCoins = progress ? progress->GetCoinPerExtraPiece() : 0;
  ShowPicture(m_pieceImage, dauberPath);
  Refresh(false);
}

void MasteryPieceSummary::Refresh(bool bounce) {
  const int shown = m_currentPieces - std::max(0, m_delta - m_countedPieces);
  m_earnedText->SetText(fmt::format("x{}", m_countedPieces), false, bounce);
  m_earnedText->SetColor(m_countedPieces > 0 ? engine::Color() : kNothing);
  m_progressText->SetText(fmt::format("{}/{}", shown, m_totalPieces), false, bounce);
  m_progressBar->SetValue(m_totalPieces < 1 ? 0 : float(shown) / float(m_totalPieces));
}

bool MasteryPieceSummary::CountUp() { return ++m_countedPieces > m_delta; }

void MasteryPieceSummary::SetCountToMax() {
  m_countedPieces = m_countedPiecesMax;
  Refresh(true);
}
