// The check of the signature that the game's requests carry.
#pragma once
#include <string>

#include "services/Call.h"

namespace services {

// Throws a ServiceError of status 401 that names what is wrong.
void CheckSignature(const Call& call, const std::string& key);
// Which run of the game signed the call.
std::string CallerOf(const Call& call);
std::int64_t SentAt(const Call& call);  // by the caller's clock; good for comparing what one caller has sent

}  // namespace services
