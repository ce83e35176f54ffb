/*
 * Copies card templates into the rows of a grid and hands back the views in the order of the
 * cards. Both layouts share PlaceCard, which finds row and place from the slot number.
 */
#include "screens/round/cards/LMCardGrid.h"

using engine::Object;

COMPONENT_FIELDS(LMCardGrid, m_OrderedRows, m_spacing)
COMPONENT_FIELDS(LMCardGridTwoByTwo, m_onlyRow)
COMPONENT_FIELDS(LMCardGridFiveByThree)

Object* LMCardGrid::PlaceCard(const Object& card, int slot, int columns) const {
  Object* copy = Object::Copy(card, m_OrderedRows.at(std::size_t(slot / GetColumnCount())).Get());
  // Centred on the row: of two columns the places are -0.5 and 0.5 card steps, while a single card
  // gets 0. Slot 7 of five columns is row 1, place 2, offset 0.
  const float column = float(slot % GetColumnCount()) - float(columns - 1) / 2;
  copy->GetRect()->SetAnchoredPosition({column * (copy->GetRect()->GetWidth() + m_spacing), 0});
  return copy;
}

const LMCardGrid::Cards& LMCardGridTwoByTwo::SetupGrid(int cardCount, const Object& activeCardTemplate, const Object&) {
  m_Cards.clear();
  // One or two cards fit in the first row, which then moves to its place for standing alone.
  if (cardCount <= 2) {
    m_OrderedRows.at(1)->SetActive(false);
    m_OrderedRows[0]->GetRect()->SetAnchoredPosition(m_onlyRow);
  }
  for (int i = 0; i < cardCount; ++i)
    m_Cards.push_back(PlaceCard(activeCardTemplate, i, std::min(cardCount, 2))->Get<LMBingoCardView>());
  return m_Cards;
}

const LMCardGrid::Cards& LMCardGridFiveByThree::SetupGrid(int cardCount, const Object& activeCardTemplate,
                                                          const Object& deadCardTemplate) {
  m_Cards.clear();
  for (int i = 0; i < kSlots; ++i) {
    if (i < cardCount) {
      m_Cards.push_back(PlaceCard(activeCardTemplate, i, GetColumnCount())->Get<LMBingoCardView>());
    } else {
      PlaceCard(deadCardTemplate, i, GetColumnCount());
    }
  }
  return m_Cards;
}
