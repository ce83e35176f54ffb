// Clubs at the local services, with several players.
#include <gmock/gmock.h>

#include "accounts/login/VexoAuth.h"
#include "competition/clubs/ClubsController.h"
#include "core/web/VexoWebController.h"
#include "kit/ServicesTest.h"
#include "kit/TestGame.h"
#include "services/Players.h"

using testing::ElementsAre;
using testing::IsEmpty;
using Code = ClubResponseCode;
using Role = Club::ClubRole;

namespace {

// Several players share one game, one login and one server, and Do decides whose turn it is. Each
// player has a separate ClubsController, so a change made by one is seen in another's GetClub only
// after that other one asks again with Look.
class ClubServiceTest : public ServicesTest {
 protected:
  // The access token is issued for player, while GetUserID tells the client's side of it. Both
  // agree as long as claim is empty; setting claim makes requests name somebody other than the
  // token's owner.
  struct Login : VexoAuth {
    explicit Login(services::Server& server) : VexoAuth("", {}, "", nullptr, {}), server(server) {
      // No login runs in these tests, so the status is set by hand.
      m_authenticationStatus = Authenticated;
    }
    std::optional<std::string> GetAccessToken() override { return services::IssueAccessToken(server, player); }
    std::string GetUserID() override { return claim.empty() ? player : claim; }
    services::Server& server;
    std::string player, claim;
  };
  struct Player {
    Player(ClubServiceTest& test, std::string id)
        : test(test), id(std::move(id)), clubs(*test.game.game, test.m_server.Url("/club/api")) {}
    // Runs a call that takes a callback, as this player, and waits for what it is told.
    template <class Call>
    Code Do(Call call) {
      std::optional<Code> told;
      test.login.player = id;
      // Takes the code and drops whatever follows it, so the same callback fits calls that also
      // hand over a club, a list or a reply.
      call([&](Code code, auto&&...) { told = code; });
      // The reply comes only while the game is stepped. Waiting here also keeps told alive for the
      // callback that refers to it.
      StepUntil([&] { test.game.Step(0.001f); }, [&] { return told.has_value(); });
      return *told;
    }
    Code Found(const ClubData& settings) {
      return Do([&](auto tell) { clubs.CreateClub(settings, "", tell); });
    }
    Code Join(const std::string& club) {
      return Do([&](auto tell) { clubs.JoinClub(club, "", tell); });
    }
    Code Look() {
      return Do([&](auto tell) { clubs.QueryUserClub(tell); });
    }
    std::vector<std::string> Search(const std::string& name) {
      std::vector<std::string> ids;
      Do([&](auto tell) {
        // Here tell is copied, because the parameter is gone when the reply arrives. It is called
        // last, since Do returns as soon as it has a code and the ids must be complete by then.
        clubs.ClubSearchByName(name, 0, [&, tell](Code code, auto found) {
          for (auto& club : found) ids.push_back(club->ClubID());
          tell(code);
        });
      });
      return ids;
    }
    std::string Members() {
      std::string members;
      Do([&](auto tell) {
        clubs.GetClub()->GetClubMembers([&, tell](Code code, auto& all) {
          for (auto& member : all) members += member.userId + " " + member.role + ", ";
          tell(code);
        });
      });
      return members;
    }
    Code SetRole(const std::string& player, Role role) {
      return Do([&](auto tell) { clubs.GetClub()->ChangeRole(player, role, tell); });
    }
    Code Leave() {
      return Do([&](auto tell) { clubs.GetClub()->LeaveClub(tell); });
    }
    // The first request that waits for the player's club.
    Code Respond(Club::ClubJoinAction action) {
      // If nobody waits, this id goes to the server as it is, and the test sees the server's
      // refusal instead of stopping here.
      std::string id = "none";
      Do([&](auto tell) {
        clubs.GetClub()->GetJoinRequests([&, tell](Code code, auto& requests) {
          if (!requests.empty()) id = requests[0].id;
          tell(code);
        });
      });
      return Do([&](auto tell) { clubs.GetClub()->RespondToJoinRequest(id, action, tell); });
    }
    Code AnswerInvite(bool accept) {
      // As in Respond, an id that belongs to no invitation lets the server answer for a player who
      // has none.
      std::string id = "none";
      Do([&](auto tell) {
        clubs.QueryClubInvites([&, tell](Code code, auto reply) {
          if (!reply->invites.empty()) id = reply->invites[0].id;
          tell(code);
        });
      });
      return Do([&](auto tell) { clubs.RespondToClubInvite(id, accept, "", tell); });
    }

    ClubServiceTest& test;
    const std::string id;
    ClubsController clubs;
  };

  ClubServiceTest() {
    game->m_authenticator = &login;
    game->m_vexoWebController->Config.KeyPoint = "";
    game->usesWeb = true;
  }

  // The order matters: members are built from top to bottom, and each player's controller is built
  // from the game.
  TestGame game;
  Login login{m_server};
  Player ann{*this, "ann"}, bob{*this, "bob"}, zoe{*this, "zoe"};
};

}  // namespace

TEST_F(ClubServiceTest, AClubIsFoundedJoinedLedAndLeft) {
  EXPECT_EQ(ann.Found({.name = "Night Owls"}), Code::OK);
  const std::string club = ann.clubs.GetClub()->ClubID();
  // Names are compared without regard to case, and so is the search below, which also finds a part
  // of a name.
  EXPECT_EQ(bob.Found({.name = "night owls"}), Code::ClubNameAlreadyExists);
  EXPECT_THAT(bob.Search("OWL"), ElementsAre(club));
  EXPECT_THAT(bob.Search("duck"), IsEmpty());
  EXPECT_EQ(bob.Join(club), Code::OK);
  EXPECT_EQ(bob.clubs.GetClub()->Name(), "Night Owls");
  EXPECT_EQ(bob.Join(club), Code::AlreadyExistingMember);
  EXPECT_EQ(ann.Members(), "ann OWNER, bob MEMBER, ");

  EXPECT_EQ(bob.SetRole("ann", Role::MEMBER), Code::ExecutorNotOwner);
  EXPECT_EQ(ann.Leave(), Code::OwnerCannotLeaveClub);
  // Handing over the ownership turns ann into an ADMIN, so the club keeps one owner and she is
  // free to leave.
  EXPECT_EQ(ann.SetRole("bob", Role::OWNER), Code::OK);
  EXPECT_EQ(bob.Members(), "bob OWNER, ann ADMIN, ");
  EXPECT_EQ(ann.Leave(), Code::OK);
  EXPECT_FALSE(ann.clubs.GetClub());
  EXPECT_EQ(ann.Look(), Code::OK);
  EXPECT_FALSE(ann.clubs.GetClub());
  // An owner may leave after all when no other member remains.
  EXPECT_EQ(bob.Leave(), Code::OK);
  EXPECT_THAT(zoe.Search(""), IsEmpty()) << "the last one has closed it";
}

TEST_F(ClubServiceTest, APrivateClubChoosesItsMembers) {
  ann.Found({.maxMemberCount = 2, .name = "Owls", .isPrivate = true});
  const std::string club = ann.clubs.GetClub()->ClubID();
  // For a private club OK means that the request was taken, not that he is a member.
  EXPECT_EQ(bob.Join(club), Code::OK);
  EXPECT_FALSE(bob.clubs.GetClub()) << "he has only asked";
  EXPECT_EQ(bob.Join(club), Code::OpenRequestInProgress);
  EXPECT_EQ(ann.Respond(Club::ClubJoinAction::BLOCK), Code::OK);
  // The block has closed the only request, so there is nothing left to accept.
  EXPECT_EQ(ann.Respond(Club::ClubJoinAction::ACCEPT), Code::JoinRequestClosed);
  EXPECT_EQ(bob.Join(club), Code::UserBlockedByClub);

  EXPECT_EQ(ann.Do([&](auto tell) { ann.clubs.GetClub()->InviteUser("zoe", tell); }), Code::OK);
  EXPECT_EQ(ann.Do([&](auto tell) { ann.clubs.GetClub()->InviteUser("zoe", tell); }), Code::DuplicateInvitation);
  EXPECT_EQ(bob.AnswerInvite(true), Code::InvitationNotFound) << "it is hers";
  EXPECT_EQ(zoe.AnswerInvite(true), Code::OK);
  // Fetches the club into zoe's own controller before it is read.
  zoe.Look();
  EXPECT_EQ(zoe.clubs.GetClub()->CurrentMemberCount(), 2);
  Player tom(*this, "tom");
  // With ann and zoe the limit of 2 is reached, and even asking is refused. The kick below makes
  // room for the request.
  EXPECT_EQ(tom.Join(club), Code::MaxClubMemberReached);
  EXPECT_EQ(ann.Do([&](auto tell) { ann.clubs.GetClub()->KickUser("zoe", tell); }), Code::OK);
  EXPECT_EQ(tom.Join(club), Code::OK);
  EXPECT_EQ(ann.Respond(Club::ClubJoinAction::ACCEPT), Code::OK);
  EXPECT_EQ(ann.Members(), "ann OWNER, tom MEMBER, ");
}

TEST_F(ClubServiceTest, WhoHasFoundAClubNoLongerWaitsForAnother) {
  ann.Found({.name = "Owls", .isPrivate = true});
  zoe.Found({.name = "Ducks", .isPrivate = true});
  const std::string ducks = zoe.clubs.GetClub()->ClubID();
  EXPECT_EQ(bob.Join(ann.clubs.GetClub()->ClubID()), Code::OK);
  EXPECT_EQ(bob.Join(ducks), Code::OK);
  // Accepting bob here also closes the request that he left with the other club.
  EXPECT_EQ(ann.Respond(Club::ClubJoinAction::ACCEPT), Code::OK);
  EXPECT_EQ(zoe.Respond(Club::ClubJoinAction::ACCEPT), Code::JoinRequestClosed) << "there is none to answer";
  // He was let in by ann's call, so his own controller has to ask before he can leave.
  bob.Look();
  EXPECT_EQ(bob.Leave(), Code::OK);
  EXPECT_EQ(bob.Join(ducks), Code::OK) << "he may ask again";
}

TEST_F(ClubServiceTest, WhoIsBlockedComesInOnlyWhenHeIsInvitedAgain) {
  ann.Found({.name = "Owls"});
  const std::string club = ann.clubs.GetClub()->ClubID();
  const auto invite = [&] { return ann.Do([&](auto tell) { ann.clubs.GetClub()->InviteUser("bob", tell); }); };
  EXPECT_EQ(invite(), Code::OK);
  bob.Join(club);
  // The block removes bob and also ends the invitation he never answered. That is why the next
  // invite is no DuplicateInvitation.
  EXPECT_EQ(ann.Do([&](auto tell) { ann.clubs.GetClub()->BlockUser("bob", tell); }), Code::OK);
  bob.Look();
  EXPECT_EQ(bob.AnswerInvite(true), Code::InvitationNotFound);
  EXPECT_EQ(bob.Join(club), Code::UserBlockedByClub);
  EXPECT_EQ(invite(), Code::OK);
  EXPECT_EQ(bob.AnswerInvite(true), Code::OK);
}

TEST_F(ClubServiceTest, NobodyActsInAnothersName) {
  ann.Found({.name = "Owls"});
  bob.Join(ann.clubs.GetClub()->ClubID());
  // From here on requests name ann while the token stays that of the caller. If the name were
  // believed, the owner's rights would let the three calls below through.
  login.claim = "ann";
  EXPECT_EQ(bob.SetRole("bob", Role::OWNER), Code::ExecutorNotOwner);
  EXPECT_EQ(bob.Do([&](auto tell) { bob.clubs.GetClub()->KickUser("ann", tell); }), Code::ExecutorNotAdminOwner);
  // Goes through bob's club object, because zoe is in no club and has none herself.
  EXPECT_EQ(zoe.Do([&](auto tell) { bob.clubs.GetClub()->IncreaseClubXp(5, tell); }), Code::UserNotAMember);
  login.claim = "";
  EXPECT_EQ(bob.Do([&](auto tell) { bob.clubs.GetClub()->IncreaseClubXp(5, tell); }), Code::OK);
  ann.Look();
  EXPECT_EQ(ann.clubs.GetClub()->Experience(), 5);
}

TEST_F(ClubServiceTest, ALostReplyComesAgain) {
  ann.Found({.name = "Owls"});
  bob.Join(ann.clubs.GetClub()->ClubID());
  // The first kick removes bob before its reply is lost. Were the repeat carried out anew, it
  // would say UserNotAMember, so OK shows that the first answer is given again. The second pass is
  // a kick of its own and finds him gone.
  for (const Code expected : {Code::OK, Code::UserNotAMember}) {
    m_server.Disturb(services::Trouble::LoseReply, "/club/api/clubs/");
    EXPECT_EQ(ann.Do([&](auto tell) { ann.clubs.GetClub()->KickUser("bob", tell); }), expected);
  }
}

TEST_F(ClubServiceTest, WhoFoundsAgainAfterLostRepliesGetsHisClub) {
  // Two replies are lost, so the repeated request fails as well. The club exists at the server,
  // but the controller does not know it until the next attempt is refused and brings it.
  m_server.Disturb(services::Trouble::LoseReply, "/club/api/clubs/create", 2);
  EXPECT_EQ(ann.Found({.name = "Owls"}), Code::Unknown);
  EXPECT_FALSE(ann.clubs.GetClub());
  EXPECT_EQ(ann.Found({.name = "Owls"}), Code::MaxClubNumberReached);
  EXPECT_EQ(ann.clubs.GetClub()->Name(), "Owls");
}

TEST_F(ClubServiceTest, TheNextInRankFollowsAnOwnerWhoIsDeleted) {
  ann.Found({.name = "Owls"});
  for (auto* player : {&bob, &zoe}) player->Join(ann.clubs.GetClub()->ClubID());
  ann.SetRole("zoe", Role::ADMIN);
  // Goes past the service, so no call had the chance to name a successor. As ADMIN zoe stands
  // above bob, and the role change below shows that her new rank really counts.
  m_server.GetDatabase().Run("DELETE FROM club_members WHERE player = 'ann'");
  EXPECT_EQ(bob.Members(), "zoe OWNER, bob MEMBER, ");
  EXPECT_EQ(zoe.SetRole("bob", Role::ADMIN), Code::OK);
}
