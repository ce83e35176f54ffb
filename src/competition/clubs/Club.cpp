/*
 * Answers questions about one club from the data at hand or from the service, and sends the
 * changes its members make. Lists go through membersCache and requestsCache, where callers wait
 * for a shared answer. Changes go through Change, which posts them, lets an effect adjust the
 * local data or caches, and then tells the caller. The callbacks hold the club by
 * shared_from_this, so it has to be owned by a shared_ptr, and its controller has to outlive it.
 */
#include "competition/clubs/Club.h"

#include <algorithm>

#include "competition/clubs/ClubIcons.h"
#include "competition/clubs/ClubLevels.h"
#include "competition/clubs/ClubsController.h"
#include "core/CasualGame.h"
#include "engine/base/Letters.h"

using Code = ClubResponseCode;

// Lists aren't kept: each question goes to the service, and only questions at the same moment share an answer.
static constexpr int kListLifetime = 0;

Club::Club(ClubsController& clubsController, ClubData clubData)
    : m_parentController(&clubsController),
      m_clubData(std::move(clubData)),
      membersCache(*clubsController.m_game.m_time, kListLifetime),
      requestsCache(*clubsController.m_game.m_time, kListLifetime) {}

CasualGame& Club::Game() const { return m_parentController->m_game; }

void Club::UpdateFromRemote(ClubData remoteData) {
  m_clubData = std::move(remoteData);
  // The path is derived from the icon in the old data, so it would go on showing the former
  // picture.
  m_clubIconPathCache.clear();
}

const std::string& Club::GetIconSpritePath() {
  static constexpr const char* kFallback = "Duck";
  if (!m_clubIconPathCache.empty()) return m_clubIconPathCache;
  // Clubs of old hold the path of a picture.
  const bool isReference =
      !m_clubData.icon.empty() && engine::ToLower(m_clubData.icon).find("assets/") == std::string::npos;
  const std::string reference = isReference ? m_clubData.icon : kFallback;
  auto icon = Game().m_clubIcons->Get(reference);
  if (!icon) {
    engine::LogError("Error missing club icon reference for : {}", reference);
    icon = Game().m_clubIcons->Get(kFallback);
  }
  // If even the fallback is missing, the path stays empty, and the next call looks again.
  if (icon) m_clubIconPathCache = icon->GetIconImagePath();
  return m_clubIconPathCache;
}

// ---------- levels

int Club::GetCurrentLevel() const { return Game().m_clubLevels->GetLevelForXP(Experience()); }
// At or above, so a level beyond the highest still counts as the highest.
bool Club::IsMaxLevel() const { return GetCurrentLevel() >= Game().m_clubLevels->GetMaxLevel(); }
int Club::CummulativeXPRequiredForCurrentLevel() const {
  return Game().m_clubLevels->GetCummulativeXPRequiredForLevel(GetCurrentLevel());
}
int Club::IncrementalXPRequiredForNextLevel() const {
  // Both totals count from the start: with 500 for this level and 800 for the next, the step is
  // 300.
  return Game().m_clubLevels->GetCummulativeXPRequiredForLevel(GetCurrentLevel() + 1) -
         CummulativeXPRequiredForCurrentLevel();
}

// ---------- who is here, and who wants to be

void Club::GetClubMembers(ClubList<ClubMemberData>::OnComplete onComplete) {
  // Await takes the callback in either case. Only when it returns true does this call have to send
  // the request; otherwise the callback is served without a new one.
  if (!membersCache.Await(std::move(onComplete))) return;
  m_parentController->Send(VexoRequestType::GET, {"clubs", ClubID(), "members"}, {{"clubId", ClubID()}},
                           [self = shared_from_this()](const WebResponse& response) {
                             const auto [code, reply] = ClubsController::ParseResponse<ClubMembersresponse>(response);
                             if (!response.Success)
                               engine::LogError("Error in QueryClubMembers: {}", response.ResponseText.value_or(""));
                             const auto members = reply ? reply->members : std::vector<ClubMemberData>();
                             self->membersCache.CacheData(members);
                             // An unsuccessful response is reported as Unknown, whatever code its
                             // body held, so that its empty list isn't taken for a club without
                             // members.
                             self->membersCache.Answer(response.Success ? code : Code::Unknown, members);
                           });
}

// GUEST stands for three cases: the list didn't come, the user isn't in it, or his role has a name
// that ClubRole doesn't know. The code passed beside it tells the first from the other two.
void Club::QueryUserRole(const Text& userID, std::function<void(Code, ClubRole)> onComplete) {
  GetClubMembers([userID, onComplete = std::move(onComplete)](Code code, auto& members) {
    const auto member = std::ranges::find(members, userID, &ClubMemberData::userId);
    const auto role =
        code == Code::OK && member != members.end() ? engine::EnumFromName<ClubRole>(member->role) : std::nullopt;
    if (onComplete) onComplete(code, role.value_or(ClubRole::GUEST));
  });
}

void Club::GetJoinRequests(ClubList<ClubJoinRequestData>::OnComplete onComplete) {
  if (!requestsCache.Await(std::move(onComplete))) return;
  m_parentController->Send(VexoRequestType::GET, {"clubs", ClubID(), "joins"},
                           {{"clubId", ClubID()}, {"adminUserId", m_parentController->GetUserID()}},
                           [self = shared_from_this()](const WebResponse& response) {
                             const auto [code, reply] = ClubsController::ParseResponse<ClubJoinsResponse>(response);
                             // Unlike the members, requests are cached only from a reply that
                             // could be read. Otherwise those who wait still get an answer, with
                             // Unknown and an empty list.
                             if (reply) {
                               self->requestsCache.CacheData(reply->requests);
                               return self->requestsCache.Answer(code, reply->requests);
                             }
                             engine::LogError("{}: {}",
                                              response.Success ? "Error parsing response from ClubJoinsRequest"
                                                               : "Error in QueryJoinRequests",
                                              response.ResponseText.value_or(""));
                             self->requestsCache.Answer(Code::Unknown, {});
                           });
}

void Club::UpdateJoinRequestCount() {
  GetJoinRequests([self = shared_from_this()](Code code, auto& requests) {
    if (code == Code::OK) self->m_joinRequestCount = int(requests.size());  // who asked still does when no answer comes
  });
}
int Club::GetPendingJoinRequestCount() const {
  // Only the owner sees the number; for others it is 0, even if a count is stored. It is as old as
  // the last successful UpdateJoinRequestCount, as nothing is asked here.
  return OwnerID() == m_parentController->GetUserID() ? m_joinRequestCount : 0;
}

// ---------- changes

void Club::Change(std::vector<Text> steps, engine::JsonValue parameters, OnComplete onComplete, Effect effect,
                  const Text& key) {
  // Callers name only what follows the club: {"join", "17"} becomes clubs, the club's id, join,
  // 17.
  steps.insert(steps.begin(), {"clubs", ClubID()});
  m_parentController->Send(
      VexoRequestType::POST, steps, std::move(parameters),
      [self = shared_from_this(), effect, onComplete](const WebResponse& response) {
        const Code code = ClubsController::ParseResponse<ClubResponseBase>(response).code;
        // The effect comes before the callback, so the caller already finds the local data
        // adjusted. It runs whenever the request got through, even if the service refused the
        // change, which is why it is given the code to judge by.
        if (effect && response.Success) (self.get()->*effect)(code);
        if (onComplete) onComplete(code);
      },
      key);
}
engine::JsonValue Club::Targeting(const Text& userId) const {
  return {{"clubId", ClubID()}, {"executor", m_parentController->Executor()}, {"target", {{"userId", userId}}}};
}

// Sends only what differs from the data at hand. For icon, language and region an empty text means
// no change; the description is optional instead, so that an empty one can clear it.
void Club::UpdateClubProperty(const std::optional<Text>& Description, const Text& IconReference, const Text& Lang,
                              const Text& Region, std::optional<bool> IsPrivate, OnComplete onComplete) {
  auto changes = engine::JsonValue::object();
  auto compare = [&](const char* name, const Text& wanted, const Text& now) {
    if (!wanted.empty() && wanted != now) changes[name] = wanted;
  };
  if (Description && *Description != m_clubData.description) changes["description"] = *Description;
  compare("icon", IconReference, m_clubData.icon);
  compare("lang", Lang, m_clubData.lang);
  compare("region", Region, m_clubData.region);
  if (IsPrivate && *IsPrivate != m_clubData.isPrivate) changes["private"] = *IsPrivate;
  // Nothing to change counts as success, without a request. The executor is added only after this
  // check, since with it the object would never be empty.
  if (changes.empty()) return onComplete ? onComplete(Code::OK) : void();
  changes["executor"] = m_parentController->Executor();
  Change({"changeproperty"}, std::move(changes), [self = shared_from_this(), onComplete](Code code) {
    // Reports the code of the change and ignores that of the refresh: the change stands even if
    // the new data couldn't be fetched.
    auto tell = [onComplete, code](Code) {
      if (onComplete) onComplete(code);
    };
    code == Code::OK ? self->m_parentController->RefreshUserClub(self, tell) : tell(code);
  });
}

void Club::LeaveClub(OnComplete onComplete) {
  Change({"leave"}, {{"clubId", ClubID()}, {"executor", m_parentController->Executor()}}, std::move(onComplete),
         &Club::OnLeft);
}
void Club::ChangeRole(const Text& targetUserID, ClubRole newRole, OnComplete onComplete) {
  auto parameters = Targeting(targetUserID);
  // Targeting has already made the target with the user's id, and the role joins it there by name.
  parameters["target"]["role"] = engine::EnumName(newRole);
  Change({"changerole"}, std::move(parameters), std::move(onComplete), &Club::OnRolesChanged);
}
void Club::InviteUser(const Text& inviteeUserID, OnComplete onComplete) {
  // No effect is needed: an invitation alters neither the members nor the requests held here.
  Change({"invite"}, Targeting(inviteeUserID), std::move(onComplete));
}
void Club::KickUser(const Text& userId, OnComplete onComplete) {
  Change({"kick"}, Targeting(userId), std::move(onComplete), &Club::OnMemberGone);
}
void Club::BlockUser(const Text& userId, OnComplete onComplete) {
  Change({"block"}, Targeting(userId), std::move(onComplete), &Club::OnMemberGone);
}
void Club::RespondToJoinRequest(const Text& joinId, ClubJoinAction joinAction, OnComplete onComplete) {
  Change({"join", joinId},
         {{"clubId", ClubID()},
          {"replyAction", engine::EnumName(joinAction)},
          {"executor", m_parentController->Executor()}},
         std::move(onComplete),
         joinAction == ClubJoinAction::ACCEPT ? &Club::OnRequestAccepted : &Club::OnRequestClosed);
}
void Club::IncreaseClubXp(int deltaExperience, OnComplete onComplete, const Text& key) {
  // Nothing local follows, so Experience and the level drawn from it stay as they are until new
  // club data comes.
  Change({"increase_experience"}, {{"executor", m_parentController->Executor()}, {"deltaExperience", deltaExperience}},
         std::move(onComplete), nullptr, key);
}

void Club::OnLeft(Code code) {
  if (code == Code::OK) m_parentController->OnUserLeaveClub();
}
void Club::OnRolesChanged(Code) { membersCache.SetDirty(); }
void Club::OnMemberGone(Code code) {
  // The count changes only when the service agreed, while the list is marked as out of date either
  // way.
  if (code == Code::OK) --m_clubData.currentMemberCount;
  membersCache.SetDirty();
}
void Club::OnRequestAccepted(Code code) {
  // The local count never rises past the limit here: at 50 of 50 it stays 50. The request is
  // closed all the same.
  if (code == Code::OK && CurrentMemberCount() < MaxMemberCount()) ++m_clubData.currentMemberCount;
  OnRequestClosed(code);
}
void Club::OnRequestClosed(Code) { requestsCache.SetDirty(); }
