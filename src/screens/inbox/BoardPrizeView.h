// The prize of a board in the inbox: on which board it was won, for which rank, and what it is.
#pragma once
#include "screens/inbox/InboxListItem.h"

class LumoraGame;

class BoardPrizeView : public engine::Component {
  COMPONENT(BoardPrizeView, engine::Component)
 public:
  struct Prize {
    std::string boardPicture, period, item;
    int quantity = 0, rank = 0;
    bool HasMedal() const { return rank >= 1 && rank <= 3; }
  };
  // None for what was won elsewhere, or on a board that is no more.
  static std::optional<Prize> Find(const LumoraGame& game, const PlatformInboxMessage& message);
  void Show(const Prize& prize);

 private:
  engine::Linked<engine::Image> m_board, m_medal;
  std::vector<engine::Sprite> m_medals;  // of the first ranks
  engine::Linked<LMText> m_rank, m_period;
  engine::Linked<InboxItemGiftIcon> m_gift;
};
