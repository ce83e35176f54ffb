// The game with a player who owns coins and has played before, and with what a round asks for.
#pragma once
#include "assets/AssetBundleController.h"
#include "bingo/games/BonusGames.h"
#include "bingo/round/BonusRoundLogicConfig.h"
#include "bingo/round/Clickables.h"
#include "bingo/round/LMGameController.h"
#include "economy/daubers/Daubers.h"
#include "economy/gates/LevelGates.h"
#include "economy/items/ItemController.h"
#include "economy/items/RewardTables.h"
#include "economy/levels/LevelUpBonuses.h"
#include "economy/player/UserSegments.h"
#include "economy/signals/SignalsAndStorageController.h"
#include "economy/wallet/PlayerItems.h"
#include "economy/wallet/UserController.h"
#include "events/modifiers/GameModifierEvents.h"
#include "events/modifiers/GameModifiers.h"
#include "events/schedules/EventSchedules.h"
#include "kit/RealGame.h"
#include "refdata/Features.h"
#include "refdata/GameSettings.h"
#include "refdata/records/LobbyRecords.h"
#include "stages/StageEvents.h"
#include "stages/StageMasteries.h"
#include "stages/StagesController.h"
#include "stages/jackpots/JackpotsController.h"
#include "stages/machines/PowerupSlots.h"

class RoundGame : public RealGame {
 public:
  RoundGame() {
    Own("coins", 1'000'000);
    Own("games_played", 5);  // the first rounds are played by rules of their own
    game->transactions.clear();
  }

  std::shared_ptr<LMGameLogicConfig> Choose(const std::string& stage, int cardOption = 0, int betTier = 0) {
    auto config = std::make_shared<LMGameLogicConfig>(*game, game->m_stages->Get(stage));
    config->SetRoundData(cardOption, betTier);
    return config;
  }
};
