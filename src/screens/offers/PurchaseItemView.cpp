#include "screens/offers/PurchaseItemView.h"

#include "assets/VexoImageCacher.h"
#include "ui/widgets/Picture.h"

COMPONENT_FIELDS(PurchaseItemView, itemImage, m_quantityText, m_itemNameText, m_badgeObject, m_badgeTextTop,
                 m_badgeTextBottom)

void PurchaseItemView::Initialize(const PurchaseItem& purchaseItem, const Reward& reward,
                                  VexoImageCacher& imageCacher) {
  m_quantityText->ShowNumber(reward.QuantityMin);
  m_itemNameText->SetText(purchaseItem.GetItem(reward)->GetName(reward.QuantityMin), true);
  m_badgeObject->SetActive(purchaseItem.ShowsBadge());
  m_badgeTextTop->SetText(purchaseItem.BadgeTextTop(), true);
  m_badgeTextBottom->SetText(purchaseItem.BadgeTextBottom(), true);
  const std::string path = purchaseItem.GetImagePath(reward);
  if (!purchaseItem.IsURLImage()) return ShowPicture(itemImage, path);
  imageCacher.DownloadImage(path,
                            engine::Bind(itemImage.Get(), [image = itemImage](bool success, engine::Sprite sprite) {
                              if (success) image->SetSprite(std::move(sprite));
                            }));
}
