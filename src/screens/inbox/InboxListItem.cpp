#include "screens/inbox/InboxListItem.h"

#include "core/CasualGame.h"
#include "economy/items/ItemController.h"
#include "engine/scene/Object.h"
#include "ui/texts/TextHelper.h"
#include "ui/texts/Translate.h"
#include "ui/widgets/Picture.h"

// Other players write what they like, also a whole book. What doesn't fit into the line, or into the two that there is
// room for, is left out even in small letters.
static void ShowLine(LMText& line, std::string text) {
  constexpr float kSmallest = 28, kLineHeight = 36, kFilled = 0.9f;  // words end before their line does
  constexpr size_t kLongest = 200;
  for (char& byte : text)
    if (static_cast<unsigned char>(byte) < ' ') byte = ' ';
  const auto cut = [&](size_t length) {
    while (length > 0 && (text[length] & 0xC0) == 0x80) --length;  // no letter is cut apart
    text.resize(length);
  };
  if (text.size() > kLongest) cut(kLongest);
  line.SetText(text, false);
  const auto& place = *line.GetObject().GetRect();
  const float lines = place.GetHeight() < 2 * kLineHeight ? 1 : 2 * kFilled;
  const float room = lines * place.GetWidth() * line.GetSize() / kSmallest;
  for (float width; (width = line.GetPreferredWidth()) > room && text.size() > 4; line.SetText(text + "...", false))
    cut(size_t(float(text.size()) * room / width * 0.95f));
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
