/*
 * Drives the game's club controller and the classes around it, with the test itself playing the
 * service. A call leaves a request in the game's list, and Answer hands it a reply or a failure,
 * after which callbacks, club, profile and log are compared. Join is the usual start, since calls
 * on a club need the player's club first. Further tests cover shared member lists, icons, the text
 * shown on boards, levels, earned experience and inbox invitations.
 */
#include <gmock/gmock.h>

#include "accounts/inbox/PlatformInbox.h"
#include "competition/clubs/ClubIcons.h"
#include "competition/clubs/ClubLevels.h"
#include "competition/clubs/ClubScoreboardData.h"
#include "competition/clubs/ClubsController.h"
#include "engine/platform/SaveLater.h"
#include "kit/CapturedLog.h"
#include "kit/EconomyGame.h"
#include "kit/Named.h"

using testing::ElementsAre;
using testing::IsEmpty;
using Code = ClubResponseCode;

namespace {

class ClubsTest : public testing::Test {
 protected:
  ClubsTest() {
    auto duck = Named<RDClubIcon>("Duck"), owl = Named<RDClubIcon>("Owl"), lost = Named<RDClubIcon>("Lost");
    // The item named for lost does not exist, which gives the tests an icon that cannot be shown.
    duck.itemViewData = "duck_item", owl.itemViewData = "owl_item", lost.itemViewData = "nobody_knows";
    auto duckItem = Named<RDItem>("duck_item"), owlItem = Named<RDItem>("owl_item");
    duckItem.smallImage = "duck.png", owlItem.smallImage = "owl.png", owlItem.largeImage = "owl_large.png";
    game.Data().ClubIcons_2_1->SetDocuments({duck, lost, owl});
    game.Data().Items_2_4->SetDocuments({duckItem, owlItem});
    // Out of order on purpose: finding a level must not depend on the order of the records. The
    // second number is the total experience at which a level begins.
    SetLevels({{3, 300}, {1, 0}, {2, 100}});
  }
  void SetLevels(const std::vector<std::pair<int, int>>& levels) {
    std::vector<RDClubLevel> records;
    for (auto& [level, xp] : levels) {
      records.push_back(Named<RDClubLevel>(std::to_string(level)));
      records.back().level = level;
      records.back().xpRequired = xp;
    }
    game.Data().ClubLevels_2_1->SetDocuments(records);
  }
  // Sends no request to join. It asks for the player's club and answers at once with c1, which has
  // 5 members. The extra fields are pasted into the JSON behind the last one, so they have to
  // begin with a comma.
  std::shared_ptr<Club> Join(const std::string& fields = "") {
    clubs.QueryUserClub({});
    game.Answer("clubs",
                R"({"clubs":[{"id":"c1","name":"Owls","owner":"player","currentMemberCount":5)" + fields + "}]}");
    return clubs.GetClub();
  }
  // What the last request asks; it stays without an answer.
  std::string TakeRequest() {
    if (game->requests.empty()) return "nothing";
    const auto request = game->requests.back();
    // Removed, so that a later case which sends nothing is not credited with this request.
    game->requests.pop_back();
    return (request->sendType == VexoRequestType::GET ? "GET " : "POST ") + request->endpointUrl + " " +
           engine::JsonText(request->m_parameters);
  }
  std::function<void(Code)> Tell() {
    return [this](Code code) { told.push_back(code); };
  }

  EconomyGame game;
  ClubsController& clubs = *game->m_clubs;
  std::vector<Code> told;
  CapturedLog log;
};

}  // namespace

TEST_F(ClubsTest, SaysWhatTheServiceExpects) {
  // The language is set so that passing "en" to UpdateClubProperty below is no change and stays
  // out of the request.
  const auto club = Join(R"(,"lang":"en")");
  // Each case makes one call and names the request expected from it. An id is escaped in the path
  // but kept as it is in the body, so a/b becomes a%2Fb only in the URL. The last two cases must
  // send nothing: one changes no property, the other has an id that would lead out of the path.
  struct {
    std::function<void()> ask;
    const char* request;
  } cases[] = {
      {[&] { clubs.JoinClub("a/b", "data", {}); },
       R"(POST club/api/clubs/a%2Fb/join {"clubId":"a/b","executor":{"userId":"player","userData":"data"}})"},
      {[&] { clubs.QueryClub("c2", {}); }, R"(GET club/api/clubs/c2 {"clubId":"c2"})"},
      {[&] { clubs.ClubSearchByName("owl", 0, {}); }, R"(GET club/api/clubs/searchbyname {"nameMatch":"owl"})"},
      {[&] { clubs.ClubRecommend({}, {}); }, "GET club/api/clubs/recommend {}"},
      {[&] {
         // Only wishes that are set are sent, and Public turns into isPrivate false. With no
         // wishes at all, as in the case before, the body is empty.
         clubs.ClubRecommend(
             {.minMembers = 2, .lang = "de", .isPrivate = ClubWishes::PrivacyFilter::Public, .limit = 5}, {});
       },
       R"(GET club/api/clubs/recommend {"minMembers":2,"lang":"de","limit":5,"isPrivate":false})"},
      {[&] { clubs.QueryClubApplications({}); }, R"(GET club/api/users/player/joinrequests {"userId":"player"})"},
      {[&] { clubs.QueryClubInvites({}); }, R"(GET club/api/invites {"user":"player","openOnly":true})"},
      {[&] { clubs.RespondToClubInvite("i1", false, "", {}); },
       R"(POST club/api/invites/refuse {"inviteId":"i1","executor":{"userId":"player","userData":""}})"},
      {[&] { club->GetClubMembers({}); }, R"(GET club/api/clubs/c1/members {"clubId":"c1"})"},
      {[&] { club->GetJoinRequests({}); }, R"(GET club/api/clubs/c1/joins {"clubId":"c1","adminUserId":"player"})"},
      {[&] { club->RespondToJoinRequest("r1", Club::ClubJoinAction::REJECT, {}); },
       R"(POST club/api/clubs/c1/join/r1 {"clubId":"c1","replyAction":"REJECT","executor":{"userId":"player"}})"},
      {[&] { club->ChangeRole("bob", Club::ClubRole::ADMIN, {}); },
       R"(POST club/api/clubs/c1/changerole {"clubId":"c1","executor":{"userId":"player"},"target":{"userId":"bob","role":"ADMIN"}})"},
      {[&] { club->KickUser("bob", {}); },
       R"(POST club/api/clubs/c1/kick {"clubId":"c1","executor":{"userId":"player"},"target":{"userId":"bob"}})"},
      {[&] { club->LeaveClub({}); }, R"(POST club/api/clubs/c1/leave {"clubId":"c1","executor":{"userId":"player"}})"},
      {[&] { club->IncreaseClubXp(7, {}); },
       R"(POST club/api/clubs/c1/increase_experience {"executor":{"userId":"player"},"deltaExperience":7})"},
      {[&] { club->UpdateClubProperty("new", "", "en", "", true, {}); },
       R"(POST club/api/clubs/c1/changeproperty {"description":"new","private":true,"executor":{"userId":"player"}})"},
      {[&] { club->UpdateClubProperty({}, "", "en", "", false, Tell()); }, "nothing"},
      {[&] { clubs.JoinClub("..", "", Tell()); }, "nothing"},
  };
  for (auto& [ask, request] : cases) {
    ask();
    EXPECT_EQ(TakeRequest(), request);
  }
  // Only the last two cases pass Tell, and both are answered without the service.
  EXPECT_THAT(told, ElementsAre(Code::OK, Code::Unknown)) << "nothing to change, and no club's id";
}

TEST_F(ClubsTest, NeverTakesAFailureForASuccess) {
  // Only an answered, readable reply without an error code counts as success. Codes 14 and 77 in
  // errorCode show the difference between a known one, which is passed on, and an unknown one,
  // which becomes 500. A vexoStatus from a failed request is passed on even if unknown, but its 0
  // must not look like success and becomes 500 too.
  struct {
    bool isAnswered;
    const char* text;
    int code;
  } cases[] = {{true, "{}", 0},
               {true, R"({"errorCode":14})", 14},
               {true, R"({"errorCode":77})", 500},
               {true, "<html>", 500},
               {true, "", 500},
               {false, R"({"vexoStatus":77})", 77},
               {false, R"({"vexoStatus":0})", 500},
               {false, R"({"status":404})", 500},
               {false, "", 500}};
  for (auto& [isAnswered, text, code] : cases) {
    // Joined anew for each case, because a success changes the count and leaves the player without
    // a club.
    const auto club = Join();
    told.clear();
    const int tries = isAnswered || *text ? 1 : 2;  // what gets no answer at all is asked again
    club->KickUser("bob", Tell());
    for (int i = 0; i < tries; ++i) game.Answer("kick", text, isAnswered);
    // The count follows a successful kick from 5 to 4 without asking the service again.
    EXPECT_EQ(club->CurrentMemberCount(), code ? 5 : 4) << text;
    club->LeaveClub(Tell());
    for (int i = 0; i < tries; ++i) game.Answer("leave", text, isAnswered);
    EXPECT_THAT(told, ElementsAre(Code(code), Code(code))) << text;
    // The club is given up only once the service has agreed to the leaving.
    EXPECT_EQ(clubs.GetClub(), code ? club : nullptr) << text;
  }
}

TEST_F(ClubsTest, KnowsThePlayersClub) {
  // A line of nullptr means that nothing may be logged. More than one club is treated like none;
  // the first is not simply taken.
  struct {
    const char *reply, *line;
    bool isInClub;
  } cases[] = {{R"({"clubs":[{"id":"c1"}]})", nullptr, true},
               {R"({"clubs":[]})", "error: Error invalid club list in query!", false},
               {"{}", "error: Error invalid club list in query!", false},
               {R"({"clubs":[{"id":"c1"},{"id":"c2"}]})", "error: Error multiple clubs returned for a user!", false}};
  for (auto& [reply, line, isInClub] : cases) {
    // Starts each case inside a club, so that an old one wrongly kept would be noticed.
    Join();
    // Drops earlier lines, so that only those of this query are compared.
    log.Take();
    clubs.QueryUserClub([this](Code code, auto) { told.push_back(code); });
    EXPECT_FALSE(clubs.GetClub()) << "not while it is asked for";
    game.Answer("clubs", reply);
    EXPECT_EQ(bool(clubs.GetClub()), isInClub) << reply;
    EXPECT_EQ(game->GetClubID(), isInClub ? std::optional<std::string>("c1") : std::nullopt);
    EXPECT_EQ(game.profiler.IsInClub(), isInClub);
    // Both branches need one type, and the matchers differ, so the first is named as a Matcher and
    // IsEmpty converts to it.
    EXPECT_THAT(log.Take(), line ? testing::Matcher<std::vector<std::string>>(ElementsAre(line)) : IsEmpty());
  }
  EXPECT_THAT(told, testing::Each(Code::OK)) << "to be in no club is no failure";

  // 150 lies between the 100 of level 2 and the 300 of level 3, so the profile shows level 2.
  Join(R"(,"experience":150)");
  EXPECT_EQ(game.profiler.ClubName(), "Owls");
  EXPECT_EQ(game.profiler.ClubLevel(), 2);
}

TEST_F(ClubsTest, FoundsOneClubOnly) {
  std::string told;
  auto tell = [&](Code code, auto club) { told = fmt::format("{} {}", int(code), club ? club->ClubID() : "none"); };
  clubs.CreateClub({.name = "Owls"}, "", tell);
  // A refusal leaves no club behind, and the next attempt is sent as usual.
  game.Answer("create", R"({"errorCode":17})");
  EXPECT_EQ(told, "17 none");
  clubs.CreateClub({.name = "Owls"}, "", tell);
  game.Answer("create", R"({"club":{"id":"c9"}})");
  EXPECT_EQ(told, "0 c9");
  // The player already has c9, so the call is answered at once with that club and no request goes
  // out.
  clubs.CreateClub({.name = "Ducks"}, "", tell);
  EXPECT_EQ(told, "1 c9");
  EXPECT_THAT(game->requests, IsEmpty());
}

TEST_F(ClubsTest, ChangesAClubAndLooksAtItAgain) {
  const auto club = Join();
  club->UpdateClubProperty("new", "", "", "", {}, Tell());
  game.Answer("changeproperty", R"({"errorCode":18})");
  EXPECT_THAT(told, ElementsAre(Code::ProfanityCheckFailed));
  // A refused change is not followed by a new look at the club.
  EXPECT_THAT(game->requests, IsEmpty());
  club->UpdateClubProperty("new", "", "", "", {}, Tell());
  game.Answer("changeproperty", "{}");
  // After the change succeeds the controller asks for the player's club by itself, and this second
  // reply brings the new description. Each of the two updates has called back once.
  game.Answer("clubs", R"({"clubs":[{"id":"c1","description":"new"}]})");
  EXPECT_EQ(club->Description(), "new");
  EXPECT_EQ(told.size(), 2u);
}

TEST_F(ClubsTest, SharesAnAnswerAmongThoseWhoAskMeanwhile) {
  const auto club = Join();
  std::string told;
  club->GetClubMembers([&](Code, auto& members) {
    told += "a" + std::to_string(members.size());
    // Asks again from inside a callback. The new call waits behind the one for bob's role and gets
    // the same answer, which gives the order a1, b1, c1 with a single request.
    if (told == "a1") club->GetClubMembers([&](Code, auto& again) { told += "c" + std::to_string(again.size()); });
    // Must not keep those who wait behind this caller from hearing the answer.
    throw std::runtime_error("trouble of the caller");
  });
  club->QueryUserRole("bob", [&](Code, Club::ClubRole role) { told += "b" + std::to_string(int(role)); });
  ASSERT_EQ(game->requests.size(), 1u);
  game.Answer("members", R"({"members":[{"userId":"bob","role":"ADMIN"}]})");
  EXPECT_EQ(told, "a1b1c1");

  // The list just received holds only bob, and a new request goes out for zoe. Its failure is
  // passed on with a role of 3.
  club->QueryUserRole("zoe",
                      [&](Code code, Club::ClubRole role) { told = fmt::format("{} {}", int(code), int(role)); });
  game.Answer("members", "", false);
  EXPECT_EQ(told, "500 3");

  club->UpdateJoinRequestCount();
  game.Answer("joins", R"({"requests":[{"id":"r1"},{"id":"r2"}]})");
  EXPECT_EQ(club->GetPendingJoinRequestCount(), 2);
  club->UpdateJoinRequestCount();
  // An unreadable reply keeps the last count of 2 instead of setting it to 0.
  game.Answer("joins", "<html>");
  EXPECT_EQ(club->GetPendingJoinRequestCount(), 2) << "nobody knows better";
}

TEST_F(ClubsTest, ListsStandForTheirTimeUnlessSomethingChanged) {
  ClubList<ClubMemberData> list(*game->m_time, 60);
  // True tells the caller to fetch the list; false, as below, means that a valid list was there
  // and the callback has already been called.
  EXPECT_TRUE(list.Await({}));
  list.CacheData({{.userId = "bob"}});
  // Follows CacheData, and the stored member stays: the next Await still counts 1.
  list.Answer(Code::OK, {});
  std::size_t count = 0;
  EXPECT_FALSE(list.Await([&](Code, auto& members) { count = members.size(); }));
  EXPECT_EQ(count, 1u);
  // Ends the list's validity although its 60 seconds have not passed.
  list.SetDirty();
  EXPECT_TRUE(list.IsExpired());
}

TEST_F(ClubsTest, ShowsItselfOnBoards) {
  const std::string letters = "äääääääääääääääääääääääääääää";  // 29
  // The comma separates the fields, so one inside a name becomes a space; together with the space
  // after it that makes two. Names are cut after 30 characters, not bytes: 29 letters and the €
  // fit, and "uro" is dropped. An icon that is empty or given as a path falls back to the duck
  // without an error.
  struct {
    std::string name, icon, data;
  } cases[] = {{"Night, Owls", "Owl", "Night  Owls,owl.png"},
               {letters + "€uro", "Owl", letters + "€,owl.png"},
               {"Ducks", "", "Ducks,duck.png"},
               {"Ducks", "Some/ASSETS/owl.png", "Ducks,duck.png"}};
  EXPECT_EQ(clubs.GetScoreboardClubData(), "");
  for (auto& [name, icon, data] : cases) {
    Join()->UpdateFromRemote({.name = name, .icon = icon});
    EXPECT_EQ(clubs.GetScoreboardClubData(), data);
  }
  EXPECT_THAT(log.Take(), IsEmpty());
  // Lost has a record but no item, so the duck is shown again, this time with an error in the log.
  Join(R"(,"icon":"Lost")");
  EXPECT_EQ(clubs.GetScoreboardClubData(), "Owls,duck.png");
  EXPECT_THAT(log.Take(), ElementsAre("error: Error missing club icon reference for : Lost"));

  // Three icons were set, but the one without an item is left out. The next line shows that an
  // icon is also found by its large image.
  EXPECT_EQ(game->m_clubIcons->GetAllClubIcons().size(), 2u);
  EXPECT_EQ(game->m_clubIcons->GetFromImage("owl_large.png")->Reference(), "Owl");
  ClubScoreboardData read{"", "old.png"};
  // A text without a second field changes the name only and keeps old.png. The longer text below
  // shows that fields after the second are ignored.
  read.Deserialize("Owls");
  EXPECT_EQ(read.Serialize(), "Owls,old.png");
  read.Deserialize("Ducks,duck.png,more");
  EXPECT_EQ(read.Serialize(), "Ducks,duck.png");
}

TEST_F(ClubsTest, GrowsByExperience) {
  auto& levels = *game->m_clubLevels;
  // A level begins exactly at its number, so 99 is still level 1 and 100 is level 2. Beyond the
  // table the top level stays, and below its first entry the level is 0.
  const std::pair<int, int> cases[] = {{0, 1}, {99, 1}, {100, 2}, {1000, 3}, {-1, 0}};
  for (auto& [xp, level] : cases) EXPECT_EQ(levels.GetLevelForXP(xp), level) << xp;
  const auto club = Join(R"(,"experience":150)");
  // The whole span from level 2 to level 3, 300 - 100 = 200, and not the 150 that the club still
  // lacks.
  EXPECT_EQ(club->IncrementalXPRequiredForNextLevel(), 200);
  EXPECT_FALSE(club->IsMaxLevel());
  club->UpdateFromRemote({.experience = 300});
  // At the top there is no next level, and the result is the negative of the 300 reached. Callers
  // should ask IsMaxLevel before they show it.
  EXPECT_EQ(club->IncrementalXPRequiredForNextLevel(), -300);
  EXPECT_TRUE(club->IsMaxLevel());
  EXPECT_EQ(levels.XPAtMaxLevel(), 300);
  // SetLevels gives no bonus, so 5 is what a record yields without one. Level 4 is not in the
  // table and yields 0.
  EXPECT_EQ(levels.GetClubDailyBonusAmountForLevel(2), 5);
  EXPECT_EQ(levels.GetClubDailyBonusAmountForLevel(4), 0);
}

TEST_F(ClubsTest, HandsOverWhatMembersHaveEarned) {
  std::string told;
  const auto submit = [&] {
    game->m_clubLevels->SubmitPendingClubXp([&](bool success) { told += success ? "yes " : "no "; });
  };
  // The inventory's service takes all in that time.
  const auto pass = [&](int seconds) {
    for (; seconds > 0; --seconds) {
      engine::FinishSaving();
      game.Step(1);
      // Answer throws when no such request waits, as the end of this test shows, so it is called
      // only if the inventory has sent one.
      if (std::ranges::any_of(game->requests,
                              [](auto& request) { return request->endpointUrl == "service/inventory"; }))
        game.Answer("service/inventory", "");
    }
  };
  game.ConnectInventory();
  game.Give("club_xp", 40);
  submit();
  EXPECT_EQ(told, "no ") << "without a club";
  const auto club = Join();
  SetLevels({});
  submit();
  EXPECT_EQ(told, "no no ") << "without the table nobody knows what is the top";
  SetLevels({{1, 0}, {2, 100}});
  submit();
  // The first call has already taken all 40, so the second one succeeds with nothing to hand over.
  // That is why a single -40 is written.
  submit();
  EXPECT_EQ(told, "no no yes yes ");
  EXPECT_EQ(game.Take(), "club_xp -40 clubs club_xp_submit\n");
  pass(5);
  // No answer leaves open whether the points arrived, so they are not returned yet and the request
  // comes again. Only the clear refusal after it gives the 40 back.
  game.Answer("increase_experience", "", false);
  pass(60);
  game.Answer("increase_experience", R"({"vexoStatus":7})", false);
  EXPECT_EQ(game.Take(), "club_xp +40 clubs club_xp_refused\n") << "he is no member any more";
  submit();
  pass(5);
  game.Answer("increase_experience", "{}");
  // Time enough for a repeat, yet after the success nothing but the -40 may be found.
  pass(60);
  EXPECT_EQ(game.Take(), "club_xp -40 clubs club_xp_submit\n");

  game.Give("club_xp", 30);
  // 100 is the top of the table set above. The points are still taken from the inventory, but
  // under another reason and without a request.
  club->UpdateFromRemote({.experience = 100});
  submit();
  EXPECT_EQ(game.Take(), "club_xp -30 clubs club_max_level\n");
  pass(5);
  // The exception is the proof that no request for experience waits.
  EXPECT_THROW(game.Answer("increase_experience", "{}"), std::logic_error);
}

TEST_F(ClubsTest, InvitesThroughTheInbox) {
  std::string told;
  auto tell = [&](bool success) { told += success ? "yes " : "no "; };
  clubs.SendInboxClubInvites({"bob"}, "Hello", "Come in", tell);
  EXPECT_EQ(told, "no ");
  Join();
  clubs.SendInboxClubInvites({"bob"}, "Hello", "Come in", tell);
  // The message leaves with the next step, not within the call. Its data is JSON inside a JSON
  // string, hence the escaped quotes, and the ttl is 14 * 86400 = 1209600 seconds, two weeks.
  game.Step();
  EXPECT_THAT(TakeRequest(), testing::HasSubstr(R"("type":"club_invite_message","message":"Come in","subject":"Hello",)"
                                                R"("data":"{\"clubId\":\"c1\"}","ttl":1209600)"));
}
