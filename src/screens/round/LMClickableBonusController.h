#pragma once
#include <deque>

#include "screens/round/LMClickableBonus.h"

class LMGameViewController;

// Lets a balloon rise for every bingo of a round that daubs by itself. Balloons are used again and again.
class LMClickableBonusController : public engine::Component {
  COMPONENT(LMClickableBonusController, engine::Component)
 public:
  void Setup(LMGameViewController& viewController, bool enableClickables);
  void QueueUpClickableBonus(int bingoLevel);
  void ReturnClickableToPool(LMClickableBonus& balloon);
  void OnClickableCollected(int bingoLevel);

 private:
  LMClickableBonus* GetBonusObject();

  engine::Linked<LMClickableBonus> m_ClickableBonusTemplate;
  bool m_clickablesEnabled = false;
  std::deque<engine::Handle<LMClickableBonus>> m_inactiveBonusObjects;
  engine::Handle<LMGameViewController> m_gameViewController;
};
