/*
 * Answers what one stage offers this player right now, by laying the modifier in force over the
 * stage's fixed records and adding the player's level and the events. The plain getters go through
 * Modified, which asks GetGameModifier again on each call, so nothing here may be held on to
 * across an event's start or end. Bets build on one another: the minimum for a round gives the
 * minimum for a card, from which GetValidBetTiers makes the amounts that the largest and lowest
 * are picked from.
 */
#include "stages/StageData.h"

#include <algorithm>
#include <cmath>

#include "assets/AssetBundleController.h"
#include "core/LumoraGame.h"
#include "economy/inventory/InventoryController.h"
#include "economy/items/RewardTables.h"
#include "engine/base/Log.h"
#include "engine/base/Numbers.h"
#include "events/modifiers/GameModifierEvents.h"
#include "events/modifiers/GameModifiers.h"
#include "refdata/Features.h"
#include "refdata/GameSettings.h"
#include "stages/StageEvents.h"
#include "stages/jackpots/JackpotsController.h"
#include "stages/machines/PowerupSlots.h"

// The tutorial goes before any event: with the feature on, 0 games played gives the first modifier
// and 1 the second, and the event is not looked at. From 2 games on, or with the feature off, the
// stage's event decides.
std::shared_ptr<const GameModifier> StageData::GetGameModifier() const {
  if (m_game.m_features->GetValue("rigged_first_rounds")) {
    const int played = m_game.m_inventory->QuantityOfItem("games_played");
    if (played == 0) return m_game.m_gameModifiers->Get("tutorial1_game_modifier");
    if (played == 1) return m_game.m_gameModifiers->Get("tutorial2_game_modifier");
  }
  const auto event = m_game.m_gameModifierEvents->GetEventForStage(reference());
  return event ? event->m_gameModifier : nullptr;
}

RDBonusGame::BonusGameType StageData::bonusGameType() const {
  return Modified(&RDGameModifier::bonusGameType, m_stage->bonusGameType);
}
// Modified returns the type of its second argument, so the record's text is made a std::string
// before it is passed.
std::string StageData::clickable() const {
  return Modified(&RDGameModifier::clickable, std::string(m_stage->clickable));
}
int StageData::shadowcardThreshold() const {
  return Modified(&RDGameModifier::shadowCardThreshold, m_mode->shadowcardThreshold);
}
float StageData::baseXpPerRound() const { return Modified(&RDGameModifier::baseXpPerRound, m_mode->baseXpPerRound); }
int StageData::megaBingoUnlockTier() const {
  return Modified(&RDGameModifier::megaBingoUnlockTier, m_mode->megaBingoUnlockTier);
}
int StageData::GetMinimumBetPerRound() const {
  return Modified(&RDGameModifier::minimumBetPerRound, m_mode->minimumBetPerRound);
}
int StageData::GetUnlockLevel() const { return Modified(&RDGameModifier::unlockLevel, m_stage->unlockLevel); }

// A modifier replaces the stage's list as a whole, the two are not merged; an enabled but empty
// list therefore means no jackpots. Names that the controller doesn't know are dropped without a
// log.
std::vector<std::shared_ptr<Jackpot>> StageData::GetJackpots() const {
  const auto modifier = GetGameModifier();
  const bool isModified = modifier && modifier->m_gameModifier->jackpots.enable;
  std::vector<std::shared_ptr<Jackpot>> jackpots;
  for (auto& name : isModified ? modifier->m_gameModifier->jackpots.values : m_stage->jackpots)
    if (auto jackpot = m_game.m_Jackpots->Get(name)) jackpots.push_back(std::move(jackpot));
  // Stable, so that jackpots with the same index stay in the order in which they are listed.
  std::stable_sort(jackpots.begin(), jackpots.end(),
                   [](auto& a, auto& b) { return a->JackpotIndex() < b->JackpotIndex(); });
  return jackpots;
}

std::vector<PowerupMachine::ActivePowerup> StageData::SpinForPowerups() const {
  const auto name = Modified(&RDGameModifier::powerupMachineRef, std::string(m_stage->powerupMachine));
  if (const auto machine = m_game.m_powerupSlots->Get(name)) return machine->Spin();
  engine::LogError("Error no powerup machine on stage: {}", reference());
  return {};
}

bool StageData::ActiveByEvent() const {
  const auto event = m_game.m_StageEvents->GetStageEventForStage(reference());
  return event && event->IsResourceActive();
}

std::shared_ptr<StageEvent> StageData::GetEventThatOpensIt() const {
  return IsStageEventRoom() ? m_game.m_StageEvents->GetStageEventForStage(reference()) : nullptr;
}

// An event opens the room but doesn't lift the level: with unlock level 10, a player on level 9
// stays out while the event runs.
bool StageData::IsUnlocked() const {
  if (IsStageEventRoom() && !ActiveByEvent()) return false;
  return m_game.m_inventory->GetUserLevel() >= GetUnlockLevel();
}

bool StageData::IsDownloaded() const {
  // The empty name is tested first, so the controller isn't asked about a bundle that has no name.
  return m_assets->assetBundle.empty() || m_game.m_assetController->IsBundleDownloaded(m_assets->assetBundle);
}
void StageData::DownloadStageBundle() const { m_game.m_assetController->DownloadAssetBundle(m_assets->assetBundle); }

// ---------- bets

int StageData::GetMinimumBetPerCard(int numCards) const {
  // Zero or fewer cards count as one, which also keeps the division below from dividing by zero.
  numCards = std::max(numCards, 1);
  // Rounds up, so that the cards together reach the round's minimum: 10 coins on 4 cards give (10
  // + 3) / 4 = 3 each, 12 in all, where rounding down would give only 8.
  return (GetMinimumBetPerRound() + numCards - 1) / numCards;
}

// Tiers above the level are left out without a gap. A position in the result therefore matches
// betMultipliers only while the locked tiers come last there.
std::vector<int> StageData::GetValidBetTiers(int minimumBet, int level) const {
  const std::string scaleSet = m_game.m_settings->GetString("global_bet_scale_set", "").value_or("");
  const float scalar = scaleSet.empty() ? 1 : m_game.m_scaleSets->Get(scaleSet).GetScalarForBoundsValue(level, 1);
  std::vector<int> tiers;
  for (auto& tier : m_mode->betMultipliers) {
    if (tier.m_minLevel > level) continue;
    // With a minimum of 10, a multiplier of 2.5 and a scalar of 1.5 this is 37.5, and the bet
    // becomes 38.
    const float bet = scalar * (tier.m_multiplier * float(minimumBet));
    tiers.push_back(engine::TruncateToInt(std::ceil(bet)));
  }
  return tiers;
}

// Compares all amounts instead of taking the last, so the order of the tiers doesn't matter. No
// open tier gives 0.
static int Largest(const std::vector<int>& bets) {
  return bets.empty() ? 0 : *std::max_element(bets.begin(), bets.end());
}
int StageData::GetMaxBetPerRound(int userLevel) const {
  return Largest(GetValidBetTiers(GetMinimumBetPerRound(), userLevel));
}
int StageData::GetMaxBetPerCard(int numCards, int level) const {
  return Largest(GetValidBetTiers(GetMinimumBetPerCard(numCards), level));
}

// Each card option has to be tried, because rounding up per card can make more cards dearer: with
// a minimum of 10 and a multiplier of 1, one card costs 10 but three cost 3 * 4 = 12.
int StageData::GetLowestCost(int level) const {
  std::vector<int> costs;
  for (auto& [cards, autoDaub] : m_stage->cardOptions)
    for (const int bet : GetValidBetTiers(GetMinimumBetPerCard(cards), level)) costs.push_back(cards * bet);
  return costs.empty() ? 0 : *std::ranges::min_element(costs);
}

// The tier is a position in the full table, not in the list from GetValidBetTiers. One outside the
// table counts as open from level 1.
int StageData::GetLevelForBet(int betTier) const {
  auto& tiers = m_mode->betMultipliers;
  return betTier >= 0 && betTier < int(tiers.size()) ? tiers[betTier].m_minLevel : 1;
}

bool StageData::HasMasteryTiles() const {
  auto& tiers = m_mode->betMultipliers;
  return std::any_of(tiers.begin(), tiers.end(), [](auto& tier) { return tier.m_shadowCards > 0; });
}

int StageData::GetMasteryTilesForBet(int betTier) const {
  return betTier >= 0 && betTier < int(m_mode->betMultipliers.size()) ? m_mode->betMultipliers[betTier].m_shadowCards
                                                                      : 0;
}

// ---------- by the cards

float StageData::GetCallInterval(int numCards) const {
  // Goes by the number of cards, unlike the bonus getters below, which take the position of a card
  // option. The threshold itself is already automatic: at 3, three cards use autoCallInterval.
  return numCards < m_stage->autoDaubThreshold ? m_mode->manualCallInterval : m_mode->autoCallInterval;
}
// One second less than the interval but at least one: 4 gives 3, and 1.5 gives 1.
float StageData::GetReelIdleTime(int numCards) const { return std::max(GetCallInterval(numCards) - 1, 1.0f); }

// A position outside the options counts as manual, so the three getters below fall back to the
// manual values.
bool StageData::IsAutoDaub(int cardOptionIndex) const {
  return cardOptionIndex >= 0 && cardOptionIndex < int(m_stage->cardOptions.size()) &&
         m_stage->cardOptions[cardOptionIndex].autoDaub;
}
float StageData::GetBonusGameThreshold(int option) const {
  return IsAutoDaub(option) ? m_mode->autoBonusGamePointThreshold : m_mode->manualBonusGamePointThreshold;
}
float StageData::GetBonusPointsPerBingo(int option) const {
  return IsAutoDaub(option) ? m_mode->autoBonusPointsPerBingo : m_mode->manualBonusPointsPerBingo;
}
float StageData::GetBonusPointsPerPowerup(int option) const {
  return IsAutoDaub(option) ? m_mode->autoBonusPointsPerPowerup : m_mode->manualBonusPointsPerPowerup;
}
