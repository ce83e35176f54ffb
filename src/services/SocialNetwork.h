// Another maker's network, where players may have an account too.
#pragma once
#include <string>

#include "services/Server.h"

namespace services {

// Whose login this is; empty for a token that nobody has.
std::string PersonWith(Server& server, const std::string& socialToken);
// "id", "first_name" and "last_name"; null for nobody.
engine::JsonValue FindPerson(engine::Database& database, const std::string& id);

}  // namespace services
