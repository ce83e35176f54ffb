// Who is in which club, for services that take scores of clubs.
#pragma once
#include <string>

#include "services/Server.h"

namespace services {

std::string ClubOf(Server& server, const std::string& player);  // its id; empty without one

}  // namespace services
