// Who is calling: players sign in at /auth and then show an access token with every call that is about them.
#pragma once
#include <string>

#include "services/Server.h"

namespace services {

std::string IssueAccessToken(Server& server, const std::string& player, int seconds = 3600);
// Throws a ServiceError of status 401 for a token that is missing, was never issued or has run out.
std::string PlayerOf(Server& server, const Call& call);
// Friends know each other by their ids in the social network: this is the player whom such an id belongs to. Any other
// id stays as it is.
std::string FindPlayer(Server& server, const std::string& playerOrPerson);
// Who he is in the social network; empty for whoever has never signed in there.
std::string PersonOf(Server& server, const std::string& player);
// Nobody signs in as this player any more. Access tokens that are out stay good until they run out.
void ForgetLogins(Server& server, const std::string& player);
bool WasDeleted(Server& server, const std::string& player);  // since then his logins are forgotten
// What is stored in place of a token or credential, so that the stored lets nobody in.
std::string Digest(const std::string& secret);

}  // namespace services
