// The end of a season: the old emblem turns into the new one. It leads to the prize in the inbox, or to the league.
#pragma once
#include "engine/draw/Image.h"
#include "events/leagues/League.h"
#include "events/leagues/SeasonResult.h"
#include "ui/popups/PopupView.h"
#include "ui/widgets/Face.h"
#include "ui/widgets/LMButton.h"
#include "ui/widgets/RewardAmount.h"

class LMCasualViewController;

class SeasonResultPopup : public PopupView {
  COMPONENT(SeasonResultPopup, PopupView)
  HANDLERS(SeasonResultPopup, OnGoClicked)
 public:
  // The league as it is in the new season. Already being shown; none without such tiers.
  static SeasonResultPopup* Create(LMCasualViewController& controller, const SeasonResult& result,
                                   const League& league);
  static bool IsOfOwnClub(const SeasonResult& result);  // otherwise he has left it since
  void OnGoClicked();

 private:
  void Setup(const SeasonResult& result, const League::Tier& before, const League::Tier& now);
  void ShowPrizes(const SeasonResult& result);
  void TurnEmblem(const std::string& picture, bool isRise);

  engine::Linked<engine::Object> m_rays, m_confetti;
  engine::Linked<engine::Image> m_emblem;
  engine::Linked<LMText> m_title, m_club, m_clubName;
  engine::Linked<engine::Image> m_clubSign;
  engine::Linked<engine::Object> m_ownPanel;
  engine::Linked<LMText> m_player;
  engine::Linked<Face> m_face;
  engine::Linked<engine::Object> m_prize;
  std::vector<engine::Handle<RewardAmount>> m_prizes;  // as many as there is room for
  engine::Linked<LMButton> m_go;
  bool m_hasPrize = false;
};
