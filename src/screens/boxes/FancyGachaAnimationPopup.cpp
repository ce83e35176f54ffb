/*
 * Plays the opening of a box as a chain of animator states and deals one card per tap. The start
 * waits for two things, in either order: the popup is fully shown, and the pack's picture has
 * arrived, failed or taken too long. From then on the state hooks drive it: a card is filled while
 * out of sight, counted as dealt when it enters, and the next tap is accepted when that state
 * ends. m_PrizeIndex decides what the card, the deck and the buttons show, and m_pieces carries
 * the dauber counts from card to card.
 */
#include "screens/boxes/FancyGachaAnimationPopup.h"

#include "core/LumoraGame.h"
#include "core/VexoTimer.h"
#include "economy/daubers/Daubers.h"
#include "screens/boxes/GachaStateHooks.h"
#include "ui/sound/LMSoundController.h"
#include "ui/views/CasualViewController.h"

using EventKey = LMSoundEvents::EventKey;

COMPONENT_FIELDS(FancyGachaAnimationPopup, m_Animator, m_PackVis, m_deck, m_DeckRemaining, m_ClickIndicator,
                 m_CardCount, m_skip, m_continue, m_FancyGachaRewardView)

static void Play(EventKey sound) { LumoraGame::Get()->audioController->FireSoundEvent(sound); }

FancyGachaAnimationPopup* FancyGachaAnimationPopup::Create(CasualViewController& controller, const GachaPull& pull,
                                                           const std::string& packURL, VexoImageCacher& images,
                                                           Done hideComplete) {
  auto* popup =
      PopupView::Create<FancyGachaAnimationPopup>("FancyGachaAnimationTemplate", &controller, &controller.GetObject());
  if (!popup) return nullptr;
  popup->Setup(pull, packURL, images, std::move(hideComplete));
  popup->Show();
  return popup;
}

void FancyGachaAnimationPopup::Setup(const GachaPull& pull, const std::string& packURL, VexoImageCacher& images,
                                     Done hideComplete) {
  m_prizes = pull.results;
  // Counts on the inventory already holding the whole box, and takes the granted amounts off again
  // to get the state before the first card: 12 owned with 5 granted starts at 7.
  for (auto& [item, quantity] : GetGrantedItems(pull.finalizedRewards))
    m_pieces[item] = LumoraGame::Get()->m_inventory->QuantityOfItem(item) - quantity;
  m_onHideComplete = std::move(hideComplete);
  images.DownloadImage(packURL, engine::Bind(this, [this](bool success, engine::Sprite sprite) {
                         if (success) m_PackVis->SetSprite(std::move(sprite));
                         StopWaiting();
                       }));
  constexpr float kPatience = 1;  // a picture that comes later takes its place on the pack then
  VexoTimer::SetTimeout(this, kPatience, [this] { StopWaiting(); });
}

void FancyGachaAnimationPopup::StopWaiting() {
  // The download and the timer both end here. Only the first of them gets through, so the later
  // one can't start the animation again.
  if (!std::exchange(m_PackageDoneLoading, true)) TryToStartAnimation();
}

void FancyGachaAnimationPopup::OnShowFinished(Done onShowComplete) {
  m_PopupShowing = true;
  PopupView::OnShowFinished(std::move(onShowComplete));
  TryToStartAnimation();
}

void FancyGachaAnimationPopup::OnHideFinished(Done onHideComplete) {
  // Emptied as it is taken, so the creator is told once at most.
  if (auto onHidden = std::exchange(m_onHideComplete, {})) onHidden();
  PopupView::OnHideFinished(std::move(onHideComplete));
}

void FancyGachaAnimationPopup::TryToStartAnimation() {
  // Called when the waiting ends and when the popup is shown; whichever comes second finds both
  // flags set and goes on.
  if (!m_PackageDoneLoading || !m_PopupShowing) return;
  // The hooks have to be in place before "Visible" sets the motion going. Without this one the
  // first card would stay unfilled and no tap would be accepted.
  m_Animator->GetHook<GachaPackageEnter>()->StateExit = [this] {
    PrepareCard();
    WaitForTap();
  };
  auto& card = *m_Animator->GetHook<GachaPackageGetCard>();
  card.StateEnter = [this] { OnCardEnterStart(); };
  card.StateExit = [this] { WaitForTap(); };
  auto& exit = *m_Animator->GetHook<GachaCardExit>();
  exit.StateEnter = [] { Play(EventKey::OnGachaCardExit); };
  exit.StateExit = [this] { PrepareCard(); };
  ShowDeck();
  m_Animator->SetBool("Visible", true);
  Play(EventKey::OnGachaOpenPack);
}

void FancyGachaAnimationPopup::PrepareCard() {
  auto& game = *LumoraGame::Get();
  // Needs a card left at m_PrizeIndex. After the last one OnPackageTap hides the popup and
  // triggers no further card.
  const auto& prize = m_prizes[m_PrizeIndex];
  for (auto& reward : prize.original) {
    const auto dauber = game.m_daubers->Get(reward.ItemName);
    const int most = dauber ? dauber->PiecesRequiredForMaxLevel() : 0;
    // A dauber that Setup didn't enter starts from the quantity it has now, an unknown item from
    // 0.
    auto& owned = m_pieces.try_emplace(reward.ItemName, dauber ? dauber->GetQuantity() : 0).first->second;
    // The new count stays in m_pieces for the next card of the same dauber. With 8 owned, 5 dealt
    // and 10 at most, this card goes from 8 to 10 and the next one starts at 10. A duplicate
    // leaves the count as it is.
    const int before = std::exchange(owned, prize.isDuplicate ? owned : std::min(owned + reward.GetQuantity(), most));
    m_FancyGachaRewardView->SetupReward(reward, {before, owned}, game);
  }
}

void FancyGachaAnimationPopup::OnCardEnterStart() {
  Play(EventKey::OnGachaCardEnter);
  // From here on the index means the card after the visible one, so the deck shrinks just as a
  // card leaves it.
  ++m_PrizeIndex;
  ShowDeck();
}

void FancyGachaAnimationPopup::ShowDeck() {
  // With 5 prizes and 2 dealt, the first three entries of m_DeckRemaining are visible and the text
  // says x3. When more are left than there are entries, the text alone tells the true number.
  const std::size_t left = m_prizes.size() - m_PrizeIndex;
  m_deck->SetActive(left > 0);
  for (std::size_t card = 0; card < m_DeckRemaining.size(); ++card) m_DeckRemaining[card]->SetActive(card < left);
  m_CardCount->ShowWords("x" + std::to_string(left));
}

void FancyGachaAnimationPopup::WaitForTap() {
  m_waitingForTap = true;
  const bool hasMore = m_PrizeIndex < m_prizes.size();
  m_ClickIndicator->SetActive(hasMore);
  m_skip->SetActive(hasMore);
  m_continue->SetActive(!hasMore);
}

void FancyGachaAnimationPopup::OnPackageTap() {
  // Each wait accepts one tap; taps during the motion are dropped, so they can't trigger a card
  // too early.
  if (!std::exchange(m_waitingForTap, false)) return;
  if (m_PrizeIndex == m_prizes.size()) return SkipButtonTapped();
  m_ClickIndicator->SetActive(false);
  m_Animator->SetTrigger("GetCard");
}
