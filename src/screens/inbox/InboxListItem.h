// One message, and what it brings.
#pragma once
#include <functional>

#include "accounts/inbox/PlatformInbox.h"
#include "engine/draw/Image.h"
#include "engine/scene/SceneFile.h"
#include "ui/texts/LMText.h"

class InboxItemGiftIcon : public engine::Component {
  COMPONENT(InboxItemGiftIcon, engine::Component)
 public:
  void SetItem(const std::string& itemRef, int quantity);
  void SetRest(std::size_t count);  // of what has no room of its own

 private:
  engine::Linked<engine::Image> m_giftImage;
  engine::Linked<LMText> m_giftQty;
};

class InboxListItem : public engine::Component {
  COMPONENT(InboxListItem, engine::Component)
  HANDLERS(InboxListItem, OnOpenClick)
 public:
  void Setup(const PlatformInboxMessage& message, const std::vector<std::pair<std::string, int>>& rewards,
             std::function<void()> onOpen);
  void OnOpenClick() { m_onOpen(); }
  void Leave();

 private:
  void ShowRewards(const std::vector<std::pair<std::string, int>>& rewards);

  static constexpr size_t kIcons = 2, kSmallIcons = 6;  // as many as have room
  engine::Handle<LMText> m_headingText;                 // the subject, where there is room for it
  engine::Linked<LMText> m_summaryText, m_expiryText;
  // Only on what may bring something. Where that is more than large icons have room for, all are small.
  engine::Handle<engine::Object> m_subIconContainer, m_smallIconContainer;
  engine::Template m_subIconTemplate, m_smallIconTemplate;
  std::function<void()> m_onOpen;
};
