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
  // Each tier of prizes is shown by its n-th dauber, so that boxes side by side show different ones.
  void Setup(std::shared_ptr<GachaBox> box, std::size_t n, LumoraGame& game, VexoImageCacher& images, OnBox onPurchase,
             OnBox onShowContent);
  void OnPurchaseGachaPressed() { m_onPurchaseGacha(m_gachaBox); }
  void OnShowGachaContentPressed() { m_onShowGachaContent(m_gachaBox); }

 private:
  void ShowTiers(LumoraGame& game, std::size_t n);

  engine::Linked<engine::Image> m_gachaImage, m_costIcon;
  engine::Linked<LMText> m_nameText, m_drawsText, m_costText;
  engine::Linked<engine::Object> m_tiers;
  engine::Template m_tierTemplate;
  engine::Handle<LMText> m_sureText;  // which rarity comes for sure, where that has room
  std::shared_ptr<GachaBox> m_gachaBox;
  OnBox m_onPurchaseGacha, m_onShowGachaContent;
};
