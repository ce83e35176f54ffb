// One club, and what can be done in it. What the player may do there, the service decides.
//
//   club->GetClubMembers([](ClubResponseCode code, const std::vector<ClubMemberData>& members) { ... });
//   club->InviteUser(friendId, [](ClubResponseCode code) { ... });
#pragma once
#include <memory>
#include <optional>

#include "competition/clubs/ClubList.h"
#include "engine/base/JsonValue.h"

class CasualGame;
class ClubsController;

class Club : public std::enable_shared_from_this<Club> {
 public:
  enum class ClubRole : int { OWNER, ADMIN, MEMBER, GUEST };  // a guest is no member
  enum class ClubJoinAction : int { ACCEPT = 1, REJECT, BLOCK };
  using OnComplete = std::function<void(ClubResponseCode code)>;
  using Text = std::string;

  Club(ClubsController& clubsController, ClubData clubData);
  void UpdateFromRemote(ClubData remoteData);

  const Text& ClubID() const { return m_clubData.id; }
  const Text& OwnerID() const { return m_clubData.owner; }
  const Text& Name() const { return m_clubData.name; }
  const Text& Icon() const { return m_clubData.icon; }  // the reference of its sign
  const Text& Description() const { return m_clubData.description; }
  bool IsPrivate() const { return m_clubData.isPrivate; }
  const Text& Region() const { return m_clubData.region; }
  const Text& Lang() const { return m_clubData.lang; }
  int MaxMemberCount() const { return m_clubData.maxMemberCount; }
  int CurrentMemberCount() const { return m_clubData.currentMemberCount; }
  int Experience() const { return m_clubData.experience; }
  const Text& GetIconSpritePath();

  int GetCurrentLevel() const;
  bool IsMaxLevel() const;
  int CummulativeXPRequiredForCurrentLevel() const;
  int IncrementalXPRequiredForNextLevel() const;  // less than 0 at the top

  // ---------- who is here, and who wants to be
  void GetClubMembers(ClubList<ClubMemberData>::OnComplete onComplete);
  void QueryUserRole(const Text& userID, std::function<void(ClubResponseCode code, ClubRole role)> onComplete);
  void GetJoinRequests(ClubList<ClubJoinRequestData>::OnComplete onComplete);
  void UpdateJoinRequestCount();
  int GetPendingJoinRequestCount() const;  // of the last update; only the owner sees any

  // ---------- changes
  // No description or privacy stands for what is there already, and so does an empty text for the others.
  void UpdateClubProperty(const std::optional<Text>& Description, const Text& IconReference, const Text& Lang,
                          const Text& Region, std::optional<bool> IsPrivate, OnComplete onComplete);
  void LeaveClub(OnComplete onComplete);
  void ChangeRole(const Text& targetUserID, ClubRole newRole, OnComplete onComplete);
  void InviteUser(const Text& inviteeUserID, OnComplete onComplete);
  void KickUser(const Text& userId, OnComplete onComplete);
  void BlockUser(const Text& userId, OnComplete onComplete);
  void RespondToJoinRequest(const Text& joinId, ClubJoinAction joinAction, OnComplete onComplete);
  // Counts once for each key, however often it is sent.
  void IncreaseClubXp(int deltaExperience, OnComplete onComplete, const Text& key = "");

 private:
  using Effect = void (Club::*)(ClubResponseCode code);  // of a request that came through
  void Change(std::vector<Text> steps, engine::JsonValue parameters, OnComplete onComplete, Effect effect = nullptr,
              const Text& key = "");
  engine::JsonValue Targeting(const Text& userId) const;
  void OnLeft(ClubResponseCode code);
  void OnRolesChanged(ClubResponseCode code);
  void OnMemberGone(ClubResponseCode code);
  void OnRequestAccepted(ClubResponseCode code);
  void OnRequestClosed(ClubResponseCode code);
  CasualGame& Game() const;

  const engine::Handle<ClubsController> m_parentController;
  ClubData m_clubData;
  ClubList<ClubMemberData> membersCache;
  ClubList<ClubJoinRequestData> requestsCache;
  int m_joinRequestCount = 0;
  Text m_clubIconPathCache;
};
JSON_ENUM(Club::ClubRole, OWNER, ADMIN, MEMBER, GUEST)
JSON_ENUM(Club::ClubJoinAction, ACCEPT, REJECT, BLOCK)
