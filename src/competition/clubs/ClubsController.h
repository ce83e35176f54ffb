// The client of the clubs service. It holds the player's own club; those that it finds belong to whoever asked.
//
//   m_clubs->JoinClub(clubId, "", [](ClubResponseCode code) { ... });
//   if (auto club = m_clubs->GetClub()) Greet(club->Name());
#pragma once
#include "accounts/inbox/PlatformInbox.h"
#include "competition/clubs/Club.h"
#include "core/JSONHelper.h"
#include "core/web/WebRequest.h"

// What a recommended club shall be like. What is left as it is here doesn't matter.
struct ClubWishes {
  enum class PrivacyFilter : int { Public, Private, Both };
  std::string nameMatch;
  int minMembers = 0, maxMembers = 0, minUserLevel = 0, clubLevelMatch = 0;
  std::string lang, region, creator;
  PrivacyFilter isPrivate = PrivacyFilter::Both;
  int limit = 0;
};

class ClubsController : public VexoController {
 public:
  static constexpr int CLUB_INVITE_TTL = 1209600;  // seconds: 14 days
  using Text = std::string;
  using ClubPtr = std::shared_ptr<Club>;
  template <class... Answer>
  using OnComplete = std::function<void(ClubResponseCode code, Answer... answer)>;
  using OnClub = OnComplete<ClubPtr>;  // none: there is no such club, or the player has none
  using OnClubs = OnComplete<std::vector<ClubPtr>>;

  ClubsController(CasualGame& game, Text endpoint) : m_game(game), m_endpoint(std::move(endpoint)) {}

  // ---------- the player's club
  ClubPtr GetClub() const { return m_userClub; }
  void QueryUserClub(OnClub onComplete);
  // Asks again while the club that is known stays in use: somebody may have accepted the player, or removed him.
  void CheckUserClub(OnClub onComplete);
  void RefreshUserClub(ClubPtr currentClub, OnComplete<> onComplete);  // the same club, with what is new
  // Name, texts, limits and privacy are taken from the settings. Who is in a club gets that one, and a refusal.
  void CreateClub(const ClubData& settings, const Text& userDataString, OnClub onComplete);
  void JoinClub(const Text& clubId, const Text& userDataString, OnComplete<> onComplete);
  void SendInboxClubInvites(std::vector<Text> userIds, const Text& subject, const Text& message,
                            std::function<void(bool success)> onComplete);
  virtual Text GetScoreboardClubData() const;  // what the club's scores are posted with
  void OnUserLeaveClub() { SetUserClub(nullptr); }

  // ---------- other clubs
  void QueryClub(const Text& clubId, OnClub onComplete);
  void ClubSearchByName(const Text& nameMatch, int limit, OnClubs onComplete);  // 0: no limit
  void ClubRecommend(const ClubWishes& wishes, OnClubs onComplete);

  // ---------- the player's requests and invitations; without a readable reply there is none
  void QueryClubApplications(OnComplete<std::optional<ClubJoinsResponse>> onComplete);
  void QueryClubInvites(OnComplete<std::optional<ClubInvitesResponse>> onComplete);
  void RespondToClubInvite(const Text& inviteId, bool accept, const Text& userDataString,
                           OnComplete<Text> onComplete);  // with the reply's text

  // ---------- for clubs
  // Each part of the path stays one, also an id that somebody else made up.
  void Send(VexoRequestType type, const std::vector<Text>& path, engine::JsonValue parameters,
            std::function<void(const WebResponse& response)> onReply, const Text& key = "");
  template <class Reply>
  struct Answer {
    ClubResponseCode code = ClubResponseCode::Unknown;
    std::optional<Reply> reply;
  };
  template <class Reply>
  static Answer<Reply> ParseResponse(const WebResponse& response) {
    if (!response.Success) {  // which never is a success, whatever number it brings
      const int code = response.GetVexoErrorCode();
      return {code > 0 ? ClubResponseCode(code) : ClubResponseCode::Unknown, {}};
    }
    auto reply = JSONHelper::Parse<std::optional<Reply>>(response.ResponseText);
    return {reply ? reply->GetResponseCode() : ClubResponseCode::Unknown, std::move(reply)};
  }
  Text GetUserID() const;
  engine::JsonValue Executor() const { return {{"userId", GetUserID()}}; }

  CasualGame& m_game;

 private:
  void QueryUserClubData(OnComplete<std::optional<ClubData>> onComplete, bool mayHaveNone = false);
  void QueryClubs(const Text& question, engine::JsonValue parameters, OnClubs onComplete);
  void SetUserClub(ClubPtr club) {
    m_userClub = std::move(club);
    ++m_changes;
  }
  ClubPtr MakeClub(ClubData data) { return std::make_shared<Club>(*this, std::move(data)); }

  const Text m_endpoint;
  ClubPtr m_userClub;
  int m_changes = 0;  // an answer that was on its way meanwhile is too old
};
