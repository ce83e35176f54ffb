// What a file or a reply holds when it is no text.
#pragma once
#include <cstdint>
#include <vector>

using Bytes = std::vector<std::uint8_t>;
