// Four players with a device each and one club: what one does on its page, the others find.
#include <gmock/gmock.h>

#include "accounts/inbox/MessageData.h"
#include "assets/AssetBundleController.h"
#include "economy/levels/ExpUtils.h"
#include "engine/ui/TextInput.h"
#include "events/clubs/ClubPoints.h"
#include "events/collections/CollectionEvents.h"
#include "kit/CapturedLog.h"
#include "kit/LeagueGame.h"
#include "kit/ServicesTest.h"
#include "screens/club/ClubFinder.h"
#include "screens/club/ClubRows.h"
#include "screens/club/ClubWelcomePopup.h"
#include "screens/collection/CollectionSceneController.h"
#include "screens/friends/Phone.h"
#include "screens/league/LeagueRows.h"
#include "screens/league/SeasonResultPopup.h"
#include "services/RegularClubs.h"
#include "ui/popups/PopupView.h"

using testing::ElementsAre;

namespace {

constexpr Player kCleo{"cleo", "100200300400502", "Pia P."}, kDora{"dora", "100200300400503", "Ravi R."};

// One player's device, which is in use as long as the object lives. The tests give each visit a
// block of its own: when it ends the phone is gone, and the next one of the same player has to
// find on the server what was done before. It opens on the club tab. A welcome is closed after
// each tap and counted, so that it doesn't lie over the button that a test wants next.
class Phone : public PhoneOf<ConnectedLumora<LeagueLumora>> {
 public:
  // Somebody may have been accepted while he was away, so a welcome can wait as soon as the page
  // opens.
  Phone(services::Server& server, const Player& player) : PhoneOf(server, player, "ClubTab") { Greet(); }
  template <class What>
  void Tap(const What& what) {
    PhoneOf::Tap(what);
    Greet();
  }
  void Write(const std::string& path, const std::string& text) { Write(*Find(path), text); }
  static void Write(const engine::Object& field, const std::string& text) {
    field.Get<engine::TextInput>()->SetText(text);
  }
  // A popup has to be open and to have something at this path, as the result is a reference.
  static engine::Object& OfPopup(const std::string& path) {
    return *engine::FindInScope(PopupView::GetFrontMostPopup()->GetObject(), path);
  }
  void Found(const std::string& name) {
    Write("Own/Name", name);
    Tap("Own/Create");
  }
  void Search(const std::string& name) {
    Write("Finder/Name", name);
    Tap("Finder/Search");
  }
  // Gives "" when there is no popup or when it has no message, so a test compares with "" to say
  // that the player was told nothing.
  std::string Message() {
    auto* popup = PopupView::GetFrontMostPopup();
    auto* text = popup ? engine::FindInScope(popup->GetObject(), "Message") : nullptr;
    return text ? text->Get<engine::Text>()->GetText() : "";
  }
  // His new club has welcomed him, and he goes on.
  void Greet() {
    // Only a welcome in front is closed; another popup stays, as the test may want to read it.
    // With no popup at all the cast gives null as well.
    if (!dynamic_cast<ClubWelcomePopup*>(PopupView::GetFrontMostPopup())) return;
    ++welcomes;
    Close();
  }
  void Close() {
    PopupView::GetFrontMostPopup()->ClosePopup();
    Settle();
  }
  template <class Row>
  std::vector<Row*> Rows() {
    std::vector<Row*> rows;
    // Looks through the whole world for running objects that have such a component, so rows that
    // are switched off don't count.
    for (engine::Object* object : world.GetAllObjects())
      if (Row* row = object->IsRunning() ? object->Get<Row>() : nullptr) rows.push_back(row);
    return rows;
  }
  // `(*this)->` uses the phone's own operator to reach the game, where a plain `this->` would stay
  // with the phone. Settling sends the points off before the phone is put away.
  void Play(int points) {
    (*this)->m_clubPoints->Add(points);
    Settle();
  }
  // Answers how often the end of a season was told there.
  int ComeToLobby() {
    int results = 0;
    game->m_sceneManager->LoadScene("Lobby");
    // Popups may come one after another, each only when the one before is closed. An empty look
    // therefore doesn't end the loop, as the next settling may bring one; eight looks are the
    // limit.
    for (int look = 0; look < 8; ++look) {
      Settle();
      auto* popup = PopupView::GetFrontMostPopup();
      if (!popup) continue;
      results += dynamic_cast<SeasonResultPopup*>(popup) != nullptr;
      Close();
    }
    return results;
  }
  // What all that waits in the inbox pays.
  std::string OpenLetters() {
    std::string paid;
    // Asks for the letters anew, as a reward may have been sent since the phone was started.
    game->m_platformInbox->QueryData();
    Settle();
    // Letters of another kind, such as invitations, stay unread. For each reward the sender and
    // the text are joined, as in "Leagues Bronze III: 44 Gems; ", and the letter is opened, which
    // takes it out of the unread ones.
    for (auto& message : game->m_platformInbox->GetUnreadMessages())
      if (message->msgData.type == InboxRewardMessageData::dataType) {
        paid += message->From() + ": " + message->msgData.text + "; ";
        Open(*message);
      }
    return paid;
  }
  int welcomes = 0;
  std::vector<std::string> Names() {
    std::vector<std::string> names;
    for (auto* row : Rows<ClubMember>()) names.push_back(row->GetEntry()->GetName());
    return names;
  }
};

class ClubPageTest : public ServicesTest {
 protected:
  static void Connect(Phone& phone) {
    phone.Tap("FriendTab");
    phone.Tap("Alone/Connect");
    // The connection is made with the services, which takes a while, so this waits until the page
    // shows friends.
    phone.WaitFor([&] { return phone.Find("Cards/Friend"); });
  }
  void ConnectDora() {  // from now on the services know who she is
    Phone dora(m_server, kDora);
    Connect(dora);
  }
  CapturedLog m_log;
};

}  // namespace

// Each block is a visit by one player, and their order carries the story. The club turns private
// in the first, so the two who come next can only ask. The founder then takes the one who asked
// first, refuses the other and invites a friend, who joins by her letter.
TEST_F(ClubPageTest, OneFoundsAClubAcceptsOneRefusesOneAndInvitesOne) {
  ConnectDora();
  {
    Phone amara(m_server, kAmara);
    // The blanks around the name are dropped and the rest is cut to 20 characters, which ends it
    // at "of the S".
    amara.Found("  Sunny Ducks of the Silver Lake ");
    EXPECT_EQ(amara.Text("Head/Name"), "Sunny Ducks of the S") << "as much as a row can show";
    amara.Tap("Head/Settings");
    amara.Write(amara.OfPopup("Words"), "We play every evening!");
    amara.Tap(amara.OfPopup("Private/Switch"));
    amara.Tap(amara.OfPopup("Save"));
    EXPECT_EQ(amara.Text("Head/Words"), "We play every evening!");
    amara.Tap("Head/Settings");
    // Empty words must be saved as empty words and not be taken for a setting that was left alone.
    amara.Write(amara.OfPopup("Words"), "");
    amara.Tap(amara.OfPopup("Save"));
    EXPECT_EQ(amara->m_clubs->GetClub()->Description(), "");
  }
  for (const auto& player : {kBen, kCleo}) {
    Phone phone(m_server, player);
    // The same name in small letters is refused, so upper and lower case make no difference
    // between clubs.
    phone.Found("sunny ducks of the s");
    EXPECT_EQ(phone.Message(), "There is a club of that name already.");
    phone.Close();
    // A part of the name is enough for the search, again in small letters.
    phone.Search("ducks");
    ASSERT_EQ(phone.Rows<FoundClub>().size(), 1u);
    phone.Tap("Found/Join");
    EXPECT_TRUE(phone.Find("Found/Asked"));
  }
  {
    Phone amara(m_server, kAmara);
    ASSERT_EQ(amara.Rows<ClubAsker>().size(), 2u);
    amara.Tap("Asker/Yes");
    ASSERT_EQ(amara.Rows<ClubAsker>().size(), 1u);
    amara.Tap("Asker/No");
    EXPECT_EQ(amara.Rows<ClubAsker>().size(), 0u);
    Connect(amara);
    amara.Tap("ClubTab");
    amara.Tap("Last/Invite");
    amara.WaitFor([&] { return !amara.Rows<ClubFriend>().empty(); });
    const auto friends = amara.Rows<ClubFriend>();
    // The row is chosen by the name it shows, as the list may hold other friends. `template` is
    // needed because the type of `row` is known only when the lambda is used.
    const auto dora = std::ranges::find(friends, kDora.name, [](auto* row) {
      return engine::FindInScope(row->GetObject(), "Name")->template Get<engine::Text>()->GetText();
    });
    ASSERT_NE(dora, friends.end());
    amara.Tap(*engine::FindInScope((*dora)->GetObject(), "Invite"));
  }
  {
    Phone dora(m_server, kDora);
    const auto letters = dora->m_platformInbox->GetUnreadMessages();
    ASSERT_EQ(letters.size(), 1u);
    EXPECT_EQ(letters[0]->msgData.text, "Sunny Ducks of the S") << "which reads the same in all languages";
    dora->m_sceneManager->LoadScene("Inbox");
    dora.Settle();
    dora.Tap("Open");
    // Opening the letter leads back to the club page, where the invitation appears only after the
    // services have answered.
    dora.WaitFor([&] { return dora.Find("Finder/Invitation/Join"); });
    EXPECT_EQ(dora.Text("Finder/Invitation/Name"), "Sunny Ducks of the S");
    dora.Tap("Finder/Invitation/Join");
    // The founder, the one who was accepted and the one who was invited.
    EXPECT_EQ(dora.Rows<ClubMember>().size(), 3u);
  }
  Phone cleo(m_server, kCleo);
  EXPECT_FALSE(cleo->m_clubs->GetClub());
  EXPECT_FALSE(cleo.Find("Found/Asked")) << "she may ask again";
  EXPECT_TRUE(cleo.Find("Found/Join"));
}

// The server does what it is asked, but the answer doesn't arrive, and the repeated request loses
// its answer as well. The page then can't know whether it worked and has to look at the club
// itself. It must neither report a failure nor welcome the player twice.
TEST_F(ClubPageTest, WhoeverIsInFindsHimselfInThoughTheAnswerIsLost) {
  const auto loseAnswer = [this](const std::string& path) {  // also when it comes again
    m_server.Disturb(services::Trouble::LoseReply, "/club/api/" + path, 2);
  };
  const auto expectClub = [](Phone& phone) {
    EXPECT_EQ(phone.Text("Head/Name"), "Sunny Ducks");
    EXPECT_EQ(phone.Message(), "");
    EXPECT_EQ(phone.welcomes, 1);
  };
  {
    Phone amara(m_server, kAmara);
    loseAnswer("clubs/create");
    amara.Found("Sunny Ducks");
    expectClub(amara);
  }
  {
    Phone ben(m_server, kBen);
    loseAnswer("clubs/");
    ben.Tap("Found/Join");
    expectClub(ben);
    ben.Tap("Head/Leave");
    // The trouble holds for two answers, and joining has used them up, so leaving needs its own.
    loseAnswer("clubs/");
    ben.Tap(ben.OfPopup("Ok"));
    EXPECT_TRUE(ben.Find("Own/Create"));
    EXPECT_EQ(ben.Message(), "") << "he wanted to leave";
  }
  {
    Phone amara(m_server, kAmara);
    // The welcome belongs to joining. A later visit with a new phone must not show it again.
    EXPECT_EQ(amara.welcomes, 0) << "she has seen it";
    amara->m_clubs->GetClub()->InviteUser(kBen.id, {});
    amara.Settle();
  }
  Phone ben(m_server, kBen);
  loseAnswer("invites/accept");
  ben.Tap("Finder/Invitation/Join");
  expectClub(ben);
}

// They tap again when they are told that it didn't work.
TEST_F(ClubPageTest, TwoMeetThoughEveryThirdAnswerIsLost) {
  std::set<std::string> told;
  // Goes on as a patient player would. Each attempt taps the first of these buttons that the page
  // shows, the wanted one before those that try again, or just waits if there is none. A popup
  // that asks for confirmation gets its button tapped, and other messages are noted and closed. It
  // ends when `isDone` says so, or fails after 20 attempts.
  const auto persist = [&told](Phone& phone, const std::string& button, auto isDone, const std::string& ofPopup = "") {
    const std::vector<std::string> buttons{button, "Missing/Again", "Retry/Again"};
    // Two answers arrive and the next is lost, over and over, so each step meets the loss at
    // another point.
    phone->repliesBeforeLoss = phone->repliesBetweenLosses = 2;
    for (int attempt = 0; attempt < 20 && !isDone(); ++attempt) {
      const auto next = std::ranges::find_if(buttons, [&](auto& path) { return phone.Find(path); });
      next != buttons.end() ? phone.Tap(*next) : phone.Settle();
      phone.Greet();
      if (!ofPopup.empty() && PopupView::GetFrontMostPopup()) phone.Tap(phone.OfPopup(ofPopup));
      for (; PopupView::GetFrontMostPopup(); phone.Close()) told.insert(phone.Message());
    }
    EXPECT_TRUE(isDone()) << "after " << button;
  };
  // The returned check refers to the phone and may be used only as long as that lives; the number
  // is copied.
  const auto count = [](Phone& phone, std::size_t members) {
    return [&phone, members] { return phone.Rows<ClubMember>().size() == members; };
  };
  {
    Phone amara(m_server, kAmara);
    amara.Write("Own/Name", "Sunny Ducks");
    persist(amara, "Own/Create", count(amara, 1));
  }
  {
    Phone ben(m_server, kBen);
    persist(ben, "Found/Join", count(ben, 2));
    persist(
        ben, "Head/Leave", [&] { return ben.Find("Found/Join"); }, "Ok");
  }
  {
    Phone amara(m_server, kAmara);
    // Makes the club private. Joining worked at once before, but from here on the same button only
    // asks.
    amara->m_clubs->GetClub()->UpdateClubProperty({}, "", "", "", true, {});
    amara.Settle();
  }
  {
    Phone ben(m_server, kBen);
    persist(ben, "Found/Join", [&] { return ben.Find("Found/Asked"); });
  }
  {
    Phone amara(m_server, kAmara);
    persist(amara, "Asker/Yes", count(amara, 2));
  }
  Phone ben(m_server, kBen);
  persist(ben, "Found/Join", count(ben, 2));
  EXPECT_EQ(ben.welcomes, 1);
  // This is the one message that a lost answer may cause. Erasing it does no harm if it never
  // came; anything else that was told is left in the set and fails the test.
  told.erase("That didn't work. Please try again.");
  EXPECT_THAT(told, testing::IsEmpty());
}

TEST_F(ClubPageTest, WaitsForAPrivateClub) {
  services::FoundClubsOfRegulars(m_server);
  Phone amara(m_server, kAmara);
  amara.Search("moon");
  amara.Tap("Found/Join");
  EXPECT_TRUE(amara.Find("Found/Asked"));
  // The regulars take a minute of the server's time to decide. Nobody taps after that, so the open
  // page has to ask again by itself within the step below to show the club.
  m_server.SetTime(m_server.Time() + 60);
  amara.world.Step(31);
  amara.Settle();
  EXPECT_EQ(amara.Text("Head/Name"), "Moon Pack");
}

TEST_F(ClubPageTest, MarksThePortraitAsLongAsSomebodyWaits) {
  // The mark is part of the page all the time and shown by its alpha. Settling first gives it time
  // to follow the last change.
  const auto isMarked = [](Phone& phone) {
    phone.Settle();
    return phone.Find("Portrait/News")->Get<engine::CanvasGroup>()->GetAlpha() > 0;
  };
  // Comes before the invitation, which names her by the identity that the services know from
  // connecting.
  ConnectDora();
  {
    Phone amara(m_server, kAmara);
    amara.Found("Sunny Ducks");
    EXPECT_TRUE(isMarked(amara)) << "the bonus waits";
    amara.Tap("Bonus/Collect");
    EXPECT_FALSE(isMarked(amara));
    amara->m_clubs->GetClub()->UpdateClubProperty({}, "", "", "", true, {});
    amara->m_clubs->GetClub()->InviteUser(kDora.person, {});
    amara.Settle();
  }
  {
    Phone ben(m_server, kBen);
    EXPECT_FALSE(isMarked(ben));
    ben.Tap("Found/Join");
  }
  {
    Phone amara(m_server, kAmara);
    // The bonus has been collected, so it must be the waiting request that sets the mark. Refusing
    // it takes the mark away.
    EXPECT_TRUE(isMarked(amara));
    amara.Tap("Asker/No");
    EXPECT_FALSE(isMarked(amara));
  }
  Phone dora(m_server, kDora);
  EXPECT_TRUE(isMarked(dora));
  dora.Tap("Finder/Invitation/No");
  EXPECT_FALSE(isMarked(dora));
}

// One founds a club, one is invited, one accepted and one refused. In the middle of the season the accepted one leaves
// and founds a club of his own.
TEST_F(ClubPageTest, ASeasonPaysEveryMemberOnce) {
  // Unix time begins on a Thursday, so the first Monday is four days later.
  constexpr int kWeek = 7 * 24 * 3600, kMonday = 4 * 24 * 3600;
  // The division drops the part of the week that has passed, which gives the last Monday at
  // midnight, and an hour is added. Day 10, a Sunday, becomes (10 - 4) / 7 * 7 + 4 = 4, the Monday
  // before it. The whole story then fits into one season, whatever the server's clock said.
  const auto begin = (m_server.Time() - kMonday) / kWeek * kWeek + kMonday + 3600;
  m_server.SetTime(begin);
  {
    Phone amara(m_server, kAmara);
    amara.Found("Sunny Ducks");
    amara->m_clubs->GetClub()->UpdateClubProperty({}, "", "", "", true, {});
    amara.Settle();
  }
  for (const auto& player : {kBen, kCleo}) {
    Phone phone(m_server, player);
    phone.Search("ducks");
    phone.Tap("Found/Join");
  }
  ConnectDora();
  {
    Phone amara(m_server, kAmara);
    // The first to ask is taken and the second refused, so only one of the two can earn anything
    // for this club.
    amara.Tap("Asker/Yes");
    amara.Tap("Asker/No");
    amara->m_clubs->GetClub()->InviteUser(kDora.person, {});
    amara.Settle();
    amara.Play(100);
  }
  {
    Phone dora(m_server, kDora);
    dora.Tap("Finder/Invitation/Join");
    dora.Play(60);
  }
  {
    Phone ben(m_server, kBen);
    // These points are earned for the first club, before he leaves it. The 30 below go to the one
    // he founds himself.
    ben.Play(200);
    ben.Tap("Head/Leave");
    ben.Tap(ben.OfPopup("Ok"));
    ben.Found("Lonely Ducks");
    ben.Play(30);
  }
  // Starts a new phone each time and gives the number of results told, a blank and then the
  // letters. "0 " therefore means that there was neither a result nor a reward.
  const auto visit = [this](const Player& player) {
    Phone phone(m_server, player);
    const int results = phone.ComeToLobby();
    return fmt::format("{} {}", results, phone.OpenLetters());
  };
  // Exactly a week later is an hour into the next season, so the first one is over.
  m_server.SetTime(begin + kWeek);
  const std::string letter = "Leagues Bronze III: ";
  EXPECT_EQ(visit(kAmara), "1 " + letter + "35,000 Coins; " + letter + "44 Gems; ");
  EXPECT_EQ(visit(kBen), "1 " + letter + "20,000 Coins; " + letter + "24 Gems; ") << "with his new club";
  EXPECT_EQ(visit(kCleo), "0 ") << "she has no club";
  EXPECT_EQ(visit(kDora), "1 " + letter + "30,000 Coins; " + letter + "38 Gems; ");
  // A second visit finds nothing more: the result has been told and the letters have been opened.
  for (const auto& player : {kAmara, kBen, kDora}) EXPECT_EQ(visit(player), "0 ") << player.id;
}

TEST_F(ClubPageTest, TellsWhoeverWasRemoved) {
  {
    Phone amara(m_server, kAmara);
    amara.Found("Sunny Ducks");
  }
  {
    Phone ben(m_server, kBen);
    ben.Tap("Found/Join");
    ben->m_clubPoints->Add(50);
    ben.Settle();
    // Leaves the tab and comes back, so that the page shows the league with the points just added.
    ben.Tap("FriendTab");
    ben.Tap("ClubTab");
    EXPECT_EQ(ben.Text("League/Words/Place"), "1st");
  }
  {
    Phone amara(m_server, kAmara);
    ASSERT_EQ(amara.Rows<ClubMember>().size(), 2u);
    amara.Tap("Member/Ground");
    amara.Tap(amara.OfPopup("Remove"));
    EXPECT_EQ(amara.Rows<ClubMember>().size(), 1u);
  }
  {
    Phone ben(m_server, kBen);
    EXPECT_EQ(ben.Message(), "You are no longer in Sunny Ducks.");
    ben.Close();
    EXPECT_TRUE(ben.Find("Found/Join"));
  }
  {
    Phone amara(m_server, kAmara);
    amara.Tap("Head/Settings");
    amara.Tap(amara.OfPopup("Leave"));
    amara.Tap(amara.OfPopup("Ok"));
    EXPECT_TRUE(amara.Find("Own/Create")) << "the last one closes the club";
  }
  // When the season ends he has been removed and the club itself is closed. His result and his
  // reward must come all the same.
  m_server.SetTime(m_server.Time() + 7 * 24 * 3600);
  Phone ben(m_server, kBen);
  EXPECT_EQ(ben.ComeToLobby(), 1);
  EXPECT_NE(ben.OpenLetters(), "") << "he keeps what he has earned";
}

TEST_F(ClubPageTest, TellsWhoeverLooksMeanwhile) {
  // This phone lives only for the one statement; the club stays on the server for the next player
  // to find.
  Phone(m_server, kAmara).Found("Sunny Ducks");
  Phone ben(m_server, kBen);
  ben.Tap("Found/Join");
  ASSERT_EQ(ben.Rows<ClubMember>().size(), 2u);
  // Takes him out behind the back of his phone, so nothing tells it. The page has to notice on its
  // own within the step of 31, without a tap.
  m_server.GetDatabase().Run("DELETE FROM club_members WHERE player = ?", {kBen.id});
  ben.world.Step(31);
  ben.Settle();
  EXPECT_EQ(ben.Message(), "You are no longer in Sunny Ducks.");
}

TEST_F(ClubPageTest, FindsCompanyAmongTheRegulars) {
  services::FoundClubsOfRegulars(m_server);
  {
    Phone amara(m_server, kAmara);
    // These are the clubs that the server founded for its regulars, as no player has made one yet.
    EXPECT_EQ(amara.Rows<FoundClub>().size(), 7u);
    amara.Search("moon");
    amara.Tap("Found/Join");
    EXPECT_TRUE(amara.Find("Found/Asked"));
  }
  // Gives the regulars the minute they need. The next phone finds her in the club and shows the
  // welcome that came while she was away.
  m_server.SetTime(m_server.Time() + 60);
  {
    Phone amara(m_server, kAmara);
    EXPECT_EQ(amara.Text("Head/Name"), "Moon Pack") << "they have thought about it";
    EXPECT_EQ(amara.welcomes, 1);
    EXPECT_EQ(amara.Rows<ClubMember>().size(), 4u);
    EXPECT_EQ(amara.Text("League/Words/Where"), "in Bronze III");
  }
  Phone ben(m_server, kBen);
  ben.Found("Sunny Ducks");
  EXPECT_EQ(ben.Rows<ClubAsker>().size(), 1u) << "somebody looks for a club";
  ben.Tap("Asker/Yes");
  EXPECT_EQ(ben.Rows<ClubMember>().size(), 2u);
}

TEST_F(ClubPageTest, CollectsForTheClubInAnEvent) {
  services::FoundClubsOfRegulars(m_server);
  // The clock is set before the phone starts, to a time at which the event runs.
  m_server.SetTime(engine::DateTime::Parse("2027-01-14T12:00Z").value().ToUnix());
  Phone amara(m_server, kAmara);
  Connect(amara);
  amara->isReady = true;
  amara->m_inventory->Transaction("xp", int(ExpUtils::TotalExpForLevel(10)), "test", "test");
  const auto event = amara->m_collectionEvents->Get("castle_event");
  // Counts the event's bundle as downloaded without loading it; the event must be active before
  // its items are added below.
  amara->m_assetController->GetBundle("castle")->status = AssetBundleData::Status::Downloaded;
  // Opens the leaderboard for this event, which the scene learns from its parameter. It is used
  // twice, once without a club and once with one.
  const auto openClubs = [&] {
    amara->m_sceneManager->m_ActiveSceneController->GoToScene(
        "Leaderboard", {}, SceneParameters{{CollectionSceneController::PARAM_EVENT_REF, event->m_reference}});
    amara.Settle();
    amara.Tap("ClubsTab");
  };
  openClubs();
  // Without a club the tab offers the way to the club page, where the first club found takes her
  // in at once.
  amara.Tap("Clubs/Join/Go");
  amara.Tap("Found/Join");
  ASSERT_TRUE(amara->m_clubs->GetClub());
  amara->m_inventory->Transaction(event->GetUnmergedPointsReference(), 100'000, "round", "cove");
  ASSERT_TRUE(event->IsResourceActive());
  // 100,000 is far more than the 20,000 of the first rival, so her club has to stand first.
  event->AddItems(100'000);
  amara.Settle();
  openClubs();
  EXPECT_GE(amara.Rows<RivalRow>().size(), 5u) << "the regulars collect, too";
  EXPECT_EQ(amara.Text("Clubs/Own/Place"), "1st");
  EXPECT_EQ(amara.Text("Rival/Breath/Line/Name"), "Night Owls");
  EXPECT_EQ(amara.Text("Rival/Breath/Line/First/Amount"), "20,000");
}

TEST_F(ClubPageTest, PaysTheBonusOnceADay) {
  Phone amara(m_server, kAmara);
  amara.Found("Sunny Ducks");
  // Compared with what she had before, so the test doesn't depend on the gems that a new player
  // starts with.
  const int before = amara.Owned("tokens");
  amara.Tap("Bonus/Collect");
  EXPECT_EQ(amara.Owned("tokens"), before + 2);
  EXPECT_TRUE(amara.Find("Later/Time"));
  EXPECT_FALSE(amara.Find("Bonus/Collect"));
}

// A part of it comes from the league, whose answer holds for two minutes.
TEST_F(ClubPageTest, PaysTheBonusThatItShows) {
  // The tier gives 2 gems a day on top of the club's own 2, which makes the 4 that the page shows.
  SetRecord(m_server, "LeagueTiers_2_4", "bronze_3", {{"dailyBonus", 2}});
  Phone amara(m_server, kAmara);
  amara.Found("Sunny Ducks");
  amara.Play(50);
  const auto comeAgain = [&] {
    amara.Tap("FriendTab");
    amara.Tap("ClubTab");
    EXPECT_EQ(amara.Text("Bonus/Gems/Amount"), "4");
    // 300 seconds are more than the two minutes for which the answer holds. Collecting then has to
    // ask the league again, though the page still shows the old sum.
    amara->m_time->Configure(0, 0, amara->GetTime() + 300);
  };
  comeAgain();
  const int before = amara.Owned("tokens");
  // With the league out of reach the sum can't be confirmed, so nothing is paid, not even the
  // club's own part. A message says so, and the bonus can still be collected later, in full.
  m_server.Disturb(services::Trouble::Fail, "/league/api", 1000);
  amara.Tap("Bonus/Collect");
  EXPECT_EQ(amara.Owned("tokens"), before) << "nobody knows the league's part";
  amara.Close();
  m_server.Calm();
  comeAgain();
  amara.Tap("Bonus/Collect");
  EXPECT_EQ(amara.Owned("tokens"), before + 4);
}

TEST_F(ClubPageTest, OffersToTryAgain) {
  // 1000 failures are more than the page will use up by repeating its requests, so only Calm ends
  // the trouble.
  m_server.Disturb(services::Trouble::Fail, "/club", 1000);
  Phone amara(m_server, kAmara);
  EXPECT_TRUE(amara.Find("Retry/Again"));
  m_server.Calm();
  amara.Tap("Retry/Again");
  EXPECT_TRUE(amara.Find("Own/Create"));
}

TEST_F(ClubPageTest, HasRoomForAClubOfAnySize) {
  {
    Phone ben(m_server, kBen);
    // The number is close to the highest that a 32-bit int holds. A page that made a row for every
    // free place or counted beyond the limit would break; here only the two members get rows.
    ben->m_clubs->CreateClub({.maxMemberCount = 2'000'000'000, .name = "Giants"}, "", {});
    ben.Settle();
  }
  Phone amara(m_server, kAmara);
  amara.Search("giants");
  amara.Tap("Found/Join");
  EXPECT_EQ(amara.Rows<ClubMember>().size(), 2u);
}

TEST_F(ClubPageTest, HasRoomForTheWidestName) {
  Phone amara(m_server, kAmara);
  // 20 characters are the longest name a club can have, so none of them is cut off.
  const std::string widest(20, 'W');
  amara.Found(widest);
  const auto* name = amara.Find("Head/Name")->Get<engine::Text>();
  EXPECT_EQ(name->GetText(), widest);
  // The distance between the caret before the first letter and the one after the last is the width
  // of the drawn text, which has to fit its field.
  EXPECT_LE(name->GetCaret(int(widest.size())).x - name->GetCaret(0).x, name->GetRect().width);
}

TEST_F(ClubPageTest, AsksForANameFirst) {
  Phone amara(m_server, kAmara);
  // Blanks are dropped from the ends of a name, so here nothing is left, and the page asks instead
  // of founding a club.
  amara.Found("  ");
  EXPECT_EQ(amara.Message(), "Name your club");
}
