// The player's club: its sign, what it brings him each day, its place in the league, and who plays in it.
#pragma once
#include <map>
#include <set>

#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"
#include "events/leagues/League.h"
#include "screens/club/ClubRows.h"
#include "ui/texts/CountDownTimer.h"

class CasualViewController;
class LumoraGame;

class OwnClub : public engine::Component {
  COMPONENT(OwnClub, engine::Component)
  HANDLERS(OwnClub, OnSettingsClicked, OnCollectClicked, OnLeagueClicked, OnRetryClicked)
 public:
  struct Callbacks {
    std::function<void()> onClubChanged;  // the player has none any more, or another
    std::function<void()> onInventoryChanged;
    std::function<void()> onLeague;
  };
  void Setup(LumoraGame& game, Callbacks callbacks);
  void ShowClub(std::shared_ptr<Club> club);  // and asks for all that is new
  bool CloseInvitations();                    // false: none were open
  void OnSettingsClicked();
  void OnCollectClicked();
  void OnLeagueClicked() { m_callbacks.onLeague(); }
  void OnInviteClicked();
  void OnRetryClicked() { AskForMembers(); }

 protected:
  void OnFrame(float seconds) override;

 private:
  void ShowHead();
  void ShowBonus();
  void ShowLeague();
  void AskForLeague();
  void AskForMembers();
  void LookWhoCame(float seconds);
  void ShowRows();
  void AddMembers(std::vector<engine::Handle<LeaderboardEntry>>& entries);
  void AddFriends();
  void SayThatNobodyIsThere();
  std::string DescribeRows() const;
  engine::Object* AddRow(const engine::Template& row);
  bool IsLeader() const { return m_ownRole == Club::ClubRole::OWNER || m_ownRole == Club::ClubRole::ADMIN; }
  void AskWhatToDo(const ClubMemberData& member, const std::string& name);
  void AnswerRequest(const std::string& id, bool isWelcome);
  void Invite(const Casual::FacebookUserData& person);
  void OnAnswer(ClubResponseCode code);  // to a change: asks again, and says what was refused
  CasualViewController* Controller() const;

  engine::Linked<engine::Image> m_sign;
  engine::Linked<LMText> m_name, m_words, m_level;
  engine::Linked<engine::Slider> m_levelBar;
  engine::Linked<LMButton> m_settings;
  engine::Linked<engine::Object> m_bonus, m_laterBonus;  // one at a time
  engine::Linked<LMText> m_bonusAmount, m_laterTime;
  engine::Linked<engine::Object> m_league;
  engine::Linked<engine::Image> m_emblem;
  engine::Linked<LMText> m_place, m_where, m_seasonTime;
  engine::Linked<LMButton> m_go;
  engine::Linked<engine::ScrollView> m_members;
  engine::Linked<engine::Object> m_rows, m_left, m_right;  // what scrolls, and its columns
  engine::Template m_memberTemplate, m_ownTemplate, m_askerTemplate, m_friendTemplate, m_freeTemplate, m_inviteTemplate;
  engine::Linked<engine::Object> m_waiting, m_retry;  // in place of the members
  engine::Linked<engine::Object> m_gems;              // fly to the player's own

  engine::Handle<LumoraGame> m_game;
  Callbacks m_callbacks;
  std::shared_ptr<Club> m_club;
  std::shared_ptr<League> m_season;  // none: there is no season, or nobody knows
  std::vector<ClubMemberData> m_people;
  std::map<std::string, RankedEntity> m_scores;
  std::vector<ClubJoinRequestData> m_requests;
  Club::ClubRole m_ownRole = Club::ClubRole::GUEST;
  std::vector<engine::Handle<engine::Object>> m_shownRows;
  std::size_t m_rowCount = 0;
  std::string m_shownState;
  int m_changes = 0;          // that the player has asked for
  float m_untilNextLook = 0;  // for a season, while none runs; seconds
  float m_untilNextVisit = 0;

  bool m_isInviting = false;
  std::vector<Casual::FacebookUserData> m_friends;
  std::set<std::string> m_invited;
};
