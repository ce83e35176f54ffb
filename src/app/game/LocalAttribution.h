// Stands in for the SDK of the attribution service: says which invitation led to this install. Whoever starts the game
// can name one; otherwise the local services are asked.
#pragma once
#include <string>

// An invitation counts at the first start, before there is a player.
void UseLocalAttribution(const std::string& address, const std::string& invitedBy = "");
