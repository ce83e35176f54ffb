/*
 * Passes what happens in a round on to the card views, at once or after a wait. With auto-daub on,
 * changed cells and cards are held as pointers and handed over by a Delivery, a timer with an
 * interrupt flag that OnFrame steps; the glow before a call runs the same way. Column sounds and
 * the total win wait on VexoTimer instead. SetArtAssetData and Setup must come before
 * PrepareCardArea, which builds the views from their delays and cards. Until then a lookup of a
 * card or cell gives null and the event passes the views by.
 */
#include "screens/round/cards/LMCardAreaView.h"

#include "bingo/round/LMGameLogicConfig.h"
#include "core/CasualGame.h"
#include "core/VexoTimer.h"
#include "ui/widgets/Picture.h"

using engine::Bind;
using EventKey = LMSoundEvents::EventKey;

COMPONENT_FIELDS(LMCardAreaView, m_Cardtemplate, m_LargeCardtemplate, m_SmallCardtemplate, m_DeadCardtemplate,
                 m_ThreeByFiveGrid, m_TwoByTwoGrid, m_TotalWinText, m_WinningsAnimation, m_BottomBar)

// ---------- set up

void LMCardAreaView::SetArtAssetData(const LMGameLogicConfig& gameConfig) {
  const auto& mode = *gameConfig.m_stage->m_mode;
  m_perBallDelay = mode.perBallDelay;
  m_powerupStagger = mode.powerupStagger;
  m_perColumnDelay = mode.perColumnDelay;
  m_CardResponseDelay = mode.cardResponseDelay;
  m_ballCallCount = gameConfig.m_numBallsPerCall;
  ShowPicture(m_BottomBar, gameConfig.m_stage->m_assets->stageSeperator);
}

void LMCardAreaView::Setup(const std::vector<std::unique_ptr<CardData>>& cards, float callInterval,
                           IRoundView& gameView, IHudMenuViewAudio* audio) {
  m_cards.clear();
  // Plain pointers: the caller's unique_ptrs keep owning the cards, which must outlive their use
  // here.
  for (auto& card : cards) m_cards.push_back(card.get());
  m_callInterval = callInterval;
  m_gameView = &gameView;
  m_audio = audio;
}

void LMCardAreaView::PrepareCardArea(bool autoDaub) {
  m_autoDaub = autoDaub;
  const bool hasMany = m_cards.size() > 4;
  m_ActiveGrid = hasMany ? m_ThreeByFiveGrid : m_TwoByTwoGrid;
  (hasMany ? m_TwoByTwoGrid : m_ThreeByFiveGrid)->GetObject().SetActive(false);
  // One or two cards take the large template, three or four m_Cardtemplate, five or more the small
  // one.
  const auto& look = hasMany ? m_SmallCardtemplate : m_cards.size() > 2 ? m_Cardtemplate : m_LargeCardtemplate;
  m_BingoCardViews = m_ActiveGrid->SetupGrid(int(m_cards.size()), *look, *m_DeadCardtemplate);
  for (std::size_t i = 0; i < m_BingoCardViews.size(); ++i) {
    // Card 7 in a grid of five columns stands in column 2, so 0.5 seconds per column make a delay
    // of 1 second for it. Cards in the same column share their delays.
    const float column = float(int(i) % m_ActiveGrid->GetColumnCount());
    m_BingoCardViews[i]->Setup(*this, m_audio, *m_cards[i], m_powerupStagger * column, m_perColumnDelay * column,
                               autoDaub);
  }
}

void LMCardAreaView::SetDauberSprite(const engine::Sprite& sprite) {
  for (auto& card : m_BingoCardViews) card->SetDauberSprite(sprite);
}

// ---------- what comes later

void LMCardAreaView::Start(Delivery& delivery, void (LMCardAreaView::*deliver)()) {
  const float wait = GetResponseTime();
  delivery.delay.reset();
  // A timer made without time left would be dropped without calling back, so a wait of zero has to
  // deliver here.
  if (wait <= 0) return (this->*deliver)();
  delivery.delay.emplace(wait, Bind(this, [this, deliver] { (this->*deliver)(); }));
}

void LMCardAreaView::Step(Delivery& delivery, float seconds) {
  // The flag is taken only while something is pending. Otherwise it stays set and makes the next
  // delivery fire on its first step.
  if (delivery.delay) StepTimer(delivery.delay, seconds, std::exchange(delivery.interrupt, false));
}

void LMCardAreaView::OnFrame(float seconds) {
  // Cells go before cards, so when both waits end in one frame the daubs are told before the
  // bingos.
  for (auto* delivery : {&m_daubDelay, &m_highlightDelay, &m_cardDataDelay}) Step(*delivery, seconds);
}

void LMCardAreaView::OnCallInterrupted() {
  // This just sets marks; the pending deliveries fire in the next OnFrame.
  for (auto* delivery : {&m_daubDelay, &m_highlightDelay, &m_cardDataDelay}) delivery->interrupt = true;
  for (auto& card : m_BingoCardViews) card->InterruptBallCall();
}

// ---------- calls

void LMCardAreaView::QueueCardHighlights() { Start(m_highlightDelay, &LMCardAreaView::ShowCallGlow); }

void LMCardAreaView::ShowCallGlow() {
  for (auto& card : m_BingoCardViews) card->TriggerHighlightAnimation();
}

void LMCardAreaView::OnBallCalled(std::span<const BallData> balls) {
  if (balls.empty()) return engine::LogWarning("Invalid ball data");
  // The balls of one call follow each other: at 0.8 seconds per ball the third one gets a delay of
  // 1.6.
  for (auto& card : m_BingoCardViews)
    for (std::size_t i = 0; i < balls.size(); ++i) card->OnBallCalled(balls[i], m_perBallDelay * float(i));
  if (!m_audio || !m_ActiveGrid) return;
  // With a response time of 2.1 seconds and 0.5 per column, column 3 sounds after 3.6.
  for (int column = 0; column < m_ActiveGrid->GetColumnCount(); ++column)
    VexoTimer::SetTimeout(this, GetDaubDelayByColumn(column), [this] { PlaySound(EventKey::OnColumnDaubPass); });
}

// ---------- cells

LMBingoCardView* LMCardAreaView::FindCard(int cardIndex) const {
  // The range check also covers events that come before the views are made.
  return cardIndex >= 0 && cardIndex < int(m_BingoCardViews.size()) ? m_BingoCardViews[std::size_t(cardIndex)].Get()
                                                                    : nullptr;
}

LMBingoCellView* LMCardAreaView::FindCellView(const CardCellData& cell) const {
  auto* card = FindCard(cell.m_cardIndex);
  return card ? card->FindCell(cell.m_column, cell.m_row) : nullptr;
}

void LMCardAreaView::OnCellStateChanged(CardCellData& cell) {
  // Without auto-daub the player's own tap needs an answer at once, and a free daub doesn't wait
  // for a call either.
  if (!m_autoDaub || cell.m_cellState == CellState::FreeDaub) {
    if (auto* view = FindCellView(cell)) view->OnCellStateChanged();
    return;
  }
  m_heldCellData.push_back(&cell);
  // The first cell starts the wait and later ones join it, so a steady stream of changes can't
  // push the delivery back.
  if (!m_daubDelay.delay) Start(m_daubDelay, &LMCardAreaView::DeliverCells);
}

void LMCardAreaView::DeliverCells() {
  // The list is emptied before the views are told, so a cell that changes meanwhile lands in a new
  // list and not in the one being walked.
  for (auto* cell : std::exchange(m_heldCellData, {}))
    if (auto* view = FindCellView(*cell)) view->OnCellStateChanged();
}

void LMCardAreaView::OnCellRewardAdded(CardCellData& cell) {
  if (auto* view = FindCellView(cell)) view->OnCellRewardAdded();
}

void LMCardAreaView::OnPowerupEntranceComplete(LMCardObjectsAnimationController& animations) {
  for (auto& card : m_BingoCardViews) card->OnPowerupEntranceComplete(animations);
}

// ---------- bingos

void LMCardAreaView::OnCardStateChanged(CardData& card) {
  if (!m_autoDaub) return DeliverCard(card);
  m_heldCardData.push_back(&card);
  // An interrupt left over from before must not cut short the wait that starts now.
  m_cardDataDelay.interrupt = false;
  // Unlike with cells, each change starts the wait anew: with 2.1 seconds, changes at 0 and at 1
  // are both delivered at 3.1.
  Start(m_cardDataDelay, &LMCardAreaView::DeliverCards);
}

void LMCardAreaView::DeliverCards() {
  for (auto* card : std::exchange(m_heldCardData, {})) DeliverCard(*card);
}

void LMCardAreaView::DeliverCard(CardData& card) {
  if (auto* view = FindCard(card.m_cardIndex)) view->OnCardStateChanged();
  // The bonus follows the card's data, so it is queued even when no view shows the card.
  if (m_gameView) m_gameView->QueueUpClickableBonus(card.GetBingoCount());
}

void LMCardAreaView::OnJackpotWon(CardCellData& cell) {
  if (auto* card = FindCard(cell.m_cardIndex)) card->OnJackpotWon();
}

// ---------- the winnings

// Waits until the cards have shown what they won.
void LMCardAreaView::UpdateTotalWinText(int total) {
  if (total <= 0 || !m_TotalWinText) return;
  m_currentWinTotal = total;
  // One timer serves all totals that arrive while it runs. It reads the field when it fires, so
  // after 50 and then 80 just 80 is shown.
  if (std::exchange(m_hasWinTimer, true)) return;
  const int columns = m_ActiveGrid ? m_ActiveGrid->GetColumnCount() : 0;
  // Long enough for the balls and the columns of a call: one ball at 0.8 and five columns at 0.5
  // make 3.3 seconds.
  VexoTimer::SetTimeout(this, m_perBallDelay * float(m_ballCallCount) + m_perColumnDelay * float(columns), [this] {
    m_hasWinTimer = false;
    ShowTotalWin(m_currentWinTotal);
  });
}

void LMCardAreaView::ShowTotalWin(int total) {
  if (total <= 0 || !m_TotalWinText) return;
  // Stored here too, so that a timer still running doesn't bring back an older total.
  m_currentWinTotal = total;
  m_TotalWinText->SpinToValue(total, true, 0, Bind(this, [this] { OnCoinRollUpStart(); }),
                              Bind(this, [this] { OnCoinRollUpEnd(); }));
}

void LMCardAreaView::ClearTotalWin() {
  if (m_TotalWinText) m_TotalWinText->SpinToValue(0, false);
}

void LMCardAreaView::OnCoinRollUpStart() { PlaySound(EventKey::OnCoinRollUp); }

void LMCardAreaView::OnCoinRollUpEnd() {
  // Stopping goes straight to the audio, since PlaySound does nothing while the view is hiding and
  // the roll-up sound must end even then.
  if (m_audio) m_audio->StopSoundEvent(EventKey::OnCoinRollUp);
  PlaySound(EventKey::OnCoinRollUpComplete);
}

void LMCardAreaView::BeginEndRoundCelebration() {
  PlaySound(EventKey::OnRoundEndCelebrate);
  for (auto& card : m_BingoCardViews) card->ShowBestBingoForCelebration();
}

void LMCardAreaView::HideBanners() {
  for (auto& card : m_BingoCardViews) card->HideBanner();
}

void LMCardAreaView::AnimateWinningsBar() {
  if (m_WinningsAnimation) m_WinningsAnimation->SetTrigger("CelebrateWinnings");
}

void LMCardAreaView::PlaySound(EventKey key) const {
  if (m_audio && GetState() != ViewState::Hiding) m_audio->FireSoundEvent(key);
}
