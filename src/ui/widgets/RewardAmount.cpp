#include "ui/widgets/RewardAmount.h"

#include "ui/widgets/Picture.h"

COMPONENT_FIELDS(RewardAmount, m_icon, m_amount)

void RewardAmount::Show(const std::string& item, int quantity) { ShowReward(m_icon, *m_amount, item, quantity); }

void RewardAmount::ShowAll(engine::Object& rows, const engine::Template& row, const std::vector<Reward>& rewards,
                           std::size_t most) {
  for (auto* old : rows.GetAllInChildren<RewardAmount>()) old->GetObject().Destroy();
  for (std::size_t i = 0; i < rewards.size() && i < most; ++i)
    if (const int quantity = rewards[i].GetQuantity(); quantity > 0)
      engine::Object::Copy(*row, &rows)->Get<RewardAmount>()->Show(rewards[i].ItemName, quantity);
}

void RewardAmount::ShowAll(const std::vector<engine::Handle<RewardAmount>>& places,
                           const std::vector<Reward>& rewards) {
  for (std::size_t i = 0; i < places.size(); ++i) {
    const int quantity = i < rewards.size() ? rewards[i].GetQuantity() : 0;
    places[i]->GetObject().SetActive(quantity > 0);
    if (quantity > 0) places[i]->Show(rewards[i].ItemName, quantity);
  }
}
