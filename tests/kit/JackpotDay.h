// A device that shows the jackpots for a day. Devices differ in much that must not matter:
//
//   auto phone = ValuesOverDay({.uptime = 60, .secondsBetweenLooks = 60, .keepsJackpots = true});
//   auto tablet = ValuesOverDay({.uptime = 90'000, .clockError = 3 * 3600});
//   EXPECT_EQ(phone, tablet);
#pragma once
#include <map>

#include "kit/TestGame.h"
#include "refdata/LMDataStoreController.h"
#include "stages/jackpots/JackpotsController.h"

struct JackpotViewer {
  double uptime = 0;              // seconds since the device was started, when the day begins
  double clockError = 0;          // seconds by which its own clock is wrong
  double replyTime = 0;           // how long the server's time was on its way, in even seconds
  int secondsBetweenLooks = 600;  // a part of 600
  bool keepsJackpots = false;     // like a screen that stays open
};

// By jackpot, what it is worth for a bet of 1000 coins every ten minutes.
inline std::map<std::string, std::vector<int>> ValuesOverDay(const JackpotViewer& device) {
  constexpr int kMidnight = 1'780'012'800;
  TestGame game;
  auto setTime = [&](int second) {
    engine::HoldRealTime(device.uptime + second);
    engine::HoldDeviceClock(engine::DateTime::FromUnix(kMidnight + second) +
                            engine::TimeSpan::Seconds(device.clockError));
  };
  setTime(0);
  game->m_time->Configure(device.uptime - device.replyTime, device.uptime, kMidnight - int(device.replyTime / 2));

  LMDataStoreController store({.currentVersion = Version(1, 5)});
  store.Initialize();
  store.LoadContent();
  JackpotsController jackpots(*game.game, &store);
  std::map<std::string, std::vector<int>> values;
  for (auto& record : store.Data().Jackpots_2_1->GetDocuments()) {
    auto jackpot = jackpots.Get(record->reference);
    for (int second = 0; second <= 86400; second += device.secondsBetweenLooks) {
      setTime(second);
      if (!device.keepsJackpots) jackpot = jackpots.Get(record->reference);
      const int value = jackpot->GetCurrentJackpotValue(1000);
      if (second % 600 == 0) values[record->reference].push_back(value);
    }
  }
  engine::HoldDeviceClock({});
  return values;
}
