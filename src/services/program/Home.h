// A player is known to the services of one home. These are those of this game's home, or of the one that it has joined.
#pragma once

// A home that LUMORA_HOME names and that has never had services of its own joins those that listen at the port, if they
// are of the same user. It notes whose they are, and so finds them again whoever starts first.
void GoToServicesHome(int port);
