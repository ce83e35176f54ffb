// Who the player is, what he has won, and the dauber in use.
#pragma once
#include <memory>
#include <vector>

#include "engine/draw/Image.h"
#include "ui/texts/LMText.h"
#include "ui/views/CasualView.h"
#include "ui/widgets/Face.h"

class Dauber;
class LumoraGame;
class PlayerDataItem;
class StageData;

class UserStatsView : public CasualView {
  COMPONENT(UserStatsView, CasualView)
 public:
  void Setup(LumoraGame& game);
  void Refresh();

 protected:
  void OnShowStart(Done onShowComplete) override;

 private:
  std::int64_t FindStartTime() const;
  std::string FindFavoriteStage(const PlayerDataItem& player) const;
  void ShowDauber(const Dauber* dauber);
  void LoadFacebookInfo();

  engine::Linked<LMText> m_playerNameText, m_startedAtText, m_greatestWinningText, m_totalWinningsText;
  engine::Linked<LMText> m_favoriteStageText, m_dauberLevelText, m_boostText;
  engine::Handle<Face> m_profileImage;
  engine::Handle<engine::Image> m_activeDauberImage, m_boostImage;
  std::vector<engine::Handle<engine::Object>> m_dauberEffectUI;  // only for a dauber with levels
  engine::Handle<LumoraGame> m_game;
  std::vector<std::shared_ptr<StageData>> m_stages;  // as the lobby shows them
};
