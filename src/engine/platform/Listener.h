// Any user of the computer may listen at its own address, and whoever calls there can't see whom he has reached. The
// system can.
#pragma once

namespace engine {

// Whether a program of this very user listens at 127.0.0.1.
bool IsOwnListener(int port);

// From now on, requests to that port of this machine reach only a program of this user (WebFetch sees to it): for
// services that get to know who he is. 0 guards none.
void GuardPort(int port);
bool MayReach(int port);

}  // namespace engine
