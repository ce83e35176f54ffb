#include "screens/store/LoyaltyCardView.h"

#include <algorithm>
#include <limits>

#include "bonuses/stamps/LoyaltyCards.h"
#include "core/LumoraGame.h"
#include "economy/items/ItemController.h"
#include "refdata/Features.h"
#include "screens/base/BoughtPopup.h"
#include "screens/base/LMCasualViewController.h"
#include "store/catalogue/Stores.h"
#include "ui/texts/CountDownTimer.h"
#include "ui/texts/TextHelper.h"

COMPONENT_FIELDS(LoyaltyCardView, m_stampTemplate, m_stampContainer, m_timeText, m_prize, m_prizeText, m_sumText,
                 m_collectButton)

static std::shared_ptr<LoyaltyCard> FindCard(LumoraGame& game) {
  return game.m_features->GetValue("loyalty_card") ? game.m_loyaltyCards->Get(LoyaltyCard::LOYALTY_CARD_REFERENCE)
                                                   : nullptr;
}

static float FindLowestPrice(LumoraGame& game) {
  constexpr float kNone = std::numeric_limits<float>::max();
  float lowest = kNone;
  for (auto& store : game.m_stores->GetAllStores())
    for (auto& item : store->items)
      if (item->cost() > 0) lowest = std::min(lowest, item->cost());  // without a price nobody can buy it
  return lowest == kNone ? 0 : lowest;
}

void LoyaltyCardView::Setup(LumoraGame& game, std::function<void()> onPaid) {
  m_game = &game;
  m_onPaid = std::move(onPaid);
  const auto card = FindCard(game);
  GetObject().SetActive(card != nullptr);
  if (!card) return;
  m_lowestPrice = FindLowestPrice(game);
  for (int place = 0; place < std::min(card->GetRequiredStamps(), 10); ++place)
    m_stamps.push_back(engine::FindInScope(*engine::Object::Copy(*m_stampTemplate, m_stampContainer.Get()), "Full"));
  Refresh();
}

void LoyaltyCardView::OnFrame(float seconds) {
  m_untilRefresh -= seconds;
  if (m_untilRefresh <= 0) Refresh();
}

void LoyaltyCardView::Refresh() {
  m_untilRefresh = 0.5f;
  const auto card = m_game ? FindCard(*m_game) : nullptr;
  if (!card) return;
  for (std::size_t place = 0; place < m_stamps.size(); ++place)
    m_stamps[place]->SetActive(int(place) < card->GetTotalStamps());
  m_timeText->ShowWords(
      CountDownTimer::FormatBriefly(engine::TimeSpan::Seconds(card->GetExpiry() - m_game->GetTime())));
  m_prizeText->ShowWords(TextHelper::AddThousandsSeperators(card->GetLeastPrize(m_lowestPrice)) + "+");
  if (card->CanRedeem()) m_sumText->ShowNumber(card->GetRewards().Rewards.front().GetQuantity());
  m_prize->SetActive(!card->CanRedeem());
  m_collectButton->SetActive(card->CanRedeem());
}

void LoyaltyCardView::OnCollectClicked() {
  auto* screen = GetObject().GetInParents<LMCasualViewController>();
  const auto card = FindCard(*m_game);
  if (card && card->CanRedeem() && !screen->CheckRoomFor(card->GetRewards())) return;
  const auto paid = card ? card->RedeemCard() : std::nullopt;
  Refresh();
  if (!paid) return;
  std::vector<BoughtThing> things;
  for (auto& [item, quantity] : GetGrantedItems(*paid))
    things.push_back({"store/coins-4", m_game->m_items->Get(item)->SmallImage(), quantity});
  BoughtPopup::Create(screen, &screen->GetObject(), things, {.title = "Loyalty Card", .text = ""}, m_onPaid);
}
