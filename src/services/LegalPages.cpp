// What a player can read before he agrees to it. The game opens these pages in his browser.
#include "services/Endpoints.h"
#include "services/WebPage.h"

namespace services {

namespace {

struct Page {
  const char *path, *title, *text;
};
// Each text brings its own paragraph tags, while the title is plain words. A new entry here is all
// that another page needs, since the loop below takes its route from the path.
constexpr Page kPages[] = {
    {"/legal/privacy/", "Privacy",
     "<p>Lumora keeps what you own in the game, how you play, and which device you play on. It needs this to give you "
     "back your game on your next device, and to find out what players enjoy.</p>"
     "<p>If you connect a social network, Lumora reads your name, your picture and your friends there.</p>"
     "<p>All of this stays on this computer, with the local services that show you this page. Nothing is sent to "
     "anybody else.</p>"},
    {"/legal/terms-of-service/", "Terms of Service",
     "<p>Lumora is a game. Its coins and gems can't be turned into money or prizes, and winning here says nothing "
     "about "
     "winning elsewhere.</p>"
     "<p>Play as yourself, on one account, and leave others theirs.</p>"
     "<p>The game comes as it is, without any warranty.</p>"},
};

}  // namespace

// Each page is built once, while the routes are added. The handler holds its own copy of the
// finished reply, so it needs nothing of this loop afterwards and answers each request alike.
void AddLegalPages(Server& server) {
  for (const Page& page : kPages) {
    const Reply reply = MakeWebPage(page.title, page.text);
    server.On(
        "GET", page.path, [reply](const Call&) { return reply; }, Server::Access::Open);
  }
}

}  // namespace services
