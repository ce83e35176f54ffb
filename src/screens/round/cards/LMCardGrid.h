// Where the cards of a round lie. Rows fill from left to right, the top row first.
#pragma once
#include "screens/round/cards/LMBingoCardView.h"

class LMCardGrid : public engine::Component {
  COMPONENT(LMCardGrid, engine::Component)
 public:
  using Cards = std::vector<engine::Handle<LMBingoCardView>>;
  virtual int GetColumnCount() const { return 5; }
  // Answers the new cards in their order.
  virtual const Cards& SetupGrid(int /*cardCount*/, const engine::Object& /*activeCardTemplate*/,
                                 const engine::Object& /*deadCardTemplate*/) {
    return m_Cards;
  }

 protected:
  // Into the place of that slot. Cards keep their places when one of them comes to the front of its row.
  engine::Object* PlaceCard(const engine::Object& card, int slot, int columns) const;

  std::vector<engine::Handle<engine::Object>> m_OrderedRows;
  float m_spacing = 10;  // between the cards of a row
  Cards m_Cards;
};

// Up to four cards. Two of them lie side by side.
class LMCardGridTwoByTwo : public LMCardGrid {
  COMPONENT(LMCardGridTwoByTwo, LMCardGrid)
 public:
  int GetColumnCount() const override { return 2; }
  const Cards& SetupGrid(int cardCount, const engine::Object& activeCardTemplate,
                         const engine::Object& deadCardTemplate) override;

 private:
  engine::Vec2 m_onlyRow;  // its place when there is no other
};

// Up to fifteen; places without a card show that they are free.
class LMCardGridFiveByThree : public LMCardGrid {
  COMPONENT(LMCardGridFiveByThree, LMCardGrid)
 public:
  const Cards& SetupGrid(int cardCount, const engine::Object& activeCardTemplate,
                         const engine::Object& deadCardTemplate) override;

 private:
  static constexpr int kSlots = 15;
};
