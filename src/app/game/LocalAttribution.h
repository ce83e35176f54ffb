// Stands in for the SDK of the attribution service: asks the local services which link led to this install.
#pragma once
#include <string>

void UseLocalAttribution(const std::string& address);
