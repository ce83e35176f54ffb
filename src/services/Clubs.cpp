// Clubs: who is in which, who leads it, who wants to come in and who was asked to. Nobody is in two clubs. When an
// owner is deleted, the next in rank follows him; whoever leaves last closes the club. Who asks is known from his token
// alone.
#include "services/Clubs.h"

#include "competition/clubs/ClubRecords.h"
#include "engine/base/Guid.h"
#include "engine/base/Letters.h"
#include "services/Endpoints.h"
#include "services/Players.h"
#include "services/RegularClubs.h"
#include "services/Regulars.h"
#include "services/Words.h"

namespace services {

namespace {

using Code = ClubResponseCode;

// A player as the body of a call describes him. Of the creator only level and userData are used,
// of the executor only userData; the target's userId says whom an order is about.
struct Person {
  std::string userId, userData, role;
  int level = 1;
  JSON_RECORD(Person, userId, userData, role, level)
};
// What the calls bring, each some of it.
struct Order {
  ClubData club;
  Person creator, executor, target;
  std::string replyAction, inviteId;
  int deltaExperience = 0;
  // Optional, so that Change can tell a property that wasn't sent, which it keeps, from one that
  // was sent empty, which it stores.
  std::optional<std::string> description, icon, lang, region;
  std::optional<bool> isPrivate;
  JSON_RECORD(Order, club, creator, executor, target, replyAction, inviteId, deltaExperience, description, icon, lang,
              region, (isPrivate, "private"))
};

// These numbers are stored in club_members, sort the members by rank and index kRoles, so their
// order must stay. A lower number is a higher rank: "<= Admin" means owner or admin. Guest is
// never stored; RoleOf gives it for whoever has no row in the club.
enum Role : std::int64_t { Owner, Admin, Member, Guest };
constexpr const char* kRoles[] = {"OWNER", "ADMIN", "MEMBER", "GUEST"};

constexpr std::int64_t kPatience = 14 * 86400;  // seconds that a request or an invitation stays open
constexpr std::int64_t kThinkingTime = 30;      // of a regular who is asked something

// What a row of the game can show.
constexpr std::size_t kNameLetters = 20, kWordsLetters = 60;

ClubResponseBase Refusal(Code code) { return {int(code), std::string(engine::EnumName(code))}; }
// Throws the bare code, not an exception class. AddClubs catches it outside the transaction and
// makes a refusal of it; TryEnter catches it for the regulars.
void Check(bool isAllowed, Code code) {
  if (!isAllowed) throw code;
}

class Clubs {
 public:
  explicit Clubs(Server& server) : m_server(server), m_database(server.GetDatabase()) {
    m_database.Run("CREATE TABLE IF NOT EXISTS clubs (id TEXT PRIMARY KEY, club TEXT)");
    // The key is the player alone, so the table itself can't hold him in two clubs. These rows
    // also decide whether a club exists: its row in "clubs" stays behind when the last member is
    // gone.
    m_database.Run(
        "CREATE TABLE IF NOT EXISTS club_members (player TEXT PRIMARY KEY, club TEXT, role INTEGER, data TEXT)");
    m_database.Run("CREATE INDEX IF NOT EXISTS members_of_clubs ON club_members (club, role)");
    m_database.Run("CREATE TABLE IF NOT EXISTS club_blocks (club TEXT, player TEXT, PRIMARY KEY (club, player))");
    // Open selects all columns of this table and the next, and its callers read them by number: 0
    // id, 1 club, 2 player, 3 data or inviter, 4 created, 5 status. A new column belongs at the
    // end.
    m_database.Run(
        "CREATE TABLE IF NOT EXISTS club_requests (id TEXT PRIMARY KEY, club TEXT, player TEXT, data TEXT,"
        " created INTEGER, status TEXT)");
    m_database.Run(
        "CREATE TABLE IF NOT EXISTS club_invites (id TEXT PRIMARY KEY, club TEXT, player TEXT, inviter TEXT,"
        " created INTEGER, status TEXT)");
  }

  // ---------- clubs
  std::string ReadOwn(const std::string& player, const Call&) {
    ClubsResponse reply;
    // For a player without a club ClubOf gives an empty id, Find finds no members for it, and the
    // list stays empty.
    if (const auto club = Find(ClubOf(m_server, player))) reply.clubs.push_back(*club);
    return engine::ToJson(reply);
  }
  std::string Read(const std::string&, const Call& call) {
    return engine::ToJson(ClubResponse{{}, Get(call.Field("club"))});
  }
  std::string Search(const std::string&, const Call& call) {
    return List(call, [](const ClubData&) { return true; });
  }
  std::string Recommend(const std::string&, const Call& call) {
    auto text = [&](const char* name) { return call.fields.contains(name) ? call.Field(name) : ""; };
    // A field that is missing or empty excludes no club. The numbers below do the same by a
    // default that the club itself meets: without "maxMembers" a club of 12 is tested as 12 <= 12,
    // with "maxMembers" 10 it drops out.
    auto fits = [&](const char* name, const std::string& value) { return text(name).empty() || text(name) == value; };
    auto number = [&](const char* name, int other) {
      return text(name).empty() ? other : std::atoi(text(name).c_str());
    };
    return List(call, [&](const ClubData& club) {
      const int members = club.currentMemberCount;
      return members < club.maxMemberCount && members >= number("minMembers", 0) &&
             members <= number("maxMembers", members) && club.minimumMemberLevel >= number("minUserLevel", 0) &&
             club.level == number("clubLevelMatch", club.level) && fits("lang", club.lang) &&
             fits("region", club.region) && fits("creator", club.owner) &&
             fits("isPrivate", club.isPrivate ? "True" : "False");
    });
  }
  std::string Create(const std::string& player, const Call& call) {
    const auto order = call.Body<Order>();
    // Returned rather than thrown, because the reply also carries the club he is in, which a
    // thrown code couldn't.
    if (auto own = Find(ClubOf(m_server, player)))
      return engine::ToJson(ClubResponse{Refusal(Code::MaxClubNumberReached), own});
    ClubData club = order.club;
    club.name = Cut(club.name, kNameLetters);
    club.description = Cut(club.description, kWordsLetters);
    Check(!club.name.empty() && club.maxMemberCount > 0, Code::InvalidInput);
    Check(order.creator.level >= club.minimumMemberLevel, Code::CreatorLevelTooLow);
    // ReadNames also lists closed clubs. Find is asked only when the names are the same, and a
    // closed club doesn't keep its name from being used again.
    for (auto& other : ReadNames())
      Check(!engine::IsSameName(other.Text(1), club.name) || !Find(other.Text(0)), Code::ClubNameAlreadyExists);
    // Id and experience are set here, whatever the client sent. Owner and member count need no
    // such care, since Find works them out at each reading.
    club.id = engine::NewGuid();
    club.experience = 0;
    Save(club);
    // Needed for the club to exist at all: until its first member has entered, Get would throw
    // ClubNotFound.
    Enter(club.id, player, order.creator.userData, Owner);
    return engine::ToJson(ClubResponse{{}, Get(club.id)});
  }
  void Change(const std::string& player, const Call& call) {
    const auto order = call.Body<Order>();
    ClubData club = Lead(player, call);
    if (order.description) club.description = Cut(*order.description, kWordsLetters);
    if (order.icon) club.icon = *order.icon;
    if (order.lang) club.lang = *order.lang;
    if (order.region) club.region = *order.region;
    if (order.isPrivate) club.isPrivate = *order.isPrivate;
    Save(club);
  }
  void Earn(const std::string& player, const Call& call) {
    const int earned = call.Body<Order>().deltaExperience;
    ClubData club = Get(call.Field("club"));
    Check(RoleOf(club, player) != Guest, Code::UserNotAMember);
    // Tested by subtraction, because the sum itself could overflow. With an experience of
    // 2147483000 at most 647 can still be added.
    Check(earned > 0 && earned <= INT32_MAX - club.experience, Code::InvalidInput);
    club.experience += earned;
    Save(club);
  }
  void Delete(const std::string& player, const Call& call) {
    const ClubData club = Get(call.Field("club"));
    Check(club.owner == player, Code::ExecutorNotOwner);
    // Without members Find no longer sees the club, so nothing else has to be deleted for it to be
    // closed.
    m_database.Run("DELETE FROM club_members WHERE club = ?", {club.id});
  }

  // ---------- members
  std::string ReadMembers(const std::string&, const Call& call) {
    const ClubData club = Get(call.Field("club"));
    ClubMembersresponse reply;
    for (auto& row :
         m_database.Run("SELECT player, data FROM club_members WHERE club = ? ORDER BY role, rowid", {club.id}))
      reply.members.push_back({row.Text(0), row.Text(1), kRoles[RoleOf(club, row.Text(0))], club.id});
    return engine::ToJson(reply);
  }
  void ChangeRole(const std::string& player, const Call& call) {
    const ClubData club = Get(call.Field("club"));
    const Person target = call.Body<Order>().target;
    // A text that isn't in kRoles gives 4, the end of the array, and "GUEST" gives 3. Both fail
    // the test for role < Guest below, before anything is written.
    const auto role = Role(std::ranges::find(kRoles, target.role) - kRoles);
    Check(club.owner == player, Code::ExecutorNotOwner);
    Check(target.userId != player, Code::InvalidSelfOperation);
    Check(RoleOf(club, target.userId) != Guest, Code::UserNotAMember);
    Check(role < Guest, Code::InvalidInput);
    // The old owner steps down in the same transaction that raises the new one, so that two rows
    // never claim the rank.
    if (role == Owner) SetRole(player, Admin);  // there is one
    SetRole(target.userId, role);
  }
  void Leave(const std::string& player, const Call& call) {
    const ClubData club = Get(call.Field("club"));
    Check(RoleOf(club, player) != Guest, Code::UserNotAMember);
    // An owner has to hand the club over first, unless he is alone in it; then his leaving closes
    // it.
    Check(club.owner != player || club.currentMemberCount == 1, Code::OwnerCannotLeaveClub);
    Remove(player);
  }
  void Kick(const std::string& player, const Call& call) {
    const std::string target = call.Body<Order>().target.userId;
    // Admins may do this too, even to another admin, but not to the owner.
    const ClubData club = Lead(player, call);
    Check(target != player, Code::InvalidSelfOperation);
    Check(target != club.owner, Code::InvalidOwnerOperation);
    Check(RoleOf(club, target) != Guest, Code::UserNotAMember);
    Remove(target);
  }
  void Block(const std::string& player, const Call& call) {
    // Kick makes all the checks, and throws before the ban is written if one of them fails.
    Kick(player, call);
    Ban(call.Field("club"), call.Body<Order>().target.userId);
  }

  // ---------- the way in: by oneself, by a request to a private club, or by an invitation
  void Join(const std::string& player, const Call& call) {
    const ClubData club = Get(call.Field("club"));
    const std::string data = call.Body<Order>().executor.userData;
    if (!club.isPrivate) return Enter(club.id, player, data, Member);
    // Whoever couldn't enter now can't ask either. Enter checks the same again when the request is
    // accepted, since by then the club may be full or the player may be in another.
    CheckEntry(club, player);
    // Open leaves out requests older than kPatience, so an expired one doesn't stand in the way of
    // a new one.
    Check(Open("club_requests", "club = ? AND player = ?", {club.id, player}).empty(), Code::OpenRequestInProgress);
    m_database.Run("INSERT INTO club_requests (id, club, player, data, created, status) VALUES (?, ?, ?, ?, ?, 'OPEN')",
                   {engine::NewGuid(), club.id, player, data, m_server.Time()});
  }
  std::string ReadRequests(const std::string& player, const Call& call) {
    // Reading the list can add to it: a regular may ask first, and his request is then in the list
    // that follows. Lead comes before that, so that a call by anyone else writes nothing.
    AskAsRegular(Lead(player, call));
    return ListRequests("club = ?", Lead(player, call).id);
  }
  // Lists the requests of whoever the token names; the user in the path isn't looked at.
  std::string ReadOwnRequests(const std::string& player, const Call&) { return ListRequests("player = ?", player); }
  void AnswerRequest(const std::string& player, const Call& call) {
    const std::string answer = call.Body<Order>().replyAction, id = call.Field("request");
    const ClubData club = Lead(player, call);
    // The club is part of the condition, so that the leaders of one club can't answer a request to
    // another by its id.
    const auto open = Open("club_requests", "id = ? AND club = ?", {id, club.id});
    Check(!open.empty(), Code::JoinRequestClosed);
    Check(answer == "ACCEPT" || answer == "REJECT" || answer == "BLOCK", Code::InvalidInput);
    const std::string who = open[0].Text(2);
    // If he can't enter, as when the club is full, Enter throws, the transaction is undone and the
    // request stays open.
    if (answer == "ACCEPT") Enter(club.id, who, open[0].Text(3), Member);
    if (answer == "BLOCK") Ban(club.id, who);
    m_database.Run("UPDATE club_requests SET status = ? WHERE id = ?", {answer, id});
  }
  void Invite(const std::string& player, const Call& call) {
    std::string target = FindPlayer(m_server, call.Body<Order>().target.userId);
    // A regular is stored under his userId, so the tests for membership and for a second
    // invitation compare the same id.
    if (const auto* who = FindRegular(target)) target = who->userId;
    const ClubData club = Lead(player, call);
    // Tested after Lead, so a player who doesn't lead the club is told that first, whether or not
    // the target was found.
    Check(!target.empty(), Code::MissingTargetUser);
    Check(RoleOf(club, target) == Guest, Code::AlreadyExistingMember);
    Check(Open("club_invites", "club = ? AND player = ?", {club.id, target}).empty(), Code::DuplicateInvitation);
    // With the block still there, CheckEntry would turn him away when he accepts.
    m_database.Run("DELETE FROM club_blocks WHERE club = ? AND player = ?", {club.id, target});  // all is forgiven
    m_database.Run(
        "INSERT INTO club_invites (id, club, player, inviter, created, status) VALUES (?, ?, ?, ?, ?, 'OPEN')",
        {engine::NewGuid(), club.id, target, player, m_server.Time()});
  }
  std::string ReadInvites(const std::string& player, const Call&) {
    ClubInvitesResponse reply;
    for (auto& row : Open("club_invites", "player = ?", {player}))
      if (const auto club = Find(row.Text(1)))
        reply.invites.push_back(
            {*club, engine::DateTime::FromUnix(row.Int(4)), row.Text(0), row.Text(3), row.Text(5), player});
    return engine::ToJson(reply);
  }
  void AcceptInvite(const std::string& player, const Call& call) {
    // Closed first, but a refusal further down undoes that too, and the invitation can be tried
    // again.
    const auto invite = CloseInvite(player, call, "ACCEPTED");
    const ClubData club = Get(invite.Text(1));
    // The inviter must still lead the club; an invitation loses its worth when he has left or is a
    // plain member again.
    Check(RoleOf(club, invite.Text(3)) <= Admin, Code::InviterInvalidForClub);
    Enter(club.id, player, call.Body<Order>().executor.userData, Member);
  }
  void RefuseInvite(const std::string& player, const Call& call) { CloseInvite(player, call, "REFUSED"); }

  // Whoever has found a club no longer waits for others.
  void CloseRequests() {
    m_database.Run(
        "UPDATE club_requests SET status = 'CLOSED' WHERE status = 'OPEN' AND player IN"
        " (SELECT player FROM club_members)");
  }

  // ---------- the regulars
  // They think about it for a moment, and then say yes.
  void AnswerAsRegulars() {
    if (!HasClubsOfRegulars(m_server)) return;
    // Asked at 1000, a regular answers from 1030 on. It happens at the first club call after that,
    // whoever makes it, as no timer runs here.
    const std::int64_t since = m_server.Time() - kThinkingTime;
    for (auto& request : Open("club_requests", "created <= ?", {since})) {
      const auto club = Find(request.Text(1));
      // Players answer for their own clubs. A request to a club that has closed isn't skipped:
      // TryEnter fails on it and it becomes "REJECT".
      if (club && !FindRegular(club->owner)) continue;
      m_database.Run("UPDATE club_requests SET status = ? WHERE id = ?",
                     {TryEnter(request.Text(1), request.Text(2), request.Text(3)), request.Text(0)});
    }
    for (auto& invite : Open("club_invites", "created <= ?", {since}))
      if (const auto* who = FindRegular(invite.Text(2)))
        m_database.Run("UPDATE club_invites SET status = ? WHERE id = ?",
                       {TryEnter(invite.Text(1), who->userId, who->person + "," + who->dauber), invite.Text(0)});
  }

 private:
  using Row = engine::Database::Row;

  // Gives the status to store instead of a refusal, so that one who can't enter doesn't stop the
  // answers to the others. Enter writes only after its checks, so a refusal leaves nothing to
  // undo.
  const char* TryEnter(const std::string& club, const std::string& player, const std::string& data) {
    try {
      Enter(club, player, data, Member);
      return "ACCEPT";
    } catch (Code) {
      return "REJECT";
    }
  }
  // Each day one of those who have no club would like to come into a player's.
  void AskAsRegular(const ClubData& club) {
    if (!HasClubsOfRegulars(m_server) || club.currentMemberCount >= club.maxMemberCount || FindRegular(club.owner))
      return;
    // Counts requests of any status. As the span is 20 hours and not 24, a request from 20:00 no
    // longer stands in the way at 18:00 the next day.
    if (!m_database
             .Run("SELECT 1 FROM club_requests WHERE club = ? AND player LIKE 'regular-%' AND created > ?",
                  {club.id, m_server.Time() - 20 * 3600})
             .empty())
      return;
    for (auto& id : FindRegularsWithoutClub(m_server)) {
      // Any earlier request of his to this club rules him out, whatever became of it, and so does
      // a block. The first who passes asks, and the others wait for another day.
      if (!m_database
               .Run("SELECT 1 FROM club_requests WHERE club = ?1 AND player = ?2"
                    " UNION SELECT 1 FROM club_blocks WHERE club = ?1 AND player = ?2",
                    {club.id, id})
               .empty())
        continue;
      const auto* who = FindRegular(id);
      m_database.Run(
          "INSERT INTO club_requests (id, club, player, data, created, status) VALUES (?, ?, ?, ?, ?, 'OPEN')",
          {engine::NewGuid(), club.id, id, who->person + "," + who->dauber, m_server.Time()});
      return;
    }
  }

  std::optional<ClubData> Find(const std::string& id) {
    // Sorted by rank, then by the order of joining, and the first is the owner. If the owner's row
    // is gone and an admin with rowid 7, an admin with rowid 5 and a member with rowid 2 are left,
    // the club belongs to the admin with rowid 5.
    const auto members = m_database.Run("SELECT player FROM club_members WHERE club = ? ORDER BY role, rowid", {id});
    if (members.empty()) return {};
    auto club = engine::FromJson<ClubData>(m_database.Run("SELECT club FROM clubs WHERE id = ?", {id}).at(0).Text(0));
    // Count and owner in the stored text may be out of date, so both are replaced by what the rows
    // say.
    club.currentMemberCount = int(members.size());
    club.owner = members[0].Text(0);
    return club;
  }
  ClubData Get(const std::string& id) {
    const auto club = Find(id);
    Check(club.has_value(), Code::ClubNotFound);
    return *club;
  }
  // Their ids and names, also of those that are closed. To count the members of all clubs would take long.
  std::vector<Row> ReadNames() { return m_database.Run("SELECT id, club ->> 'name' FROM clubs ORDER BY rowid"); }
  template <class Condition>
  std::string List(const Call& call, Condition fits) {
    auto field = [&](const char* name) { return call.fields.contains(name) ? call.Field(name) : ""; };
    const std::string name = engine::ToLower(field("nameMatch"));
    // A missing limit, or one that is no number, becomes 0 and means no limit.
    const int limit = std::atoi(field("limit").c_str());
    ClubsResponse reply;
    for (auto& row : ReadNames()) {
      if (limit && int(reply.clubs.size()) >= limit) break;
      // An empty name is found in every name. The name is tested before Find, which needs two more
      // queries for each club.
      if (engine::ToLower(row.Text(1)).find(name) == name.npos) continue;
      if (const auto club = Find(row.Text(0)); club && fits(*club)) reply.clubs.push_back(*club);
    }
    return engine::ToJson(reply);
  }
  void Save(const ClubData& club) {
    m_database.Run("INSERT INTO clubs (id, club) VALUES (?1, ?2) ON CONFLICT DO UPDATE SET club = ?2",
                   {club.id, engine::ToJson(club)});
  }

  Role RoleOf(const ClubData& club, const std::string& player) {
    // Asked of the club and not of the row: when the owner was deleted, the one who follows him
    // still has his old role stored.
    if (player == club.owner) return Owner;
    const auto rows = m_database.Run("SELECT role FROM club_members WHERE club = ? AND player = ?", {club.id, player});
    return rows.empty() ? Guest : Role(rows[0].Int(0));
  }
  // The club of the call, for those alone who lead it.
  ClubData Lead(const std::string& player, const Call& call) {
    // Returns the club as read now; its count and owner don't follow later changes in the same
    // call.
    ClubData club = Get(call.Field("club"));
    Check(RoleOf(club, player) <= Admin, Code::ExecutorNotAdminOwner);
    return club;
  }
  void SetRole(const std::string& player, Role role) {
    // The player is enough to find the row, as he has only one.
    m_database.Run("UPDATE club_members SET role = ? WHERE player = ?", {role, player});
  }
  void Remove(const std::string& player) { m_database.Run("DELETE FROM club_members WHERE player = ?", {player}); }
  void Ban(const std::string& club, const std::string& player) {
    m_database.Run("INSERT OR IGNORE INTO club_blocks (club, player) VALUES (?, ?)", {club, player});
    // His open invitations to this club end with the ban, so that they are no longer offered to
    // him.
    m_database.Run("UPDATE club_invites SET status = 'BLOCKED' WHERE club = ? AND player = ? AND status = 'OPEN'",
                   {club, player});
  }

  void CheckEntry(const ClubData& club, const std::string& player) {
    const std::string own = ClubOf(m_server, player);
    // His own club is tested first, to tell a player who is already here from one who is in
    // another club.
    Check(own != club.id, Code::AlreadyExistingMember);
    Check(own.empty(), Code::MaxClubNumberReached);
    Check(m_database.Run("SELECT 1 FROM club_blocks WHERE club = ? AND player = ?", {club.id, player}).empty(),
          Code::UserBlockedByClub);
    Check(club.currentMemberCount < club.maxMemberCount, Code::MaxClubMemberReached);
  }
  void Enter(const std::string& club, const std::string& player, const std::string& data, Role role) {
    // An owner enters a club that has no members yet, which Get would refuse as not found. Create
    // has already made sure that he is in no club.
    if (role != Owner) CheckEntry(Get(club), player);
    m_database.Run("INSERT INTO club_members (player, club, role, data) VALUES (?, ?, ?, ?)",
                   {player, club, role, data});
  }

  // The rows of requests or invitations that wait for an answer.
  std::vector<Row> Open(const std::string& table, const std::string& condition,
                        std::vector<engine::Database::Value> arguments) {
    // Its question mark is the last in the query, so the value goes behind those of the condition.
    // Rows older than kPatience keep the status "OPEN" but are no longer found, which is how they
    // expire without being changed.
    arguments.push_back(m_server.Time() - kPatience);
    return m_database.Run("SELECT * FROM " + table + " WHERE " + condition + " AND status = 'OPEN' AND created > ?",
                          arguments);
  }
  std::string ListRequests(const std::string& condition, const std::string& whose) {
    ClubJoinsResponse reply;
    for (auto& row : Open("club_requests", condition, {whose}))
      reply.requests.push_back(
          {double(row.Int(4) + kPatience), double(row.Int(4)), row.Text(0), row.Text(5), row.Text(3), row.Text(2)});
    return engine::ToJson(reply);
  }
  Row CloseInvite(const std::string& player, const Call& call, const char* status) {
    const std::string id = call.Body<Order>().inviteId;
    // Read without regard to status or age first, to tell an unknown id and another player's
    // invitation from one that is closed or expired.
    const auto rows = m_database.Run("SELECT player FROM club_invites WHERE id = ?", {id});
    Check(!rows.empty(), Code::InvitationNotFound);
    Check(rows[0].Text(0) == player, Code::InvalidExecutorForInvitation);
    const auto open = Open("club_invites", "id = ?", {id});
    Check(!open.empty(), Code::InvitationClosed);
    m_database.Run("UPDATE club_invites SET status = ? WHERE id = ?", {status, id});
    // The row as it was before the update; callers take the club and the inviter from it.
    return open[0];
  }

  Server& m_server;
  engine::Database& m_database;
};

}  // namespace

std::string ClubOf(Server& server, const std::string& player) {
  const auto rows = server.GetDatabase().Run("SELECT club FROM club_members WHERE player = ?", {player});
  // Empty for a player without a club, which callers test for.
  return rows.empty() ? "" : rows[0].Text(0);
}

void AddClubs(Server& server) {
  // One object serves all routes. Each handler holds a copy of the pointer, which keeps it alive
  // after AddClubs returns.
  auto clubs = std::make_shared<Clubs>(server);
  // An order is carried out whole or refused. What the regulars did before it stays.
  auto on = [&](const char* method, const std::string& path, auto answer) {
    server.On(method, "/club/api" + path, [=, &server](const Call& call) -> Reply {
      const std::string player = PlayerOf(server, call);
      Reply reply;
      // Before the order, so that it sees the members whom the regulars have just let in.
      // CloseRequests follows because those new members may have asked other clubs as well.
      clubs->AnswerAsRegulars();
      clubs->CloseRequests();
      try {
        server.GetDatabase().Transact([&] {
          // Methods that return nothing leave the default reply, an empty JSON object; the others
          // return the JSON text themselves.
          if constexpr (std::is_void_v<decltype(((*clubs).*answer)(player, call))>) {
            ((*clubs).*answer)(player, call);
          } else {
            reply = ((*clubs).*answer)(player, call);
          }
        });
      } catch (Code code) {
        // A refusal is an ordinary reply with status 200, and the code in its body tells what was
        // wrong. A ServiceError isn't caught here and passes on to the caller.
        reply = engine::ToJson(Refusal(code));
      }
      return reply;
    });
  };
  on("GET", "/clubs", &Clubs::ReadOwn);
  on("GET", "/clubs/searchbyname", &Clubs::Search);
  on("GET", "/clubs/recommend", &Clubs::Recommend);
  on("GET", "/clubs/{club}", &Clubs::Read);
  on("GET", "/clubs/{club}/members", &Clubs::ReadMembers);
  on("GET", "/clubs/{club}/joins", &Clubs::ReadRequests);
  on("GET", "/users/{user}/joinrequests", &Clubs::ReadOwnRequests);
  on("GET", "/invites", &Clubs::ReadInvites);
  on("POST", "/invites/accept", &Clubs::AcceptInvite);
  on("POST", "/invites/refuse", &Clubs::RefuseInvite);
  on("POST", "/clubs/create", &Clubs::Create);
  on("POST", "/clubs/{club}/changeproperty", &Clubs::Change);
  on("POST", "/clubs/{club}/increase_experience", &Clubs::Earn);
  on("POST", "/clubs/{club}/delete", &Clubs::Delete);
  on("POST", "/clubs/{club}/changerole", &Clubs::ChangeRole);
  on("POST", "/clubs/{club}/leave", &Clubs::Leave);
  on("POST", "/clubs/{club}/kick", &Clubs::Kick);
  on("POST", "/clubs/{club}/block", &Clubs::Block);
  on("POST", "/clubs/{club}/invite", &Clubs::Invite);
  on("POST", "/clubs/{club}/join", &Clubs::Join);
  on("POST", "/clubs/{club}/join/{request}", &Clubs::AnswerRequest);
}

}  // namespace services
