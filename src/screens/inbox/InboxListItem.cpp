#include "screens/inbox/InboxListItem.h"

#include "core/CasualGame.h"
#include "engine/scene/Object.h"
#include "ui/texts/OthersWords.h"
#include "ui/texts/Translate.h"
#include "ui/widgets/Picture.h"

COMPONENT_FIELDS(InboxItemGiftIcon, m_giftImage, m_giftQty)
COMPONENT_FIELDS(InboxListItem, m_headingText, m_summaryText, m_expiryText, m_subIconContainer, m_subIconTemplate,
                 m_smallIconContainer, m_smallIconTemplate)

static void ShowLine(LMText& line, const std::string& text) {
  constexpr float kLineHeight = 36;
  ShowOthersWords(line, text, line.GetObject().GetRect()->GetHeight() < 2 * kLineHeight ? 1 : 2);
}

void InboxItemGiftIcon::SetItem(const std::string& itemRef, int quantity) {
  ShowReward(m_giftImage, *m_giftQty, itemRef, quantity);
}

void InboxItemGiftIcon::SetRest(std::size_t count) {
  m_giftImage->GetObject().SetActive(false);
  m_giftQty->ShowWords("+" + std::to_string(count));
}

// Its place stays empty for a moment. The next message would move up under a finger that taps twice.
void InboxListItem::Leave() {
  for (int i = 0; i < GetObject().GetChildCount(); ++i) GetObject().GetChild(i)->SetActive(false);
  GetObject().DestroyAfter(0.5f);
}

void InboxListItem::Setup(const PlatformInboxMessage& message, const std::vector<std::pair<std::string, int>>& rewards,
                          std::function<void()> onOpen) {
  m_onOpen = std::move(onOpen);
  // What the game itself has written is English.
  if (m_headingText) ShowLine(*m_headingText, Translate(message.msgData.subject));
  ShowLine(*m_summaryText, Translate(message.msgData.text));
  const auto day = engine::DateTime::FromUnix(message.expiration).GetParts();
  m_expiryText->ShowWords(
      message.expiration < 1 ? ""
                             : Translate("Expires on: {0}/{1}/{2}", {std::to_string(day.month), std::to_string(day.day),
                                                                     std::to_string(day.year)}));
  if (m_subIconContainer) ShowRewards(rewards);
}

void InboxListItem::ShowRewards(const std::vector<std::pair<std::string, int>>& rewards) {
  const bool areMany = rewards.size() > kIcons;
  const size_t shown = rewards.size() > kSmallIcons ? kSmallIcons - 1 : rewards.size();
  const auto add = [&] {
    return engine::Object::Copy(areMany ? *m_smallIconTemplate : *m_subIconTemplate,
                                areMany ? m_smallIconContainer.Get() : m_subIconContainer.Get())
        ->Get<InboxItemGiftIcon>();
  };
  for (size_t i = 0; i < shown; ++i) add()->SetItem(rewards[i].first, rewards[i].second);
  if (shown < rewards.size()) add()->SetRest(rewards.size() - shown);
}
