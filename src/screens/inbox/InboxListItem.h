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

 private:
  engine::Linked<engine::Image> m_giftImage;
  engine::Linked<LMText> m_giftQty;
};

class InboxListItem : public engine::Component {
  COMPONENT(InboxListItem, engine::Component)
  HANDLERS(InboxListItem, OnOpenClick)
 public:
  // Only the first rewards have room.
  void Setup(const PlatformInboxMessage& message, const std::vector<std::pair<std::string, int>>& rewards,
             std::function<void()> onOpen);
  void OnOpenClick() { m_onOpen(); }
  void Leave();

 private:
  static constexpr size_t kIcons = 2;
  engine::Linked<LMText> m_headingText, m_summaryText, m_expiryText;
  engine::Handle<engine::Object> m_subIconContainer;  // both: only on what may bring something
  engine::Template m_subIconTemplate;
  std::function<void()> m_onOpen;
};
