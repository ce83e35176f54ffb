// The page of the store with surprise boxes. Who buys one sees it open, and then what it brought.
#pragma once
#include <functional>

#include "assets/VexoImageCacher.h"
#include "screens/boxes/GachaStoreItemView.h"
#include "store/boxes/GachaBoxes.h"
#include "ui/popups/PopupQueue.h"
#include "ui/views/CasualView.h"
#include "ui/views/CasualViewItems.h"
#include "ui/widgets/LMButton.h"

class GachaStoreView : public CasualView {
  COMPONENT(GachaStoreView, CasualView)
  HANDLERS(GachaStoreView, LeftButtonPressed, RightButtonPressed)
 public:
  ~GachaStoreView() override { m_images.Dispose(); }
  using Boxes = std::vector<std::shared_ptr<GachaBox>>;
  // The first call comes when the player has seen all that he got, the other when he has read what he lacks.
  void Setup(CasualViewController& controller, LumoraGame& game, Boxes boxes, std::function<void()> onGranted,
             std::function<void(const std::string& currency)> onShort);
  void LeftButtonPressed();
  void RightButtonPressed();
  void PurchaseGachaItem(GachaBox& box);

 private:
  int Remaining() const { return int(activeGachas.size()) - m_offset; }
  int PageSize() const { return m_showFourPacks ? 4 : 3; }
  void ShowGachaProducts();
  void ShowGachaSummary(const GachaPull& pull, const std::string& packURL);
  void ShowBlocker();
  void HideBlocker();
  void Say(const std::string& message, Done onRead = {});

  // Up to two boxes are wide. The last one is gold.
  engine::Template m_gachaItemTemplate, m_bestItemTemplate, m_narrowItemTemplate, m_narrowBestItemTemplate;
  engine::Template m_ClickBlocker;
  engine::Linked<engine::Object> m_gachaItemContainer;
  engine::Linked<LMButton> m_LeftButton, m_RightButton;
  engine::Linked<engine::Object> m_empty;  // seen when there is no box
  std::vector<engine::Handle<GachaStoreItemView>> m_gachaItemViews;
  Boxes activeGachas;
  int m_offset = 0;  // the first box of the page
  bool m_showFourPacks = false;
  engine::Handle<CasualViewController> m_controller;
  engine::Handle<LumoraGame> m_game;
  std::function<void()> m_onGranted;
  std::function<void(const std::string& currency)> m_onShort;
  VexoImageCacher m_images;
  std::shared_ptr<PopupQueue> m_summary;
  engine::Handle<CasualViewItem> m_blocker;  // lies over the whole screen until the last popup has gone
};
