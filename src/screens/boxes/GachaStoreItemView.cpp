#include "screens/boxes/GachaStoreItemView.h"

#include "assets/VexoImageCacher.h"
#include "core/LumoraGame.h"
#include "economy/items/ItemController.h"
#include "store/boxes/GachaBox.h"
#include "ui/widgets/Picture.h"

COMPONENT_FIELDS(GachaStoreItemView, m_gachaImage, m_costText, m_costIcon)

void GachaStoreItemView::Setup(std::shared_ptr<GachaBox> box, LumoraGame& game, VexoImageCacher& images,
                               OnBox onPurchase, OnBox onShowContent) {
  m_gachaBox = std::move(box);
  m_onPurchaseGacha = std::move(onPurchase);
  m_onShowGachaContent = std::move(onShowContent);
  const RDGachaBox& record = *m_gachaBox->m_gachaBox;
  images.DownloadImage(record.imageURL,
                       engine::Bind(this, [this, shown = m_gachaBox](bool success, engine::Sprite sprite) {
                         if (success && shown == m_gachaBox) m_gachaImage->SetSprite(std::move(sprite));
                       }));
  ShowPicture(m_costIcon, game.m_items->Get(record.currencyItem)->LargeImage());
  m_costText->ShowNumber(record.cost);
}
