// The games that follow a round whose bonus meter filled up.
#pragma once
#include "refdata/records/BaseEntityDocument.h"
#include "refdata/records/Ref.h"

struct RDBonusGame;
template <>
inline constexpr std::string_view kRecordName<RDBonusGame> = "RDBonusGame";  // of several tables

struct RDBonusGame : BaseEntityDocument {
  enum class BonusGameType : std::int32_t { None = -999, PrizeWheel = 0, FiftyFifty = 1 };

  Ref<Art> m_helpScreenAsset;
  BonusGameType GameType{};  // carried, not read: the table a record stands in decides what it is
  JSON_LISTED_FROM(BaseEntityDocument)

  virtual ~RDBonusGame() = default;
  virtual BonusGameType BonusType() const { return BonusGameType::None; }
};
JSON_ENUM(RDBonusGame::BonusGameType, None, PrizeWheel, FiftyFifty)

struct RDPrizeWheel : RDBonusGame {
  Ref<RDRewardGroup> m_prizeSetRef;
  JSON_LISTED_FROM(RDBonusGame)
  BonusGameType BonusType() const override { return BonusGameType::PrizeWheel; }
};

struct RDFiftyFifty : RDBonusGame {
  std::vector<float> m_colorMatchChance;  // 0 to 1, the n-th for the n-th spin
  std::vector<float> m_multipliers;
  std::vector<int> m_multiplierWeights;  // as many as there are multipliers
  float m_modifierMultiplier = 0;        // applied to every multiplier
  JSON_LISTED_FROM(RDBonusGame)
  BonusGameType BonusType() const override { return BonusGameType::FiftyFifty; }
};

// The older form of a reward group, which the bonus round still opens.
struct RDMysteryBoxItem : BaseEntityDocument {
  Ref<RDRewardGroup> rewardGroup;
  JSON_LISTED_FROM(BaseEntityDocument)
};
