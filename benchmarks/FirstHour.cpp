// A newcomer's first hour in pictures: one for each screen, window and stage that he hasn't seen before, called after
// the minute in which it came. In a row they show whether the next thing to do is plain, and when nothing new comes for
// too long.
//
//   ninja -C build/release first_hour && build/release/benchmarks/first_hour build/hour
//   build/release/benchmarks/first_hour build/hour 2027-01-20T12:00Z    begins then, in another event's week
#include <cstdio>
#include <set>

#include "economy/inventory/InventoryController.h"
#include "engine/card/Display.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Text.h"
#include "engine/platform/Files.h"
#include "engine/ui/Selectable.h"
#include "kit/TempHome.h"
#include "screens/lobby/LMHudIconView.h"
#include "screens/play/Player.h"
#include "stages/StagesController.h"
#include "ui/popups/PopupView.h"

namespace {

// Plays round after round until an hour has passed on the player's clock, and between rounds looks
// behind one of the lobby's buttons and one event. The pictures don't come from these steps:
// LookAround is called for the player's frames, so it also notices what turns up in the middle of
// a tap or a wait. It gives what is there a name, and a name that isn't known yet leads to a
// printed line and a picture. Each such line also ends a wait, from which the longest time without
// news is found.
constexpr double kHour = 3600;

class Newcomer {
 public:
  Newcomer(std::filesystem::path album, std::optional<engine::DateTime> begin) : m_album(std::move(album)) {
    if (begin) m_services.SetTime(begin->ToUnix());
    // Holds on to `this`, so the newcomer has to stay where he was built.
    m_player.onFrame = [this] { LookAround(); };
  }

  void Live() {
    m_player.ComeToLobby();
    // Looked at only between rounds: one that begins in the 59th minute is still played to its
    // end.
    for (int round = 0; m_player.Now() < m_start + kHour; ++round) {
      m_player.ChooseStage(NewestStage());
      // The same number of cards as StartRound gets below, or the bet would be reckoned for
      // another round than the one played.
      ChooseBet(round < 3 ? 2 : 15);
      m_player.StartRound(round < 3 ? Cards::Two : Cards::Fifteen);
      m_player.PlayRound();
      m_player.Pass(5);
      m_player.FindWayToLobby();
      // Seven ways in turn: round 7 begins again with the first, round 8 takes the inbox.
      Visit(kWays[std::size_t(round) % std::size(kWays)]);
      OpenEvent(std::size_t(round));
    }
    // The time since the last new thing counts too, or a long dull end would go unnoticed.
    EndWait();
    fmt::print("nothing new for {:.0f} minutes from {:.0f} on, and never longer\n", m_wait / 60, m_waitFrom / 60);
  }

 private:
  static std::string NewestStage() {
    std::string name;
    // Goes through all without stopping, so the last unlocked one in the list's order wins; with
    // none unlocked the name stays empty.
    for (auto& stage : Player::Game().m_stages->GetAllStages())
      if (stage->IsUnlocked() && !stage->IsStageEventRoom()) name = stage->m_stage->name;
    return name;
  }

  // The highest one that leaves him coins for twenty rounds.
  void ChooseBet(int cards) {
    // A bet of 50 on two cards needs 50 * 2 * 20 = 2,000 coins, too much for someone with 1,500.
    // The commas go first, since stoi would read "1,000" as 1.
    auto isTooMuch = [&] {
      std::string bet = m_player.Find("Bet/Coins/Amount")->Get<engine::Text>()->GetText();
      std::erase(bet, ',');
      return std::stoi(bet) * cards * 20 > m_player.Coins();
    };
    // Plus is tapped until the bet is too high or can't rise, then Minus until it fits. If even
    // the lowest is too much, it stays at that.
    auto canTap = [&](const char* way) { return m_player.Find(way)->Get<engine::Selectable>()->IsInteractable(); };
    m_player.WaitFor("the bet", [&] { return m_player.Find("Bet/Coins/Amount") != nullptr; });
    m_player.Pass(1);
    while (!isTooMuch() && canTap("Plus")) m_player.Tap("Plus");
    while (isTooMuch() && canTap("Minus")) m_player.Tap("Minus");
  }

  // Behind one of the lobby's buttons; he takes what is there for him.
  void Visit(const std::string& way) {
    if (!m_player.Find(way)) return;
    m_player.Tap(way);
    m_player.Pass(3);
    // Five at most, so a button that never goes away can't hold him here for good.
    for (int taken = 0; taken < 5 && m_player.Find("Collect"); ++taken) {
      m_player.Tap("Collect");
      m_player.Pass(2);
      m_player.ClosePopups();
    }
    m_player.FindWayToLobby();
  }

  void OpenEvent(std::size_t index) {
    const auto icons = m_player.FindAll<LMHudIconView>();
    if (icons.empty()) return;
    // The round's number goes round the icons in sight: round 4 with three icons opens the second.
    m_player.Tap(icons[index % icons.size()]->GetObject());
    m_player.Pass(3);
    m_player.FindWayToLobby();
  }

  // Windows are known by the first line of what stands over them.
  static std::string TitleOf(const engine::Object& window) {
    for (auto* text : window.GetAllInChildren<engine::Text>())
      if (!text->GetText().empty()) return text->GetText().substr(0, text->GetText().find('\n'));
    return window.GetName();
  }
  // The name by which LookAround knows a thing, and part of its picture's file name. A window goes
  // before the scene beneath it. The lobby's name holds the number of unlocked stages, so each new
  // stage makes it a new thing.
  std::string WhatIsThere() {
    if (auto* popup = m_player.FindPopup()) return TitleOf(popup->GetObject());
    std::string scene = m_player.Scene();
    if (scene != "Lobby" || !m_player.Find("Stages/View/Things/Stage")) return scene;
    return fmt::format("{} with {} stages", scene,
                       std::ranges::count_if(Player::Game().m_stages->GetAllStages(),
                                             [](auto& stage) { return stage->IsUnlocked(); }));
  }

  void LookAround() {
    const int level = Player::Game().IsGameReady() ? Player::Game().m_inventory->GetUserLevel() : 1;
    // The level kept never falls: when the game isn't ready and 1 is assumed after level 5, it
    // stays 5 and isn't told twice. This stands before the check below, so that a level gained
    // during the two seconds' wait is told as well.
    if (level > std::exchange(m_level, std::max(level, m_level))) Tell(fmt::format("Level {}", level));
    // The waits below and in Keep bring frames that call this method again; without the flag they
    // would start looking inside each other.
    if (m_isLooking) return;
    const std::string thing = WhatIsThere();
    if (m_known.contains(thing)) return;
    m_isLooking = true;
    m_player.Pass(2);  // until it has arrived
    // What has gone meanwhile isn't marked as known, so it gets another chance when it comes back.
    if (WhatIsThere() == thing) {
      m_known.insert(thing);
      Keep(thing);
    }
    m_isLooking = false;
  }

  // From the last new thing until now.
  void EndWait() {
    const double wait = m_player.Now() - std::exchange(m_news, m_player.Now());
    // With news at minute 10 and again at 14, the wait is 240 seconds from second 600 on. Of equal
    // waits the first is kept.
    if (wait > m_wait) m_wait = wait, m_waitFrom = m_player.Now() - m_start - wait;
  }

  int Tell(const std::string& thing) {
    EndWait();
    const int second = int(m_player.Now() - m_start);
    fmt::print("{:2}:{:02}  level {:2} {:7} coins  {}\n", second / 60, second % 60, m_level,
               Player::Game().IsGameReady() ? m_player.Coins() : 0, thing);
    std::fflush(stdout);
    return second;
  }

  void Keep(const std::string& thing) {
    // Taken before the frames below pass, so that the picture's name and the printed line show the
    // same time.
    const int second = Tell(thing);
    // Lives only for this one picture, so the rest of the hour goes by without a display of his
    // making.
    engine::Display display({.width = 1920, .height = 1080});
    m_player.Pass(0.2f);
    engine::SaveFile(m_album / fmt::format("{:02}-{:02} {}.png", second / 60, second % 60, thing),
                     engine::EncodePng(engine::TakePicture(display)));
  }

  static constexpr const char* kWays[] = {"Bottom/Bonus", "Bottom/Inbox", "Bottom/Goals",   "Bottom/Top",
                                          "Bottom/Boxes", "Bottom/Store", "TopBar/Portrait"};
  // The order counts: the player is built with the services, m_start asks the player, and m_news
  // further down begins with m_start.
  TempHome m_home;
  services::Server m_services;
  Player m_player{m_services};
  const double m_start = m_player.Now();
  const std::filesystem::path m_album;
  std::set<std::string> m_known;
  bool m_isLooking = false;
  int m_level = 1;
  double m_news = m_start, m_wait = 0, m_waitFrom = 0;
};

}  // namespace

int main(int count, char** words) {
  // A time that can't be read leaves this empty, which the next line answers with the usage and
  // status 2.
  const auto begin = count == 3 ? engine::DateTime::Parse(words[2]) : std::nullopt;
  if (count < 2 || count > 3 || (count == 3 && !begin)) return std::fputs("first_hour FOLDER [TIME]\n", stderr), 2;
  std::filesystem::create_directories(words[1]);
  try {
    Newcomer(words[1], begin).Live();
  } catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
  }
}
