// The lobby: what the player has, and a tile for each stage.
#pragma once
#include <memory>
#include <vector>

#include "engine/ui/Slider.h"
#include "ui/texts/LMText.h"
#include "ui/views/CasualView.h"

class LobbyViewController;
class StageData;

class LobbyView : public CasualView {
  COMPONENT(LobbyView, CasualView, m_stageTemplate, m_stages, m_level, m_levelProgress, m_coins, m_gems)
 public:
  void Setup(LobbyViewController& controller, const std::vector<std::shared_ptr<StageData>>& stages);

 protected:
  void OnFrame(float seconds) override;

 private:
  void ShowWallet();

  engine::Template m_stageTemplate;
  engine::Linked<engine::Object> m_stages;  // where the tiles stand
  engine::Linked<LMText> m_level, m_coins, m_gems;
  engine::Linked<engine::Slider> m_levelProgress;
  int m_shownXp = -1, m_shownCoins = -1, m_shownGems = -1;
};
