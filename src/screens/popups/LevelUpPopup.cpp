#include "screens/popups/LevelUpPopup.h"

#include <algorithm>

#include "core/CasualGame.h"
#include "economy/items/ItemController.h"
#include "refdata/rewards/Currencies.h"
#include "ui/sound/LMSoundController.h"
#include "ui/widgets/Picture.h"

COMPONENT_FIELDS(LevelUpPopup, m_levelText, m_rewardsContainer, m_secondRow, m_board, m_star, m_rewardTemplate,
                 m_rewardTemplateText, m_rewardTemplateName, m_rewardTemplateIcon, m_maxBetIncrease, coinIcon,
                 premiumIcon)

LevelUpPopup* LevelUpPopup::Create(CasualViewController* controller, engine::Object* parent, int level,
                                   const std::optional<RewardGroup>& rewards, bool maxBetIncreased,
                                   LMSoundController* audio, Done continueCallback, bool manualShow) {
  auto* popup = PopupView::Create<LevelUpPopup>("LevelUpPopupTemplate", controller, parent);
  if (!popup) return nullptr;
  popup->Setup(level, rewards, maxBetIncreased, audio, std::move(continueCallback));
  if (!manualShow) popup->Show();
  return popup;
}

void LevelUpPopup::Setup(int level, const std::optional<RewardGroup>& rewards, bool maxBetIncreased,
                         LMSoundController* audio, Done continueCallback) {
  m_audio = audio;
  m_continueCallback = std::move(continueCallback);
  m_levelText->ShowWords(std::to_string(level));
  const auto shown = rewards ? rewards->GetRewards() : std::vector<Reward>();
  for (auto& reward : shown) AddLevelUpReward(reward.ItemName, reward.GetQuantity());
  m_rewardTemplate->SetActive(false);
  if (m_maxBetIncrease) {
    m_maxBetIncrease->MoveToFront();
    m_maxBetIncrease->SetActive(maxBetIncreased);
  }
  ArrangeRows(shown.size() + maxBetIncreased);
}

// A row has room for what one level brings, the fifth thing on a wider board. Several levels at once fill two, on a
// higher board below a smaller star.
void LevelUpPopup::ArrangeRows(std::size_t count) {
  constexpr std::size_t kRoom = 5;
  constexpr float kWidest = 300, kGap = 20, kFifth = 246;  // of things in a row
  constexpr float kSmaller = 0.86f, kBetween = 16, kStarScale = 0.52f, kStarHigher = 145;
  const std::size_t perRow = count > kRoom ? (count + 1) / 2 : count;
  if (perRow >= kRoom)
    for (auto* wider : {m_board.Get(), m_rewardsContainer.Get(), m_secondRow.Get()})
      wider->GetRect()->SetSizeDelta(wider->GetRect()->GetSizeDelta() + engine::Vec2{kFifth, 0});
  const float share =
      (m_rewardsContainer->GetRect()->GetWidth() + kGap) / float(std::clamp(perRow, std::size_t(1), kRoom)) - kGap;
  std::vector<engine::Object*> shown;
  for (int i = 0; i < m_rewardsContainer->GetChildCount(); ++i)
    if (auto* entry = m_rewardsContainer->GetChild(i); entry->IsActive()) shown.push_back(entry);
  for (auto* entry : shown) entry->GetRect()->SetSize({std::min(kWidest, share), entry->GetRect()->GetHeight()});
  if (count <= kRoom) return;
  for (std::size_t i = perRow; i < shown.size(); ++i) shown[i]->SetParent(m_secondRow.Get());
  m_secondRow->SetActive(true);
  const float scale = std::min(kSmaller, float(kRoom) / float(perRow));
  const float row = m_secondRow->GetRect()->GetHeight(), higher = row * scale + kBetween;
  m_board->GetRect()->SetSizeDelta(m_board->GetRect()->GetSizeDelta() +
                                   engine::Vec2{0, higher - row * (1 - scale) / 2});
  m_star->SetScale({kStarScale, kStarScale, 1});
  m_star->GetRect()->SetAnchoredPosition(m_star->GetRect()->GetAnchoredPosition() + engine::Vec2{0, kStarHigher});
  for (auto& row : {m_rewardsContainer.Get(), m_secondRow.Get()}) row->SetScale({scale, scale, 1});
  auto& first = *m_rewardsContainer->GetRect();
  first.SetAnchoredPosition(first.GetAnchoredPosition() + engine::Vec2{0, higher});
}

void LevelUpPopup::AddLevelUpReward(const std::string& itemName, int quantity) {
  const engine::Sprite currency = itemName == kSoftCurrency   ? coinIcon
                                  : itemName == kHardCurrency ? premiumIcon
                                                              : engine::Sprite();
  m_rewardTemplateIcon->SetSprite(currency);
  m_rewardTemplateText->ShowNumber(quantity);
  const auto game = CasualGame::Get();
  const auto item = game->m_items->Get(itemName);
  m_rewardTemplateName->SetText(item->GetName(quantity), true);
  auto* entry = engine::Object::Copy(*m_rewardTemplate, m_rewardsContainer.Get());
  entry->SetActive(true);
  if (currency) return;
  // Anything else brings its own picture.
  auto* icon = entry->FindChild(m_rewardTemplateIcon->GetObject().GetName())->Get<engine::Image>();
  icon->SetColor({1, 1, 1, 0});
  ShowPicture(icon, item->SmallImage(), [icon](bool success) {
    if (success) icon->SetColor({});
  });
}

void LevelUpPopup::OnShowStart(Done onShowComplete) {
  PopupView::OnShowStart(std::move(onShowComplete));
  if (m_audio) m_audio->FireSoundEvent(LMSoundEvents::EventKey::OnLevelUp);
}
