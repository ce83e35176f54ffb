// What a player can read before he agrees to it. The game opens these pages in his browser.
#include <fmt/format.h>

#include "services/Endpoints.h"

namespace services {

namespace {

struct Page {
  const char *path, *title, *text;
};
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

void AddLegalPages(Server& server) {
  for (const Page& page : kPages) {
    Reply reply(
        fmt::format("<!doctype html><html lang=\"en\"><meta charset=\"utf-8\">"
                    "<meta name=\"viewport\" content=\"width=device-width\"><title>Lumora: {0}</title>"
                    "<style>body {{ font: 1.2em/1.5 sans-serif; color: #14285a; max-width: 36em; margin: 2em auto; "
                    "padding: 0 1em }}</style><h1>{0}</h1>{1}</html>",
                    page.title, page.text));
    reply.type = "text/html; charset=utf-8";
    server.On(
        "GET", page.path, [reply](const Call&) { return reply; }, Server::Access::Open);
  }
}

}  // namespace services
