/*
 * Keeps a timed diary of a round by comparing the game's state with what was last seen, frame
 * after frame. Player's onFrame leads to Look, which notes a change of screen and of the wallet,
 * and in the scene "Game" also calls, daubs and bingos. Tallies on the bus come in separately,
 * through a listener. The remembered values start empty and are never reset, so one log serves one
 * round.
 */
#include "screens/play/RoundLog.h"

#include <fmt/ranges.h>

#include "competition/bus/ScoreboardEventBusController.h"
#include "economy/inventory/InventoryController.h"
#include "engine/base/Record.h"
#include "screens/round/LMGameSceneController.h"

using EventType = ScoreboardEventBusController::EventType;

JSON_ENUM(ScoreboardEventBusController::EventType, CoinWinnings, CollectionEventItems, PlayBingoRounds, SingleBingos,
          DoubleBingos, TripleBingos, MegaBingos, EarnXp, DaubNumbers, PlayMaxBet, DoubleDaubPowerups,
          InstantBingoPowerups, CompleteStageMastery, CommonMasteryPieces, UncommonMasteryPieces, RareMasteryPieces,
          EpicMasteryPieces, LegendaryMasteryPieces)

RoundLog::RoundLog(Player& player) : m_player(player), m_start(player.Now()) {
  Player::Game().m_scoreboardEventController->RegisterListener(engine::Bind(
      this, [this](EventType type, int value) { Write("on the bus: {} {}", engine::EnumName(type), value); }));
  // Takes the place of any other watcher, and the destructor clears it again.
  m_player.onFrame = [this] { Look(); };
  // Writes the starting amounts before the first frame, so later lines have something to differ
  // from.
  LookAtWallet();
}

int RoundLog::Count(const std::string& word) const {
  int count = 0;
  for (auto at = m_text.find(word); at != m_text.npos; at = m_text.find(word, at + 1)) ++count;
  return count;
}

void RoundLog::Look() {
  // exchange hands back the old name, while the right side refers to the string already replaced:
  // old is compared with new.
  if (std::exchange(m_scene, m_player.Scene()) != m_scene) Write("screen {}", m_scene);
  LookAtWallet();
  if (m_scene != "Game") return;
  for (auto& root : m_player.world.GetActiveScene().GetRoots())
    if (auto* scene = root->Get<LMGameSceneController>(); scene && scene->GetGameController())
      LookAtRound(*scene->GetGameController());
}

void RoundLog::LookAtWallet() {
  for (auto* item : {"coins", "tokens", "xp"}) {
    const int now = Player::Game().m_inventory->QuantityOfItem(item);
    // An item seen for the first time is only written down; later, going from 100 to 85 gives "-15
    // = 85".
    auto [found, isNew] = m_wallet.try_emplace(item, now);
    if (isNew) {
      Write("{}: {}", item, now);
    } else if (const int before = std::exchange(found->second, now); before != now) {
      Write("{}: {:+} = {}", item, now - before, now);
    }
  }
}

void RoundLog::LookAtRound(const LMGameController& round) {
  auto& data = *round.GetLogic().m_gameData;
  const int perCall = data.m_logicData->m_numBallsPerCall;
  // Once all are called, the index lies behind the last one.
  for (; m_calls <= data.m_currentBallIndex && m_calls < data.m_totalRoundCallLimit; m_calls += perCall) {
    // With two balls per call and a limit of five, the groups are 0 and 1, 2 and 3, then 4 alone.
    std::vector<int> numbers;
    for (int i = m_calls; i < std::min(m_calls + perCall, data.m_totalRoundCallLimit); ++i)
      numbers.push_back(data.m_bingoBalls[std::size_t(i)].m_callNumber);
    Write("called {}", fmt::join(numbers, ", "));
  }
  for (auto& card : data.m_bingoCards) {
    int daubs = 0;
    for (auto& column : card->m_cells)
      for (auto& cell : column) daubs += cell.IsDaubed();
    // A card not seen before counts as zero, so nothing is written until its first daub.
    if (std::exchange(m_daubs[card->m_cardIndex], daubs) != daubs)
      Write("card {}: {} daubs", card->m_cardIndex + 1, daubs);
    const int bingos = card->GetBingoCount();
    // The coins are the round's total, not this card's share.
    if (std::exchange(m_bingos[card->m_cardIndex], bingos) != bingos)
      Write("card {}: {} BINGO, so far {} coins won", card->m_cardIndex + 1, bingos,
            round.m_gameSummaryData->GetTotalCoinsWon());
  }
}
