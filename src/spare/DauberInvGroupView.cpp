/*
 * Fills a fixed set of item views with the daubers of one group. Initialize copies the template
 * once for each place; UpdateGroup then reuses these items, hides the spare ones and works out the
 * level and progress texts. UpdateDauber puts them on the item and keeps the dauber for a later
 * click.
 */
#include "spare/DauberInvGroupView.h"

#include <fmt/format.h>

#include "engine/base/Log.h"
#include "ui/texts/Translate.h"
#include "ui/widgets/Picture.h"

COMPONENT_FIELDS(DauberInvGroupViewItem, m_container, m_tierText, m_unlockedTint, m_lockedTint, m_image, m_lockedLabel,
                 m_activeLabel, m_rarityFrame, m_progressContainer, m_progressText, m_levelText)

void DauberInvGroupViewItem::UpdateDauber(std::shared_ptr<const Dauber> dauber, bool displayProgress,
                                          const std::string& progress, const std::string& level, bool active) {
  m_dauber = std::move(dauber);
  // Locked means that the player owns no piece of it.
  const bool isLocked = m_dauber->GetQuantity() == 0;
  if (m_lockedLabel) m_lockedLabel->SetActive(isLocked);
  if (m_activeLabel) m_activeLabel->SetActive(active);
  if (m_tierText) m_tierText->SetText(std::string(engine::EnumName(m_dauber->rarity())), true);
  if (m_rarityFrame) m_rarityFrame->SetRarity(m_dauber->rarity());
  if (m_progressContainer) m_progressContainer->SetActive(displayProgress);
  if (m_progressText) m_progressText->ShowWords(progress);
  if (m_levelText) {
    m_levelText->ShowWords(level);
    m_levelText->GetObject().SetActive(m_dauber->HasLevels());
  }
  if (!m_image) return;
  // Without a path the image turns transparent, so that a reused item doesn't keep the picture of
  // its last dauber.
  if (m_dauber->image_large().empty()) {
    engine::LogWarning("Invalid image path");
    return m_image->SetColor({1, 1, 1, 0});
  }
  m_image->SetColor(isLocked ? m_lockedTint : m_unlockedTint);
  ShowPicture(m_image, m_dauber->image_large());
}

// To be called once, before UpdateGroup: a second call would append another set of items. The
// template has to carry a DauberInvGroupViewItem.
void DauberInvGroupView::Initialize(const engine::Object* dauberTemplate, int maxDauberViewItems,
                                    const DauberInvGroupViewItem::OnSelected& onSelected) {
  if (!dauberTemplate) return engine::LogError("DauberInvGroupView: No dauber template");
  for (int i = 0; i < maxDauberViewItems; ++i) {
    auto* item = engine::Object::Copy(*dauberTemplate, m_container.Get())->Get<DauberInvGroupViewItem>();
    item->Initialize(onSelected);
    m_Daubers.push_back(item);
  }
}

void DauberInvGroupView::UpdateGroup(const std::string& groupName,
                                     const std::vector<std::shared_ptr<const Dauber>>& daubers,
                                     const std::string& currentDauberRef) {
  m_container->SetActive(!daubers.empty());
  if (m_labelText) m_labelText->ShowWords(daubers.empty() ? "" : groupName);
  // The container is already hidden here, so the items can keep their old content.
  if (daubers.empty()) return engine::LogWarning("Empty dauber group: {}", groupName);
  // The loop runs over the items, so daubers beyond the number given to Initialize are not shown.
  for (std::size_t i = 0; i < m_Daubers.size(); ++i) {
    const bool isUsed = i < daubers.size();
    m_Daubers[i]->Show(isUsed);
    if (!isUsed) continue;
    const auto& dauber = daubers[i];
    const int level = dauber->GetLevel(), span = dauber->PiecesRequiredForNextLevel();
    // Counts from the start of the current level: with 7 pieces, 5 of them required for this
    // level, and a span of 10 it reads "2/10".
    const std::string progress =
        fmt::format("{}/{}", dauber->GetQuantity() - dauber->PiecesRequiredForLevel(level), span);
    // A span of 0 means that no further level is left: the progress container is hidden and the
    // text is "MAX".
    m_Daubers[i]->UpdateDauber(dauber, span > 0, span > 0 ? progress : "MAX",
                               Translate("LVL {0}", {std::to_string(level)}), dauber->reference == currentDauberRef);
  }
}
