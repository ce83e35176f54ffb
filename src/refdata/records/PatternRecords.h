// The shapes that win, and how often cards get them.
#pragma once
#include "refdata/records/BaseEntityDocument.h"

struct RDBingoPattern : BaseEntityDocument {
  // Every text is one whole placement of the shape: five rows of X and O, joined by commas.
  std::vector<std::string> pattern;
  std::string displayName;
  JSON_LISTED_FROM(BaseEntityDocument)
};

// Positions of cards rather than of cells. Loaded, not read.
struct RDCardPattern : BaseEntityDocument {
  std::vector<std::string> pattern;
  JSON_LISTED_FROM(BaseEntityDocument)
};

struct RDBingoRateConfig : BaseEntityDocument {
  int maxLevel = 1;               // inclusive; the row with the smallest one that fits the player counts
  std::vector<float> bingoRates;  // the shares of cards with one, two, three and four bingos
  JSON_LISTED_FROM(BaseEntityDocument)
};
