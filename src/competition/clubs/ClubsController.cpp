/*
 * Asks the clubs service on the player's behalf and holds his own club in m_userClub. Requests to
 * the service go through Send, and their replies are parsed into a code and, if readable, a record
 * before the caller is told. QueryUserClub, CheckUserClub and CreateClub may replace the player's
 * club, and JoinClub does so by way of QueryUserClub. Lookups of other clubs leave it alone.
 * Answers usually come later, so the player's club may have changed between question and answer.
 */
#include "competition/clubs/ClubsController.h"

#include "accounts/inbox/MessageData.h"
#include "analytics/CasualTallix.h"
#include "analytics/records/ClubRecords.h"
#include "competition/clubs/ClubScoreboardData.h"
#include "core/CasualGame.h"
#include "economy/inventory/InventoryController.h"
#include "engine/base/Guid.h"
#include "engine/base/Letters.h"
#include "engine/platform/Url.h"

using Code = ClubResponseCode;
using enum VexoRequestType;

// A POST without a key passes through here twice: the first pass makes a key and calls Send again
// with it, the second does the sending. A GET, or a POST that brings its own key, goes out
// directly.
void ClubsController::Send(VexoRequestType type, const std::vector<Text>& path, engine::JsonValue parameters,
                           std::function<void(const WebResponse&)> onReply, const Text& key) {
  // An order whose answer is lost is given once more: by its key the service knows it, and says the same. Whoever
  // brings a key tries again himself.
  if (type == POST && key.empty()) {
    // Made once and captured by the reply handler, so the repeat bears the same key. A fresh one
    // would make the repeat look like a new order.
    const Text ownKey = engine::NewGuid();
    auto read = [=, this](const WebResponse& response) {
      // All three must hold for an answer to count as lost; any other failure goes to onReply at
      // once.
      const bool isLost = !response.Success && response.ResponseText && !response.ErrorData;
      // The repeat has a key and so skips this block, and its reply goes straight to onReply, lost
      // or not. Send thus gives an order twice at most.
      isLost ? Send(type, path, parameters, onReply, ownKey) : onReply(response);
    };
    return Send(type, path, parameters, std::move(read), ownKey);
  }
  const auto url = engine::UrlOf(m_endpoint, path);
  // Here onReply runs before Send returns, so callers must be ready for an answer that comes at
  // once.
  if (!url) return onReply(WebResponse(false, {}, ""));
  auto request = std::make_shared<WebRequest>(
      *url, engine::Bind(this, [onReply = std::move(onReply)](const WebResponse& response, const WebRequest&) {
        engine::Guard("clubs", [&] { onReply(response); });  // a reply whose handling fails would come again
      }));
  request->sendType = type;
  request->SetKey(key);
  request->m_parameters = std::move(parameters);
  m_game.WebSend(std::move(request));
}

std::string ClubsController::GetUserID() const { return m_game.GetUserID(); }

// ---------- the player's club

void ClubsController::QueryUserClubData(OnComplete<std::optional<ClubData>> onComplete, bool mayHaveNone) {
  Send(GET, {"clubs"}, {{"userId", GetUserID()}}, [onComplete, mayHaveNone](const WebResponse& response) {
    const auto [code, reply] = ParseResponse<ClubsResponse>(response);
    // An unreadable reply counts as 0 clubs. It isn't logged as an invalid list, since the next
    // check asks for a reply first.
    const std::size_t count = reply ? reply->clubs.size() : 0;
    if (reply && count == 0 && !mayHaveNone) engine::LogError("Error invalid club list in query!");
    if (count > 1) engine::LogError("Error multiple clubs returned for a user!");
    // Hands on data only for exactly one club; with two the caller gets none, whatever the code.
    // So OK alone doesn't prove that there is a club. Unlike the public methods, this one calls
    // onComplete without a check, so it must not be empty.
    onComplete(code, count == 1 ? std::optional(reply->clubs[0]) : std::nullopt);
  });
}

// Drops the present club at once: m_userClub is null until the answer comes, and stays so if that
// brings no club. Use CheckUserClub to keep the club meanwhile.
void ClubsController::QueryUserClub(OnClub onComplete) {
  SetUserClub(nullptr);
  QueryUserClubData([this, onComplete](Code code, auto data) {
    if (data) SetUserClub(MakeClub(*std::move(data)));
    if (onComplete) onComplete(code, m_userClub);
  });
}

void ClubsController::CheckUserClub(OnClub onComplete) {
  QueryUserClubData(
      [this, onComplete, changes = m_changes](Code code, auto data) {
        // m_changes was noted when the question was sent. If it was 4 then and is 5 now, the
        // answer is out of date and leaves the club alone. A failed query leaves it alone, too.
        if (code == Code::OK && changes == m_changes) {
          // The same club is updated in place, so whoever holds a pointer to it still has the
          // player's current club.
          if (data && m_userClub && m_userClub->ClubID() == data->id) {
            m_userClub->UpdateFromRemote(*std::move(data));
          } else {
            // OK without data means that the player is in no club now, so the old one is dropped.
            SetUserClub(data ? MakeClub(*std::move(data)) : nullptr);
          }
        }
        // The code is that of the query, but the club is the one held now, even if the answer was
        // passed over.
        if (onComplete) onComplete(code, m_userClub);
      },
      true);
}

// Updates the club it is given, not m_userClub, and keeps it alive until the answer is there. Ids
// aren't compared, so currentClub must be the player's own club and not null.
void ClubsController::RefreshUserClub(ClubPtr currentClub, OnComplete<> onComplete) {
  QueryUserClubData([currentClub, onComplete](Code code, auto data) {
    if (code == Code::OK && data) currentClub->UpdateFromRemote(*std::move(data));
    if (onComplete) onComplete(code);
  });
}

void ClubsController::CreateClub(const ClubData& settings, const Text& userDataString, OnClub onComplete) {
  // Settled here without a request; the caller gets the club that the player already has.
  if (m_userClub) {
    engine::LogError("User is currently part of a club, they cannot create one until they leave it.");
    return onComplete ? onComplete(Code::MaxClubNumberReached, m_userClub) : void();
  }
  // Eight of the settings go out. The id, owner, current member count, experience and level stay
  // behind, even if the caller filled them in.
  Send(POST, {"clubs", "create"},
       {{"club",
         {{"description", settings.description},
          {"icon", settings.icon},
          {"lang", settings.lang},
          {"maxMemberCount", settings.maxMemberCount},
          {"name", settings.name},
          {"isPrivate", settings.isPrivate},
          {"region", settings.region},
          {"minimumMemberLevel", settings.minimumMemberLevel}}},
        {"creator",
         {{"userData", userDataString}, {"level", m_game.m_inventory->GetUserLevel()}, {"userId", GetUserID()}}}},
       [this, settings, onComplete](const WebResponse& response) {
         const auto [code, reply] = ParseResponse<ClubResponse>(response);
         // A club in the reply is taken over whatever the code says, while the event below needs
         // OK as well.
         if (reply && reply->club) SetUserClub(MakeClub(*reply->club));
         if (reply && reply->club && code == Code::OK)
           m_game.m_tallixController->LogGenericEvent(
               "clubs", "create_club",
               CLogClubCreate(reply->club->id, GetUserID(), settings.description, settings.icon, settings.lang,
                              settings.maxMemberCount, settings.name, settings.isPrivate, settings.region,
                              settings.minimumMemberLevel));
         // Read after the change, so a new club is passed on here; after a failure it is whatever
         // club is held, or null.
         if (onComplete) onComplete(code, m_userClub);
       });
}

// Takes two requests when it goes well: the join, whose reply is read for its code only, and then
// a query for the club. In that case onComplete gets the code of the query, so an error there
// doesn't mean that joining failed.
void ClubsController::JoinClub(const Text& clubId, const Text& userDataString, OnComplete<> onComplete) {
  Send(POST, {"clubs", clubId, "join"},
       {{"clubId", clubId}, {"executor", {{"userId", GetUserID()}, {"userData", userDataString}}}},
       [this, onComplete](const WebResponse& response) {
         auto tell = [onComplete](Code code, const ClubPtr&) {
           if (onComplete) onComplete(code);
         };
         const Code code = ParseResponse<ClubResponseBase>(response).code;
         // QueryUserClub clears the present club first, so it runs only after OK; a refusal leaves
         // m_userClub untouched.
         code == Code::OK ? QueryUserClub(tell) : tell(code, nullptr);
       });
}

void ClubsController::SendInboxClubInvites(std::vector<Text> userIds, const Text& subject, const Text& message,
                                           std::function<void(bool)> onComplete) {
  auto tell = [onComplete = std::move(onComplete)](PlatformInboxResponseCode code, bool) {
    if (onComplete) onComplete(code == PlatformInboxResponseCode::OK);
  };
  // Without a club nothing is posted, and onComplete hears false before this returns. Unknown
  // serves only as a code that isn't OK.
  if (!m_userClub) return tell(PlatformInboxResponseCode::Unknown, true);
  const ClubInviteMessageData invite{.clubId = m_userClub->ClubID()};
  // This goes through the platform's inbox and not through Send, so neither the keys nor the
  // repeat of lost orders apply.
  m_game.m_platformInbox->PostMessage(std::move(userIds), "", subject, message, engine::ToJson(invite),
                                      ClubInviteMessageData::dataType, tell, CLUB_INVITE_TTL);
}

std::string ClubsController::GetScoreboardClubData() const {
  if (!m_userClub) return "";
  // Works on a copy, so the club itself keeps its full name and its commas.
  Text name(engine::FirstLetters(m_userClub->Name(), 30));
  // "Day,Night" goes out as "Day Night". With its comma, ClubScoreboardData::Deserialize would
  // read the name "Day" and take "Night" for the icon path.
  std::ranges::replace(name, ',', ' ');  // a comma would end the name
  return ClubScoreboardData{name, m_userClub->GetIconSpritePath()}.Serialize();
}

// ---------- other clubs

void ClubsController::QueryClub(const Text& clubId, OnClub onComplete) {
  Send(GET, {"clubs", clubId}, {{"clubId", clubId}}, [this, onComplete](const WebResponse& response) {
    const auto [code, reply] = ParseResponse<ClubResponse>(response);
    // The club is null if the reply can't be read or holds none, so check it as well as the code.
    if (onComplete) onComplete(code, reply && reply->club ? MakeClub(*reply->club) : nullptr);
  });
}

// Shared by search and recommendation, with question as the last part of the path. An unreadable
// reply gives an empty list, so only the code tells a failure from a search without matches.
void ClubsController::QueryClubs(const Text& question, engine::JsonValue parameters, OnClubs onComplete) {
  Send(GET, {"clubs", question}, std::move(parameters), [this, onComplete](const WebResponse& response) {
    const auto [code, reply] = ParseResponse<ClubsResponse>(response);
    std::vector<ClubPtr> clubs;
    if (reply)
      for (auto& data : reply->clubs) clubs.push_back(MakeClub(data));
    if (onComplete) onComplete(code, clubs);
  });
}

// An empty name and a limit of 0 or less are left out of the request: "duck" with limit 0 sends
// nameMatch alone.
void ClubsController::ClubSearchByName(const Text& nameMatch, int limit, OnClubs onComplete) {
  auto parameters = engine::JsonValue::object();
  if (!nameMatch.empty()) parameters["nameMatch"] = nameMatch;
  if (limit > 0) parameters["limit"] = limit;
  QueryClubs("searchbyname", std::move(parameters), std::move(onComplete));
}

// Sends only the wishes that say something. With minMembers 5 and maxMembers 0 just minMembers
// goes out, so 0 means no wish and can't be asked for as a value.
void ClubsController::ClubRecommend(const ClubWishes& wishes, OnClubs onComplete) {
  auto parameters = engine::JsonValue::object();
  auto addText = [&](const char* name, const Text& value) {
    if (!value.empty()) parameters[name] = value;
  };
  auto addNumber = [&](const char* name, int value) {
    if (value > 0) parameters[name] = value;
  };
  addText("nameMatch", wishes.nameMatch);
  addNumber("minMembers", wishes.minMembers);
  addNumber("maxMembers", wishes.maxMembers);
  addNumber("minUserLevel", wishes.minUserLevel);
  addNumber("clubLevelMatch", wishes.clubLevelMatch);
  addText("lang", wishes.lang);
  addText("region", wishes.region);
  addText("creator", wishes.creator);
  addNumber("limit", wishes.limit);
  // Three choices have to fit a bool: Private sends true, Both sends nothing. Sending false for
  // Both would ask for clubs that aren't private.
  if (wishes.isPrivate != ClubWishes::PrivacyFilter::Both)
    parameters["isPrivate"] = wishes.isPrivate == ClubWishes::PrivacyFilter::Private;
  QueryClubs("recommend", std::move(parameters), std::move(onComplete));
}

// ---------- the player's requests and invitations

void ClubsController::QueryClubApplications(OnComplete<std::optional<ClubJoinsResponse>> onComplete) {
  Send(GET, {"users", GetUserID(), "joinrequests"}, {{"userId", GetUserID()}},
       [onComplete](const WebResponse& response) {
         const auto [code, reply] = ParseResponse<ClubJoinsResponse>(response);
         // The reply is empty if it couldn't be read, so callers must check it before they use the
         // list.
         if (onComplete) onComplete(code, reply);
       });
}

void ClubsController::QueryClubInvites(OnComplete<std::optional<ClubInvitesResponse>> onComplete) {
  // The player's id is called "user" in this request, not "userId" as in the others.
  Send(GET, {"invites"}, {{"user", GetUserID()}, {"openOnly", true}}, [onComplete](const WebResponse& response) {
    const auto [code, reply] = ParseResponse<ClubInvitesResponse>(response);
    if (onComplete) onComplete(code, reply);
  });
}

// Accepting doesn't touch m_userClub. Whoever needs the new club has to ask for it afterwards,
// with QueryUserClub or CheckUserClub.
void ClubsController::RespondToClubInvite(const Text& inviteId, bool accept, const Text& userDataString,
                                          OnComplete<Text> onComplete) {
  Send(POST, {"invites", accept ? "accept" : "refuse"},
       {{"inviteId", inviteId}, {"executor", {{"userId", GetUserID()}, {"userData", userDataString}}}},
       [onComplete](const WebResponse& response) {
         const Code code = ParseResponse<ClubResponseBase>(response).code;
         // Passes on the raw text of the reply beside the code, or an empty text if there was
         // none.
         if (onComplete) onComplete(code, response.ResponseText.value_or(""));
       });
}
