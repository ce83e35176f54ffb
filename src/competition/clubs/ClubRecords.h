// What the clubs service says. What it refuses, it refuses with a code.
#pragma once
#include <string>
#include <vector>

#include "engine/base/DateTime.h"

// A failed request may bring other numbers, too.
enum class ClubResponseCode : int {
  // GetResponseCode compares these numbers with the errorCode of a reply, so an existing one can't
  // be renumbered here alone.
  OK = 0,
  MaxClubNumberReached = 1,  // the player has a club already
  UserNotInvited = 2,
  AlreadyExistingMember = 3,
  MaxClubMemberReached = 4,
  CreatorLevelTooLow = 5,
  ExecutorNotOwner = 6,
  UserNotAMember = 7,
  OwnerCannotLeaveClub = 8,
  ExecutorNotAdminOwner = 9,
  ExecurtorInvalid = 10,
  InvalidSelfOperation = 11,
  InvalidOwnerOperation = 12,
  DuplicateInvitation = 13,
  ClubNotFound = 14,
  CreationCriteriaNotMet = 15,
  MaxClubCountReached = 16,
  ClubNameAlreadyExists = 17,
  ProfanityCheckFailed = 18,
  UserBanned = 19,
  MissingTargetUser = 20,
  InvalidInput = 21,
  OpenRequestInProgress = 30,
  UserBlockedByClub = 31,
  JoinRequestClosed = 32,
  InvitationNotFound = 101,
  InvitationClosed = 102,
  InvalidExecutorForInvitation = 103,
  InviterInvalidForClub = 104,
  // Also what GetResponseCode makes of a number that has no name here.
  Unknown = 500
};
// Keep this in step with the enum: the list gives the values their names, and GetResponseCode
// takes a number without a name for Unknown.
JSON_ENUM(ClubResponseCode, OK, MaxClubNumberReached, UserNotInvited, AlreadyExistingMember, MaxClubMemberReached,
          CreatorLevelTooLow, ExecutorNotOwner, UserNotAMember, OwnerCannotLeaveClub, ExecutorNotAdminOwner,
          ExecurtorInvalid, InvalidSelfOperation, InvalidOwnerOperation, DuplicateInvitation, ClubNotFound,
          CreationCriteriaNotMet, MaxClubCountReached, ClubNameAlreadyExists, ProfanityCheckFailed, UserBanned,
          MissingTargetUser, InvalidInput, OpenRequestInProgress, UserBlockedByClub, JoinRequestClosed,
          InvitationNotFound, InvitationClosed, InvalidExecutorForInvitation, InviterInvalidForClub, Unknown)

struct ClubData {
  std::string description;
  // The defaults here and below hold for a club built from a few fields only, as ClubLevels::Send
  // does with nothing but an id.
  int maxMemberCount = 10;
  int currentMemberCount = 0;
  int minimumMemberLevel = 1;
  std::string name, region, id;
  std::string icon;   // the reference of its record
  std::string owner;  // a player's id
  bool isPrivate = false;
  std::string lang = "en";
  int experience = 0;  // the club's level follows from it
  int level = 1;       // the service's own; nobody here reads it
  JSON_RECORD(ClubData, description, maxMemberCount, currentMemberCount, minimumMemberLevel, name, region, id, icon,
              owner, isPrivate, lang, experience, level)

  ClubData Clone() const {  // a club like this one, which has yet to earn its experience
    // Only the experience is reset; id, owner, member count and level are copied too. A club with
    // 500 experience at level 4 gives a copy with 0 experience that still says level 4.
    ClubData copy = *this;
    copy.experience = 0;
    return copy;
  }
};

// Two entries are equal only if all four fields agree, so a new role alone makes them differ.
struct ClubMemberData {
  std::string userId;
  std::string userData;  // whatever the member brought along
  std::string role;      // the name of a Club::ClubRole
  std::string clubId;
  JSON_RECORD(ClubMemberData, userId, userData, role, clubId)
  bool operator==(const ClubMemberData&) const = default;
};
// Both times are plain numbers here, while ClubInviteData holds its createAt as a DateTime.
struct ClubJoinRequestData {
  double closeAt = 0, createAt = 0;
  std::string id, status, userData, userId;
  JSON_RECORD(ClubJoinRequestData, closeAt, createAt, id, status, userData, userId)
  bool operator==(const ClubJoinRequestData&) const = default;
};
// Holds the data of the club itself, not just its id, so the club's name and icon are at hand
// without another query.
struct ClubInviteData {
  ClubData club;
  engine::DateTime createAt;
  std::string id, inviterId, status, userId;
  JSON_RECORD(ClubInviteData, club, createAt, id, inviterId, status, userId)
};

// ---------- replies
struct ClubResponseBase {
  // Starts at the number of OK, so a reply object that nobody has filled counts as a success.
  int errorCode = 0;
  std::string errorMessage;
  JSON_RECORD(ClubResponseBase, errorCode, errorMessage)

  ClubResponseCode GetResponseCode() const {
    // The enum has int beneath it, so the cast can hold any number, and the check for a name then
    // sorts out the strangers: 14 gives ClubNotFound, 42 gives Unknown.
    const auto code = ClubResponseCode(errorCode);
    return engine::EnumName(code).empty() ? ClubResponseCode::Unknown : code;
  }
};
// A list even where one club is expected: QueryUserClubData accepts exactly one entry for the
// player.
struct ClubsResponse : ClubResponseBase {
  std::vector<ClubData> clubs;
  JSON_RECORD_FROM(ClubsResponse, ClubResponseBase, clubs)
};
// The club is optional, so check it apart from the code: a reply can be readable and still hold
// none.
struct ClubResponse : ClubResponseBase {
  std::optional<ClubData> club;
  JSON_RECORD_FROM(ClubResponse, ClubResponseBase, club)
};
struct ClubMembersresponse : ClubResponseBase {
  std::vector<ClubMemberData> members;
  JSON_RECORD_FROM(ClubMembersresponse, ClubResponseBase, members)
};
// QueryClubInvites hands this on whole, so its caller sees the error message as well as the list.
struct ClubInvitesResponse : ClubResponseBase {
  std::vector<ClubInviteData> invites;
  JSON_RECORD_FROM(ClubInvitesResponse, ClubResponseBase, invites)
};
struct ClubJoinsResponse : ClubResponseBase {
  std::vector<ClubJoinRequestData> requests;
  JSON_RECORD_FROM(ClubJoinsResponse, ClubResponseBase, requests)
};
