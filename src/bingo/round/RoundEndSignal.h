#pragma once
#include "economy/signals/GameFinishedSignal.h"

class LMGameSummaryData;

// What goals and others are told of a round that was paid.
GameFinishedSignal MakeRoundEndSignal(const LMGameSummaryData& round);
