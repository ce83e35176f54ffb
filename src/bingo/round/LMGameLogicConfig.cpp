/*
 * Works out the numbers a round is played with from its stage, the player's level and the chosen
 * cards and bet. SetRoundData settles cards and bet first, then RefreshStageConfig copies the
 * stage's values, prepares the bonus game, spins the power-ups and computes the bingo rates. Each
 * step reads what the ones before it have set, so their order matters. The getters at the end
 * derive rewards from these results.
 */
#include "bingo/round/LMGameLogicConfig.h"

#include <algorithm>
#include <cmath>

#include "analytics/records/RoundRecords.h"
#include "bingo/games/BonusGames.h"
#include "bingo/round/BonusRoundLogicConfig.h"
#include "bingo/round/Clickables.h"
#include "core/LumoraGame.h"
#include "economy/daubers/Dauber.h"
#include "economy/inventory/InventoryController.h"
#include "economy/items/RewardTables.h"
#include "economy/wallet/UserController.h"
#include "engine/base/Log.h"
#include "engine/base/Numbers.h"
#include "refdata/GameSettings.h"
#include "refdata/records/PatternRecords.h"
#include "refdata/rewards/Currencies.h"
#include "stages/StagesController.h"

LMGameLogicConfig::LMGameLogicConfig(LumoraGame& game, std::shared_ptr<StageData> stage)
    : GameLogicConfig(stage->reference()), m_game(game), m_stage(std::move(stage)) {
  auto& assets = *m_stage->m_assets;
  auto names = [](auto& sounds) { return std::vector<std::string>(sounds.begin(), sounds.end()); };
  // The characters' events keep whole lists of sounds, while the two music events hold one name
  // each.
  stageAudioEvents = {{"OnCharacterExit", names(assets.stageCharacterExitSounds)},
                      {"OnCharacterEnter", names(assets.stageCharacterEnterSounds)},
                      {"OnCharacterCelebrate", names(assets.stageCharacterCelebrateSounds)},
                      {"OnEnterGame", {assets.stageMusic}},
                      {"OnEnterBonus", {assets.bonusMusic}}};
}

void LMGameLogicConfig::SetRoundData(int cardOptionIndex, int betTier) {
  // Stands in when the stage has no card options. It is static because the option below is held by
  // reference.
  static const RDStage::CardConfig kNoOption;
  auto& options = m_stage->m_stage->cardOptions;
  // With 3 options, an index of 7 becomes 2 and -1 becomes 0. Without options the upper bound is
  // held at 0, since clamp needs a range that isn't reversed.
  m_cardOptionIndex = std::clamp(cardOptionIndex, 0, std::max(int(options.size()) - 1, 0));
  auto& option = options.empty() ? kNoOption : options[m_cardOptionIndex];
  const int level = m_game.m_inventory->GetUserLevel();
  const auto bets = m_stage->GetValidBetTiers(m_stage->GetMinimumBetPerCard(option.cardCount), level);
  // Judged by the bet tier that was asked for. Reaching the unlock tier passes 4 instead of 3 to
  // the base class below.
  const bool hasMegaBingo = betTier >= m_stage->megaBingoUnlockTier();

  Initialize();
  GameLogicConfig::SetRoundData(bets, option.cardCount, betTier, hasMegaBingo ? 4 : 3, option.autoDaub);
  // Bet tiers count from 0, so with 6 valid bets tier 5 is the maximum. This reads the tier that
  // the base class has just settled.
  m_isMaximumBet = m_currentBetTier == int(bets.size()) - 1;
  m_masteryTileCount = m_stage->GetMasteryTilesForBet(m_currentBetTier);
  // Must stay last: the bonus thresholds need the card option, and the rewards of power-ups need
  // the bet per card.
  RefreshStageConfig();
}

void LMGameLogicConfig::RefreshStageConfig() {
  ApplyStageData();
  // The bonus config belongs to the game and is changed in place, so whoever shares it sees the
  // new values.
  if (m_game.m_currentBonusLogicConfig) ApplyBonusGameData(*m_game.m_currentBonusLogicConfig);
  SpinStagePowerups();
  // Comes after the spin and the stage's data, because the rates take in the modifiers of both.
  UpdateBingoRates(m_game.m_stages->GetDefaultBingoRates(*m_stage, m_game.m_inventory->GetUserLevel()));
}

void LMGameLogicConfig::ApplyStageData() {
  const auto& mode = *m_stage->m_mode;
  m_callInterval = m_stage->GetCallInterval(m_totalCards);
  m_totalBalls = mode.totalBalls;
  m_numBallsPerCall = mode.ballsPerCall;
  m_payoutMultipliers = mode.bingoPayoutMultiplier;
  m_fBingoDelay = mode.bingoDelay;
  m_fRoundEndTime = mode.EndRoundTime;
  m_RNGCellDaubRate = mode.RNGCellDaubRate;
  m_RNGDaubShiftWeight = mode.RNGDaubShiftWeight;
  m_RNGBingoShiftWeight = mode.RNGBingoShiftWeight;
  m_powerupConfig.m_powerupActivateDelay = mode.powerupDelay;
  m_powerupConfig.m_powerupCallInterval = m_stage->m_stage->powerupCallInterval;
  m_powerupConfig.m_RNGPowerupMode = PowerupLogicConfig::RNGPowerups(mode.useRNGPowerups);
  const auto dauber = m_game.m_user->GetCurrentDauber();
  m_baseXpPerRound = m_stage->baseXpPerRound();
  // Without a dauber the stage's own experience stays as it is.
  if (dauber) {
    m_baseXpPerRound = dauber->GetModifiedValue(m_baseXpPerRound, Dauber::ModifierEffect::Daubing_XP_Boost);
  }
  m_shadowCardThreshold = m_stage->shadowcardThreshold();
  m_jackpots = m_stage->GetJackpots();
  m_jackpotBet = m_stage->GetMaxBetPerRound(m_game.m_inventory->GetUserLevel());

  const auto modifier = m_stage->GetGameModifier();
  const bool isRigged = modifier && modifier->m_gameModifier->riggedBingos.enable;
  // -1 stands for a round without rigged bingos; 0 would be a value of its own.
  m_riggedBingos = isRigged ? modifier->m_gameModifier->riggedBingos.value : -1;

  const bool hasBonusGame = m_stage->bonusGameType() != RDBonusGame::BonusGameType::None;
  // Without a bonus game the threshold is -1 and tiles bring 0 points.
  m_pointsNeededForBonus = hasBonusGame ? m_stage->GetBonusGameThreshold(m_cardOptionIndex) : -1;
  m_pointsPerBonusTile = hasBonusGame ? m_stage->GetBonusPointsPerPowerup(m_cardOptionIndex) : 0;

  // When the stage's clickable isn't found, the multipliers keep the values they had.
  if (const auto clickable = m_game.m_clickables->GetClickable(m_stage->clickable())) {
    m_baseClickableMultiplier = clickable->base_multiplier;
    m_clickableMultipliers = {{1, clickable->single_bingo_mulitplier},
                              {2, clickable->double_bingo_multiplier},
                              {3, clickable->triple_bingo_mulitplier},
                              {4, clickable->mega_bingo_multiplier}};
  }

  const std::size_t shapes = mode.bingoShapes.size();
  // The rate goes by how many shapes the mode has: 3 shapes take the third entry, at index 2. With
  // no shapes, or more shapes than entries, the rate stays unchanged.
  if (shapes > 0 && shapes <= mode.shapeRateModifier.size()) m_shapeModifierRate = mode.shapeRateModifier[shapes - 1];
  // Emptied first, or a second refresh would append the same patterns again.
  m_sbingoPatterns.clear();
  for (auto& shape : mode.bingoShapes) {
    const auto record = m_game.m_stages->GetPatternByRef(shape);
    if (!record) continue;
    // Patterns are joined by semicolons with none in front: two patterns A and B give "A;B".
    // Shapes without a record were skipped above.
    for (auto& pattern : record->pattern) m_sbingoPatterns += (m_sbingoPatterns.empty() ? "" : ";") + pattern;
  }
}

// ---------- the bonus game

static void UpdateBonusConfigWithPrizeWheel(LumoraGame& game, BonusRoundLogicConfig& bonus, const RDPrizeWheel& wheel) {
  // Both checks come before the values are cleared, so after an error the bonus game keeps the
  // prizes and odds it had.
  if (wheel.m_prizeSetRef.empty()) return engine::LogError("Invalid prize data on prize wheel");
  const auto prizes = game.m_rewardGroups->Get(wheel.m_prizeSetRef);
  if (!prizes) return engine::LogError("Could not get reward group data: {}", wheel.m_prizeSetRef);
  bonus.m_values.clear();
  // Prizes that can't be awarded to the player are kept off the wheel. Weights are rounded to
  // whole numbers, so one below a half can end up as 0.
  for (auto& prize : prizes->GetRewards([&](auto& item) { return game.CanAwardItem(item); }))
    bonus.m_values.push_back({prize.ItemName, float(prize.GetQuantity()), engine::RoundToInt(prize.Weight)});
  // A single round that is won for certain: the wheel decides what is won, not whether.
  bonus.m_winOddsPerRound = {1};
}

static void UpdateBonusConfigWithFiftyFifty(BonusRoundLogicConfig& bonus, const RDFiftyFifty& duel) {
  // Multipliers and weights belong together by index, so lists of different lengths are refused,
  // and the bonus game stays as it was.
  if (duel.m_multipliers.empty() || duel.m_multipliers.size() != duel.m_multiplierWeights.size() ||
      duel.m_colorMatchChance.empty()) {
    return engine::LogError("Fifty fifty data is corrupt");
  }
  bonus.m_values.clear();
  // Multipliers 2 and 5 with weights 3 and 1 give two coin prizes: 2 times the bet at weight 3,
  // and 5 times at weight 1.
  for (std::size_t i = 0; i < duel.m_multipliers.size(); ++i)
    bonus.m_values.push_back({kSoftCurrency, duel.m_multipliers[i], duel.m_multiplierWeights[i]});
  // One chance for each round, so the length of this list is also the number of rounds.
  bonus.m_winOddsPerRound = duel.m_colorMatchChance;
}

void LMGameLogicConfig::ApplyBonusGameData(BonusRoundLogicConfig& bonus) const {
  using Type = RDBonusGame::BonusGameType;
  const auto type = m_stage->bonusGameType();
  auto& reference = m_stage->m_stage->bonusGameRef;
  // Done before the early return, so that a stage without a bonus game still overwrites the type
  // and identifiers of the last one.
  bonus.Initialize(m_roundIdentifier, type);
  if (reference.empty() || type == Type::None) return;
  bonus.m_rewardMultiplier = 1;
  bonus.m_wagerAmount = float(m_currentBetPerCard);
  const auto record = m_game.m_bonusGames->GetBonusRoundData(type, reference);
  if (!record) {
    engine::LogError("Invalid data");
  } else if (type == Type::PrizeWheel) {
    // The cast isn't checked at run time. It relies on the record being of the type asked for
    // above. Types other than the wheel fall to the branch below, so a new type needs a branch of
    // its own.
    UpdateBonusConfigWithPrizeWheel(m_game, bonus, static_cast<const RDPrizeWheel&>(*record));
  } else {
    UpdateBonusConfigWithFiftyFifty(bonus, static_cast<const RDFiftyFifty&>(*record));
  }
}

// ---------- power-ups and bingo rates

void LMGameLogicConfig::SpinStagePowerups() {
  ClearPowerups();
  // One modifier for each possible bingo on a card, all starting at 0; a negative maximum gives an
  // empty list.
  m_powerupRateModifier.assign(std::max(m_maxBingosPerCard, 0), 0);
  const auto* settings = m_game.m_settings;
  for (auto& active : m_stage->SpinForPowerups()) {
    // Modifiers of several power-ups add up: 0.2 and 0.3 for the first bingo make 0.5. Entries
    // beyond the most bingos of a card are ignored.
    for (std::size_t i = 0; i < std::min(active->bingoRateModifier.size(), m_powerupRateModifier.size()); ++i)
      m_powerupRateModifier[i] += active->bingoRateModifier[i];

    PowerupData powerup{.m_powerupType = active->powerupType,
                        .m_powerupItemName = std::string(engine::EnumName(active->powerupType)),
                        .m_description = active->description,
                        .m_imagePath = active->imagePath};
    auto addReward = [&](std::string_view item, const char* setting) {
      // A multiplier of 1.5, a setting of 0.5 and a bet of 25 give 18.75, which is rounded up to
      // 19.
      const float quantity = active->multiplier * (settings->GetFloat(setting, 0) * float(m_currentBetPerCard));
      powerup.m_rewards.AddReward(std::string(item), engine::TruncateToInt(std::ceil(quantity)));
    };
    // Just these three types of tile get a reward here; others go on with none.
    if (powerup.m_powerupType == PowerupType::XpTile) addReward(kExperience, "XpTileMultiplier");
    if (powerup.m_powerupType == PowerupType::CoinTile) addReward(kSoftCurrency, "CoinTileMultiplier");
    if (powerup.m_powerupType == PowerupType::GemTile) addReward(kHardCurrency, "GemTileMultiplier");
    m_purchasedPowerups.push_back(std::move(powerup));
    // Added together with the power-up above, so that each one has its daub rate.
    m_powerupConfig.m_powerupDaubRate.push_back(active->daubRate);
  }
}

void LMGameLogicConfig::UpdateBingoRates(const std::vector<float>& defaultRates) {
  // Bounded by both the card's bingos and the size of the array, so neither can lead past its end.
  const int count = std::min(m_maxBingosPerCard, int(bingoRates.size()));
  for (int i = 0; i < count; ++i) {
    // Rates before the missing one are already set; this one and those after it keep their old
    // values.
    if (i >= int(defaultRates.size())) return engine::LogError("ERROR MISSING BINGO RATES FOR CARD {}", i);
    // A default of 0.2, a shape modifier of 0.05 and a power-up modifier of 0.5 give 0.2 + 0.05 +
    // 0.1 = 0.35. The shape's part is added as it is, while the power-ups' part scales the default
    // alone.
    float rate = defaultRates[i] + m_shapeModifierRate;
    if (m_powerupConfig.UsesRNGPowerups() && i < int(m_powerupRateModifier.size())) {
      rate += defaultRates[i] * m_powerupRateModifier[i];
    }
    // Negative modifiers can outweigh the default, but a rate never falls below 0.
    bingoRates[i] = std::max(rate, 0.0f);
  }
}

// ---------- what is earned beside bingos

int LMGameLogicConfig::GetClickableReward(int bingoLevel) const {
  if (bingoLevel < 1) return 0;
  auto multiplier = m_clickableMultipliers.find(bingoLevel);
  // A level without a multiplier of its own, such as 5, pays like a single bingo. If that is
  // missing too, because no clickable was found, the reward is 0.
  if (multiplier == m_clickableMultipliers.end()) multiplier = m_clickableMultipliers.find(1);
  if (multiplier == m_clickableMultipliers.end()) return 0;
  // Rounded down: a base of 0.5, a bet of 25 and a multiplier of 1.5 give 18.75, so 18 is paid.
  return engine::TruncateToInt(std::floor(m_baseClickableMultiplier * float(m_currentBetPerCard) * multiplier->second));
}

int LMGameLogicConfig::GetDaubXPAmount() const {
  constexpr float kCellsToDaub = 24;
  // Guards the division by the number of cards below.
  if (m_totalCards < 1) return 0;
  const float perCell = m_baseXpPerRound / kCellsToDaub / float(m_totalCards);
  // Rounded up, so that a small bet still earns something: with 48 experience on 4 cards a cell
  // has 0.5, and a cost of 5 gives 2.5, paid as 3.
  return engine::TruncateToInt(std::ceil(perCell * float(TotalCurrencyCost())));
}

CasualTallixData LMGameLogicConfig::GetAnalyticsData() const {
  // The last argument is the opposite of auto daub, so exactly one of the two flags is set.
  return LMLogMatchRoundStart(m_totalCards, m_currentBetPerCard, m_currentBetTier, m_totalBalls, m_callInterval,
                              m_bEnableAutoDaub, TotalCurrencyCost(), m_sStageRef, !m_bEnableAutoDaub);
}
