/*
 * Draws the shadow cards out of the planned cards in three steps: choose indices, take those cards
 * out, and put them back at spread places. The cards change places, but none is added or lost.
 */
#include "spare/ShadowCards.h"

#include <algorithm>
#include <functional>

#include "engine/base/Log.h"

std::vector<int> ConfigureShadowCards(std::vector<CardInfo>& cards, int masteryTileCount, int cardsPerShadow,
                                      int shadowCardThreshold, engine::Random& random) {
  std::vector<int> withBingo, without, chosen;
  for (int i = 0; i < int(cards.size()); ++i) {
    (cards[i].bingos.m_finalBingoCount > 0 ? withBingo : without).push_back(i);
  }
  for (int i = 0; i < masteryTileCount; ++i) {
    // A threshold of 70 lets 71 to 99 ask for a bingo. When the wanted group is empty the other
    // one serves.
    const bool wantsBingo = random.Int(1, 100) > shadowCardThreshold;
    auto& source = (wantsBingo && !withBingo.empty()) || without.empty() ? withBingo : without;
    if (source.empty()) break;
    const auto pick = source.begin() + random.Int(0, int(source.size()));
    chosen.push_back(*pick);
    source.erase(pick);
  }

  // Highest index first, so that erasing a card doesn't shift those still to be taken.
  std::sort(chosen.begin(), chosen.end(), std::greater());
  std::vector<CardInfo> shadows;
  for (int index : chosen) {
    shadows.push_back(std::move(cards[index]));
    cards.erase(cards.begin() + index);
  }
  std::vector<int> places;
  int from = 0;
  for (auto& shadow : shadows) {
    // With four cards per shadow the first lands at 0 to 2 and the second at 4 to 6. Later ones go
    // in behind, so the places noted earlier stay true.
    int place = random.Int(from, from + cardsPerShadow - 1);
    if (place > int(cards.size())) {
      engine::LogError("Too many shadowCards for the combination of total cards and cardsPerShadow");
      place = int(cards.size());
    }
    cards.insert(cards.begin() + place, std::move(shadow));
    places.push_back(place);
    from += cardsPerShadow;
  }
  return places;
}
