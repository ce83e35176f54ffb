// A surprise box: for its price the player draws so many times, each time from one of its tiers of prizes.
#pragma once
#include <vector>

#include "engine/base/DateTime.h"
#include "refdata/records/GachaRecords.h"
#include "refdata/rewards/Reward.h"

class CasualGame;
class MetadataItem;
struct RewardGroup;

// One draw. Its quantities are drawn as well: what is shown is what was granted.
struct GachaRollResult {
  bool isDuplicate = false;      // the box refused what was drawn, and gives something else
  std::vector<Reward> rewards;   // for the player
  std::vector<Reward> original;  // as drawn
};

// What a box may hold, and how likely it is.
struct GachaMember {
  Reward reward;
  float weight = 0;
};

class GachaBox {
 public:
  using Rolls = std::vector<GachaRollResult>;
  using Tier = RDGachaBox::GachaPrizeTier;
  GachaBox(CasualGame& game, std::shared_ptr<const RDGachaBox> record) : m_gachaBox(std::move(record)), m_game(game) {}
  virtual ~GachaBox() = default;
  const std::shared_ptr<const RDGachaBox> m_gachaBox;
  const std::string& reference() const { return m_gachaBox->reference; }

  virtual bool CanPurchase() const;
  virtual Rolls MakeGachaPull();  // all draws for one price, in a random order; nothing is paid or granted
  std::vector<GachaMember> GetPossibleRewards() const;  // the rarest first
  bool PassesUserSegmentsCheck() const;

  // ---------- a free pull now and then, for boxes that use it
  int GetLastPullEpochSeconds() const;
  void UpdateLastPullTime(int epochSeconds);
  void ResetPullTime() { UpdateLastPullTime(0); }  // the next one is free at once
  int GetNextPullEpochSeconds() const;
  engine::DateTime GetNextPullDate() const;  // never comes for other boxes
  bool IsFreePullAvailable() const;
  engine::TimeSpan CooldownTimeRemaining() const;
  int GetBuyoutCost() const;  // of not waiting
  bool HasAdViews() const;    // a video would shorten the wait
  void ReducePullCooldown();  // for a watched one

 protected:
  // Whether the player may still be given an item; a tier's other reward takes its place.
  virtual bool CanAwardItem(const std::string& /*item*/, const Rolls& /*before*/) const { return true; }
  virtual std::optional<GachaRollResult> MakeSingleRoll(const Tier& tier, const Rolls& before) const;

 private:
  const Tier& DrawTier() const;
  std::optional<RewardGroup> FindGroup(const std::string& reference) const;
  std::shared_ptr<MetadataItem> FreePulls() const;

  CasualGame& m_game;
};
