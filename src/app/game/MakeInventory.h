// An inventory of any class, over the game's player, clock, network and analytics.
#pragma once
#include "analytics/CasualTallix.h"
#include "analytics/delivery/MetricsController.h"
#include "core/CasualGame.h"
#include "core/web/GiveUp.h"

// T needs a constructor that takes these arguments in this order. The lambdas hold the game by
// reference, so it must outlive the inventory. They ask it at each call, so a user ID that changes
// later is seen.
template <class T>
std::unique_ptr<T> MakeInventory(CasualGame& game) {
  return std::make_unique<T>(
      game.SoftCurrencyName(), game.HardCurrencyName(), [&game] { return game.GetUserID(); },
      [&game] { return game.GetTime(); },
      [&game](auto& event, auto& item, int delta, int before, auto& source, auto& txSeq) {
        game.m_tallixController->LogItemTransaction(event, item, delta, before, source, txSeq);
      },
      WaitAtLeast(game.kLoadPatience, [&game](auto request) { game.WebSend(std::move(request)); }),
      [&game](auto& name, int delta) { game.m_metricsController->IncrementCounter(name, delta); });
}
