#pragma once
#include "bingo/rules/CardInfo.h"

// Picks a planned card for each mastery tile of the round, and spreads them over the round: one in every
// `cardsPerShadow` cards. A card without a bingo goes first, unless a draw from 1 to 99 is above the threshold. Answers
// where they are now.
std::vector<int> ConfigureShadowCards(std::vector<CardInfo>& cards, int masteryTileCount, int cardsPerShadow,
                                      int shadowCardThreshold, engine::Random& random);
