// Shows one winning pattern after the other.
#pragma once
#include "engine/scene/SceneFile.h"
#include "screens/setup/BingoPatternImage.h"
#include "ui/texts/LMText.h"

class BingoPatternView : public engine::Component {
  COMPONENT(BingoPatternView, engine::Component)
 public:
  void SetPatterns(std::string name, std::vector<std::string> patterns) {
    m_bingoPatternName = std::move(name);
    m_bingoPatterns = std::move(patterns);
  }

 protected:
  void OnFrame(float seconds) override;

 private:
  engine::Handle<BingoPatternImage> m_patternImage;
  engine::Handle<LMText> m_patternTitle;
  std::vector<std::string> m_bingoPatterns;
  std::string m_bingoPatternName;
  float m_cycleInterval = 0;  // seconds
  std::size_t m_currentIndex = 0;
  float m_remainingTimeInInterval = 0;
};
