#include "screens/inbox/InboxListItem.h"

#include "core/CasualGame.h"
#include "economy/items/ItemController.h"
#include "engine/scene/Object.h"
#include "ui/texts/OthersWords.h"
#include "ui/texts/TextHelper.h"
#include "ui/texts/Translate.h"
#include "ui/widgets/Picture.h"

COMPONENT_FIELDS(InboxItemGiftIcon, m_giftImage, m_giftQty)
COMPONENT_FIELDS(InboxListItem, m_headingText, m_summaryText, m_expiryText, m_subIconContainer, m_subIconTemplate)

static void ShowLine(LMText& line, const std::string& text) {
  constexpr float kLineHeight = 36;
  ShowOthersWords(line, text, line.GetObject().GetRect()->GetHeight() < 2 * kLineHeight ? 1 : 2);
}

void InboxItemGiftIcon::SetItem(const std::string& itemRef, int quantity) {
  m_giftQty->SetText(TextHelper::AddThousandsSeperators(quantity), false);
  ShowPicture(m_giftImage, CasualGame::Get()->m_items->Get(itemRef)->SmallImage());
}

// Its place stays empty for a moment. The next message would move up under a finger that taps twice.
void InboxListItem::Leave() {
  for (int i = 0; i < GetObject().GetChildCount(); ++i) GetObject().GetChild(i)->SetActive(false);
  GetObject().DestroyAfter(0.5f);
}

void InboxListItem::Setup(const PlatformInboxMessage& message, const std::vector<std::pair<std::string, int>>& rewards,
                          std::function<void()> onOpen) {
  m_onOpen = std::move(onOpen);
  ShowLine(*m_headingText, Translate(message.msgData.subject));  // what the game itself has written is English
  ShowLine(*m_summaryText, Translate(message.msgData.text));
  const auto day = engine::DateTime::FromUnix(message.expiration).GetParts();
  m_expiryText->SetText(message.expiration < 1
                            ? ""
                            : Translate("Expires on: {0}/{1}/{2}",
                                        {std::to_string(day.month), std::to_string(day.day), std::to_string(day.year)}),
                        false);
  if (!m_subIconContainer || !m_subIconTemplate) return;
  for (size_t i = 0; i < std::min(rewards.size(), kIcons); ++i)
    engine::Object::Copy(*m_subIconTemplate, m_subIconContainer.Get())
        ->Get<InboxItemGiftIcon>()
        ->SetItem(rewards[i].first, rewards[i].second);
}
