// Draws a winning pattern: its sprite once for each cell of the pattern.
//
//   + BingoPatternImage sprite=ui/round bingoPatternString="XOOOX,OXOXO,OOXOO,OXOXO,XOOOX"
#pragma once
#include "engine/draw/Image.h"

class BingoPatternImage : public engine::Image {
  COMPONENT(BingoPatternImage, engine::Image)
 public:
  void SetBingoPatternString(std::string pattern);
  int GetCardWidth() const { return m_cardWidth; }
  int GetCardHeight() const { return int(m_bingoPattern.size()); }

 protected:
  void OnEnable() override;
  void OnFillMesh(engine::Mesh& mesh) override;

 private:
  void ParseBingoPattern();
  std::string m_bingoPatternString;  // rows from the top down, parted by commas; an X for each cell
  std::vector<std::string> m_bingoPattern;
  int m_cardWidth = 0;  // of the longest row
};
