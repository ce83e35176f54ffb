// Writes down what happens in a round, from the coins paid to the tallies on the bus, as the game's own state shows it.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "screens/play/Player.h"

class CardCellData;
class LMGameController;

class RoundLog : public engine::Living {
 public:
  explicit RoundLog(Player& player);
  ~RoundLog() override { m_player.onFrame = {}; }
  RoundLog(const RoundLog&) = delete;

  const std::string& Text() const { return m_text; }
  int Count(const std::string& word) const;  // lines with it

 private:
  template <class... Args>
  void Write(fmt::format_string<Args...> format, Args&&... args) {
    m_text +=
        fmt::format("{:7.2f}  ", m_player.Now() - m_start) + fmt::format(format, std::forward<Args>(args)...) + "\n";
  }
  void Look();
  void LookAtWallet();
  void LookAtRound(const LMGameController& round);

  Player& m_player;
  double m_start;
  std::string m_text, m_scene;
  std::map<std::string, int> m_wallet;
  int m_calls = 0, m_powerups = 0;
  std::map<int, int> m_daubs, m_bingos;  // by card
};
