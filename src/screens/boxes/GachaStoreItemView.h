// A box in the store: its picture, its price, and what it may hold.
#pragma once
#include <functional>
#include <memory>

#include "engine/draw/Image.h"
#include "engine/scene/SceneFile.h"
#include "ui/texts/LMText.h"

class GachaBox;
class LumoraGame;
class VexoImageCacher;

class GachaStoreItemView : public engine::Component {
  COMPONENT(GachaStoreItemView, engine::Component)
  HANDLERS(GachaStoreItemView, OnPurchaseGachaPressed, OnShowGachaContentPressed)
 public:
  using OnBox = std::function<void(const std::shared_ptr<GachaBox>& box)>;
  void Setup(std::shared_ptr<GachaBox> box, LumoraGame& game, VexoImageCacher& images, OnBox onPurchase,
             OnBox onShowContent);
  void OnPurchaseGachaPressed() { m_onPurchaseGacha(m_gachaBox); }
  void OnShowGachaContentPressed() { m_onShowGachaContent(m_gachaBox); }

 private:
  engine::Linked<engine::Image> m_gachaImage, m_costIcon;
  engine::Linked<LMText> m_costText;
  std::shared_ptr<GachaBox> m_gachaBox;
  OnBox m_onPurchaseGacha, m_onShowGachaContent;
};
