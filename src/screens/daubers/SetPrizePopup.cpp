#include "screens/daubers/SetPrizePopup.h"

#include "core/CasualGame.h"
#include "economy/items/ItemController.h"
#include "ui/texts/Translate.h"
#include "ui/widgets/Picture.h"

COMPONENT_FIELDS(SetPrizePopup, m_daubers)

void SetPrizePopup::Show(CasualViewController& screen, const DauberSet& set, int level, const Amounts& paid,
                         Done onRead) {
  std::vector<BoughtThing> things;
  for (auto& [reference, quantity] : paid) {
    const auto item = CasualGame::Get()->m_items->Get(reference);
    things.push_back({item->GetProductImage(), item->SmallImage(), quantity});
  }
  const Words words{.title = Translate("Set Level {0}!", {std::to_string(level)}), .text = set.GetGroupName()};
  auto* popup = dynamic_cast<SetPrizePopup*>(
      BoughtPopup::Create(&screen, &screen.GetObject(), things, words, std::move(onRead), "SetPrizePopupTemplate"));
  if (!popup) return;
  auto& daubers = set.GetDaubers();
  for (std::size_t i = 0; i < popup->m_daubers.size(); ++i) {
    popup->m_daubers[i]->GetObject().SetActive(i < daubers.size());
    if (i < daubers.size()) ShowPicture(popup->m_daubers[i], daubers[i]->image_large());
  }
}
