// The player's club: its sign, what it brings him each day, its place in the league, and who plays in it.
#pragma once
#include "engine/ui/Slider.h"
#include "events/leagues/League.h"
#include "screens/club/ClubMembers.h"
#include "ui/texts/CountDownTimer.h"

class OwnClub : public engine::Component {
  COMPONENT(OwnClub, engine::Component)
  HANDLERS(OwnClub, OnSettingsClicked, OnCollectClicked, OnLeagueClicked, OnRetryClicked)
 public:
  struct Callbacks {
    std::function<void(ClubResponseCode code)> onAnswer;  // to what the player wanted; much may be new now
    std::function<void()> onInventoryChanged;
    std::function<void()> onLeague;
  };
  void Setup(LumoraGame& game, Callbacks callbacks);
  void ShowClub(std::shared_ptr<Club> club);  // and asks for all that is new
  bool CloseInvitations() { return m_members->CloseInvitations(); }
  bool IsInviting() const { return m_members->IsInviting(); }
  engine::Object& GetSign() const { return m_sign->GetObject(); }
  void OnSettingsClicked();
  void OnCollectClicked();
  void OnLeagueClicked() { m_callbacks.onLeague(); }
  void OnRetryClicked() { m_members->Ask(); }

 protected:
  void OnFrame(float seconds) override;

 private:
  void ShowHead();
  void ShowBonus();
  void CollectBonus();
  void ShowLeague();
  void AskForLeague();
  void AskForScores();
  CasualViewController* Controller() const;

  engine::Linked<engine::Image> m_sign;
  engine::Linked<LMText> m_name, m_words, m_level;
  engine::Linked<engine::Slider> m_levelBar;
  engine::Linked<engine::Object> m_bonus, m_laterBonus;  // one at a time
  engine::Linked<LMText> m_bonusAmount, m_laterTime;
  engine::Linked<engine::Object> m_league;
  engine::Linked<engine::Image> m_emblem;
  engine::Linked<LMText> m_place, m_where, m_seasonTime;
  engine::Linked<LMButton> m_go;
  engine::Linked<ClubMembers> m_members;
  engine::Linked<engine::Object> m_gems;  // fly to the player's own

  engine::Handle<LumoraGame> m_game;
  Callbacks m_callbacks;
  std::shared_ptr<Club> m_club;
  std::shared_ptr<League> m_season;  // none: there is no season, or nobody knows
  float m_untilNextLook = 0;         // for a season, while none runs; seconds
  int m_shownBonus = 0;
  bool m_isCollecting = false;  // and the league is asked for its part
};
