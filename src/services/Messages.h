// What the people behind the services write to players by themselves.
#pragma once
#include <string>

#include "services/Server.h"

namespace services {

void Welcome(Server& server, const std::string& player);  // with something small for a good start

}  // namespace services
