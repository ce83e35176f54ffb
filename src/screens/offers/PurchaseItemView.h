#pragma once
#include "engine/draw/Image.h"
#include "engine/scene/SceneFile.h"
#include "store/catalogue/PurchaseItems.h"
#include "ui/texts/LMText.h"

class VexoImageCacher;

// One line of an offer: its picture, how much it is, and a badge.
class PurchaseItemView : public engine::Component {
  COMPONENT(PurchaseItemView, engine::Component)
 public:
  void Initialize(const PurchaseItem& purchaseItem, const Reward& reward, VexoImageCacher& imageCacher);

 private:
  engine::Linked<engine::Image> itemImage;
  engine::Linked<LMText> m_quantityText, m_itemNameText;
  engine::Linked<engine::Object> m_badgeObject;
  engine::Linked<LMText> m_badgeTextTop, m_badgeTextBottom;
};
