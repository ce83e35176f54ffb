#pragma once
#include <vector>

#include "bingo/rules/CardInfo.h"
#include "bingo/rules/GameLogicConfig.h"

// The order in which the planned numbers are called. Without shift weights it stays as it is. A weight above 0 moves
// numbers that complete many bingos, or daub many cells, towards the start, one below 0 towards the end. No number
// comes before its earliest place if that can be helped.
std::vector<int> OrderBalls(std::vector<int> planned, const NumberUse& use, const GameLogicConfig& config,
                            engine::Random& random);
