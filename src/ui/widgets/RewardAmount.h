// A thing and how many of it. A list of what is won takes a line:
//
//   RewardAmount::ShowAll(*m_prizes, m_prizeTemplate, group.GetRewards());
#pragma once
#include "engine/draw/Image.h"
#include "engine/scene/SceneFile.h"
#include "refdata/rewards/Reward.h"
#include "ui/texts/LMText.h"

class RewardAmount : public engine::Component {
  COMPONENT(RewardAmount, engine::Component)
 public:
  void Show(const std::string& item, int quantity);

  // One row for each reward, in place of those that stood there. Of a range, a quantity is drawn.
  static void ShowAll(engine::Object& rows, const engine::Template& row, const std::vector<Reward>& rewards,
                      std::size_t most = 1000);
  // The same where each has its place in the scene. What is left over is hidden.
  static void ShowAll(const std::vector<engine::Handle<RewardAmount>>& places, const std::vector<Reward>& rewards);

 private:
  engine::Linked<engine::Image> m_icon;
  engine::Linked<LMText> m_amount;
};
