#pragma once
#include "bingo/rules/CardInfo.h"
#include "bingo/rules/LMGameLogicConfig.h"

// Picks a planned card for each mastery tile of the round, cards without a bingo rather than others, and spreads them
// over the round: one in every `m_cardsPerShadow` cards. Answers where they are now.
std::vector<int> ConfigureShadowCards(std::vector<CardInfo>& cards, const LMGameLogicConfig& config,
                                      engine::Random& random);
