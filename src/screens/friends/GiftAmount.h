// A thing and how many of it.
#pragma once
#include "engine/draw/Image.h"
#include "engine/scene/SceneFile.h"
#include "refdata/rewards/RewardGroup.h"
#include "ui/texts/LMText.h"

class GiftAmount : public engine::Component {
  COMPONENT(GiftAmount, engine::Component)
 public:
  void Show(const Reward& reward);
  // All that a group brings for sure, as far as there is room, in place of what stood there.
  static void ShowAll(engine::Object& rows, const engine::Template& row, const RewardGroup& group, std::size_t most);

 private:
  engine::Linked<engine::Image> m_icon;
  engine::Linked<LMText> m_amount;
};
