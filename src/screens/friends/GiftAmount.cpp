#include "screens/friends/GiftAmount.h"

#include <algorithm>

#include "core/CasualGame.h"
#include "ui/widgets/Picture.h"

COMPONENT_FIELDS(GiftAmount, m_icon, m_amount)

void GiftAmount::Show(const Reward& reward) { ShowReward(m_icon, *m_amount, reward.ItemName, reward.QuantityMax); }

void GiftAmount::ShowAll(engine::Object& rows, const engine::Template& row, const RewardGroup& group,
                         std::size_t most) {
  for (auto* old : rows.GetAllInChildren<GiftAmount>()) old->GetObject().Destroy();
  if (group.grantMethod != GrantMethod::All) return;
  for (std::size_t i = 0; i < std::min(most, group.Rewards.size()); ++i)
    engine::Object::Copy(*row, &rows)->Get<GiftAmount>()->Show(group.Rewards[i]);
}
