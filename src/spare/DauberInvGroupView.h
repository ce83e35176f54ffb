// Daubers that belong together, as a plain list.
#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "economy/daubers/Dauber.h"
#include "engine/draw/Image.h"
#include "engine/scene/SceneFile.h"
#include "ui/texts/LMText.h"
#include "ui/widgets/RarityTierFrame.h"

// One place in the list. It is reused for different daubers, so UpdateDauber sets each part anew,
// and a click reports whichever dauber came last.
class DauberInvGroupViewItem : public engine::Component {
  COMPONENT(DauberInvGroupViewItem, engine::Component)
  HANDLERS(DauberInvGroupViewItem, OnDauberClick)
 public:
  using OnSelected = std::function<void(const std::shared_ptr<const Dauber>&)>;
  // Needed before the first click, as calling an empty std::function throws.
  void Initialize(OnSelected onSelected) { m_onSelected = std::move(onSelected); }
  // Switches only the container, so the dauber and its texts stay as they were.
  void Show(bool show) { m_container->SetActive(show); }
  void UpdateDauber(std::shared_ptr<const Dauber> dauber, bool displayProgress, const std::string& progress,
                    const std::string& level, bool active);
  void OnDauberClick() { m_onSelected(m_dauber); }

 private:
  // Has to be linked, since Show uses it unchecked; the handles below are optional parts that
  // UpdateDauber tests first.
  engine::Linked<engine::Object> m_container;
  engine::Handle<LMText> m_tierText;
  // The tint multiplies nothing by itself: UpdateDauber picks one of the two by whether the
  // quantity is 0.
  engine::Color m_unlockedTint, m_lockedTint{0.3f, 0.3f, 0.3f};
  engine::Handle<engine::Image> m_image;
  engine::Handle<engine::Object> m_lockedLabel, m_activeLabel;
  engine::Handle<RarityTierFrame> m_rarityFrame;
  engine::Handle<engine::Object> m_progressContainer;
  engine::Handle<LMText> m_progressText, m_levelText;
  // Shared, so that it is still there when the click comes.
  std::shared_ptr<const Dauber> m_dauber;
  OnSelected m_onSelected;
};

// No component itself: its owner hands it the container and the label, then calls Initialize and
// after that UpdateGroup as often as the daubers change.
class DauberInvGroupView {
 public:
  DauberInvGroupView(engine::Object& container, engine::Handle<LMText> labelText)
      : m_container(&container), m_labelText(labelText) {}
  void Initialize(const engine::Object* dauberTemplate, int maxDauberViewItems,
                  const DauberInvGroupViewItem::OnSelected& onSelected);
  void UpdateGroup(const std::string& groupName, const std::vector<std::shared_ptr<const Dauber>>& daubers,
                   const std::string& currentDauberRef);

 private:
  engine::Handle<engine::Object> m_container;
  engine::Handle<LMText> m_labelText;
  // One for each place, made by Initialize; the index is that of the dauber in the group.
  std::vector<engine::Handle<DauberInvGroupViewItem>> m_Daubers;
};
