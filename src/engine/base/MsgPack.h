// Records as MessagePack, the binary sister of JSON: the same field lists, maps with the same keys. Enumerations are
// written by name and dates as timestamps; read is whatever JSON would take too, such as a number in a text.
#pragma once
#include <string>
#include <string_view>

#include "engine/base/Record.h"

namespace engine {

// The JSON text of one value. Throws JsonError when the bytes end early or lie too deep. `size` is what the value took;
// without it, nothing may follow.
std::string MsgPackToJson(std::string_view bytes, std::size_t* size = nullptr);
std::string RichJsonToMsgPack(std::string json);

template <class T>
T FromMsgPack(std::string_view bytes, std::size_t* size = nullptr) {
  return FromJson<T>(MsgPackToJson(bytes, size));
}

}  // namespace engine
