// Who plays in the player's club, in two columns that scroll. Where there is room, he finds those who want to join, and
// the way to friends whom he can invite.
#pragma once
#include <map>
#include <set>

#include "screens/club/ClubRows.h"

class CasualViewController;
class LumoraGame;

class ClubMembers : public engine::Component {
  COMPONENT(ClubMembers, engine::Component)
 public:
  using OnChanged = std::function<void(ClubResponseCode code)>;  // by the player, or what he wanted was refused
  void Setup(LumoraGame& game, OnChanged onChanged);
  void Show(std::shared_ptr<Club> club);  // and asks who is in it
  void Ask();
  using Scores = std::map<std::string, std::int64_t>;
  void ShowScores(std::optional<Scores> scores);  // of this season; none: there is no season
  bool CloseInvitations();                        // false: none were open
  bool IsInviting() const { return m_isInviting; }
  bool IsLeader() const { return m_ownRole == Club::ClubRole::OWNER || m_ownRole == Club::ClubRole::ADMIN; }

 private:
  void ShowRole(Club::ClubRole role);
  void AskForRequests();
  void ShowRows();
  engine::Object* AddRow(const engine::Template& row);
  void AddMembers();
  void AddFriends();
  void AskWhatToDo(const ClubMemberData& member, const std::string& name);
  void OnAnswer(ClubResponseCode code);
  void OnInviteClicked();
  void Invite(const Casual::FacebookUserData& person);
  std::int64_t GetScore(const ClubMemberData& member) const;
  std::size_t GetPlaces() const;
  CasualViewController* Controller() const;

  engine::Linked<engine::Object> m_rows, m_left, m_right;  // what scrolls, and its columns
  engine::Template m_memberTemplate, m_ownTemplate, m_askerTemplate, m_friendTemplate, m_freeTemplate, m_inviteTemplate;
  engine::Linked<engine::Object> m_waiting, m_retry;         // in place of the members
  engine::Linked<engine::Object> m_forLeaders, m_forOthers;  // one of them, once it is known who the player is here

  engine::Handle<LumoraGame> m_game;
  OnChanged m_onChanged;
  std::shared_ptr<Club> m_club;
  std::vector<ClubMemberData> m_people;
  std::optional<Scores> m_scores;
  std::vector<ClubJoinRequestData> m_requests;
  Club::ClubRole m_ownRole = Club::ClubRole::GUEST;
  std::vector<engine::Handle<engine::Object>> m_shownRows;
  std::size_t m_rowCount = 0;  // that there will be

  bool m_isInviting = false;
  std::vector<Casual::FacebookUserData> m_friends;
  std::set<std::string> m_invited;
};
