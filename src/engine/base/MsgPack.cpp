/*
 * Converts between MessagePack bytes and JSON text. On the way in, Reader walks the bytes once and
 * appends JSON as it goes, with Value calling itself through Array and Map. On the way out, the
 * text is parsed into a tree, its date objects are replaced by timestamp extensions, and the
 * library writes the bytes. Timestamps are counted in steps of 100 nanoseconds on the JSON side.
 */
#include "engine/base/MsgPack.h"

#include <bit>

#include "engine/base/DateTime.h"
#include "engine/base/JsonValue.h"

namespace engine {
namespace {

constexpr int kDeepest = 100;
constexpr int kTimestamp = -1;  // the extension's type

// Holds only a view, so the bytes must outlive it. After an error the output keeps the half that
// was written.
class Reader {
 public:
  explicit Reader(std::string_view bytes) : m_bytes(bytes) {}
  std::size_t Taken() const { return m_taken; }

  // The first byte tells the kind and often carries the value or the count too. `depth` is the
  // number of lists and maps around the value.
  void Value(std::string& out, int depth = 0) {
    if (depth > kDeepest) throw JsonError("nested too deeply");
    unsigned code = Number<std::uint8_t>();
    // The ranges are tested in rising order, so each test needs only its upper end. 0x82 is a map
    // of two members, 0x93 a list of three and 0xa5 a text of five bytes.
    if (code <= 0x7f) return void(out += std::to_string(code));
    if (code <= 0x8f) return Map(out, code & 0x0f, depth);
    if (code <= 0x9f) return Array(out, code & 0x0f, depth);
    if (code <= 0xbf) return WriteJsonText(out, Take(code & 0x1f));
    // The top 32 codes are small negative numbers: 0xff is 255 - 256 = -1, and 0xe0 is -32.
    if (code >= 0xe0) return void(out += std::to_string(int(code) - 0x100));
    switch (code) {
      case 0xc0:
        out += "null";
        return;
      case 0xc2:
        out += "false";
        return;
      case 0xc3:
        out += "true";
        return;
      case 0xc7:
        return Extension(out, Number<std::uint8_t>());
      case 0xc8:
        return Extension(out, Number<std::uint16_t>());
      case 0xc9:
        return Extension(out, Number<std::uint32_t>());
      case 0xca:
        return WriteJsonNumber(out, std::bit_cast<float>(Number<std::uint32_t>()));
      case 0xcb:
        return WriteJsonNumber(out, std::bit_cast<double>(Number<std::uint64_t>()));
      case 0xcc:
        return Whole<std::uint8_t>(out);
      case 0xcd:
        return Whole<std::uint16_t>(out);
      case 0xce:
        return Whole<std::uint32_t>(out);
      case 0xcf:
        return Whole<std::uint64_t>(out);
      case 0xd0:
        return Whole<std::int8_t>(out);
      case 0xd1:
        return Whole<std::int16_t>(out);
      case 0xd2:
        return Whole<std::int32_t>(out);
      case 0xd3:
        return Whole<std::int64_t>(out);
      case 0xd4:
      case 0xd5:
      case 0xd6:
      case 0xd7:
      case 0xd8:
        // The five codes stand for 1, 2, 4, 8 and 16 bytes; 0xd6 gives 1 << 2 = 4.
        return Extension(out, 1u << (code - 0xd4));
      case 0xd9:
        return WriteJsonText(out, Take(Number<std::uint8_t>()));
      case 0xda:
        return WriteJsonText(out, Take(Number<std::uint16_t>()));
      case 0xdb:
        return WriteJsonText(out, Take(Number<std::uint32_t>()));
      case 0xdc:
        return Array(out, Number<std::uint16_t>(), depth);
      case 0xdd:
        return Array(out, Number<std::uint32_t>(), depth);
      case 0xde:
        return Map(out, Number<std::uint16_t>(), depth);
      case 0xdf:
        return Map(out, Number<std::uint32_t>(), depth);
      default:
        // Raw binary data, 0xc4 to 0xc6, ends here as well, since JSON has no form for it.
        throw JsonError("there are bytes that no record can hold");
    }
  }

 private:
  std::string_view Take(std::size_t count) {
    // Compared with what is left rather than by adding to m_taken, so a huge count can't wrap
    // around.
    if (count > m_bytes.size() - m_taken) throw JsonError("the data ends early");
    m_taken += count;
    return m_bytes.substr(m_taken - count, count);
  }
  template <class T>
  T Number() {
    std::uint64_t value = 0;
    // The highest byte comes first: 01 02 becomes 1 * 256 + 2 = 258. The bytes are read as
    // unsigned so that none above 0x7f spreads its sign; the cast to T at the end makes 0xff a -1
    // for int8_t.
    for (unsigned char byte : Take(sizeof(T))) value = value << 8 | byte;
    return T(value);
  }
  template <class T>
  void Whole(std::string& out) {
    out += std::to_string(Number<T>());
  }

  // The counts come from outside, so nothing is reserved by them: every element takes at least a byte of what is there.
  void Array(std::string& out, std::size_t count, int depth) {
    out += '[';
    for (std::size_t i = 0; i < count; ++i) {
      if (i > 0) out += ',';
      Value(out, depth + 1);
    }
    out += ']';
  }
  void Map(std::string& out, std::size_t count, int depth) {
    out += '{';
    for (std::size_t i = 0; i < count; ++i) {
      if (i > 0) out += ',';
      // The key is written apart first, because its kind is known only once it is read.
      std::string key;
      Value(key, depth + 1);
      // Written as texts, maps within the keys of maps would double in size with each level.
      if (key[0] == '{' || key[0] == '[') throw JsonError("a list or a map is the key of a map");
      // A text already has its quotes; the number 5 becomes "5".
      key[0] == '"' ? void(out += key) : WriteJsonText(out, key);  // JSON knows no keys but texts
      out += ':';
      Value(out, depth + 1);
    }
    out += '}';
  }
  // `size` leaves out the type byte that is read first. A size other than 4, 8 or 12 reads nothing
  // more and is refused below.
  void Extension(std::string& out, std::size_t size) {
    if (Number<std::int8_t>() != kTimestamp) throw JsonError("there is an extension that no record can hold");
    std::uint64_t nanoseconds = 0;
    std::int64_t seconds = 0;
    if (size == 4) {
      seconds = Number<std::uint32_t>();
    } else if (size == 8) {
      auto both = Number<std::uint64_t>();
      // Eight bytes hold the nanoseconds in the upper 30 bits and the seconds in the lower 34.
      nanoseconds = both >> 34;
      seconds = std::int64_t(both & 0x3ffffffff);
    } else if (size == 12) {
      nanoseconds = Number<std::uint32_t>();
      seconds = Number<std::int64_t>();
    }
    // Also keeps the product below in range: 3e11 seconds of ten million ticks are 3e18, and 64
    // bits reach about 9.2e18.
    constexpr std::int64_t kMost = 300'000'000'000;  // year 11,476
    if ((size != 4 && size != 8 && size != 12) || seconds < -kMost || seconds > kMost || nanoseconds >= 1'000'000'000)
      throw JsonError("a timestamp is out of range");
    // What is finer than a tick is cut off: 250 nanoseconds become 2 ticks.
    WriteJson(out, DateTime::FromUnix(0) + TimeSpan{seconds * TimeSpan::kPerSecond + std::int64_t(nanoseconds / 100)});
  }

  std::string_view m_bytes;
  std::size_t m_taken = 0;
};

template <class T>
void Append(std::vector<std::uint8_t>& bytes, T value) {
  for (int shift = sizeof(T) * 8 - 8; shift >= 0; shift -= 8) bytes.push_back(std::uint8_t(value >> shift));
}

// Dates stand in the rich form as an object of one member; they become what the format has for them.
void PlaceTimestamps(JsonValue& value) {
  if (value.is_object() && value.size() == 1 && value.begin().key() == RichJson::kDate) {
    std::int64_t ticks = value.begin()->get<std::int64_t>();
    // The remainder of a negative number is negative in C++, so a second is added and the
    // remainder taken again. For -1 tick the part is 9,999,999 and the second is -1, which keeps
    // the nanoseconds positive.
    std::int64_t part = (ticks % TimeSpan::kPerSecond + TimeSpan::kPerSecond) % TimeSpan::kPerSecond;
    std::int64_t seconds = (ticks - part) / TimeSpan::kPerSecond;
    std::vector<std::uint8_t> bytes;
    // The shortest form that fits is chosen: 4 bytes for full seconds up to 2^32 - 1, 8 bytes for
    // a fraction or up to 2^34 - 1 seconds, and 12 for the rest, such as dates before 1970.
    if (part == 0 && seconds >= 0 && seconds <= UINT32_MAX) {
      Append(bytes, std::uint32_t(seconds));
    } else if (seconds >= 0 && seconds < 1ll << 34) {
      // The part times 100 stays below 1e9 and so fits the 30 bits above the seconds.
      Append(bytes, std::uint64_t(part * 100) << 34 | std::uint64_t(seconds));
    } else {
      Append(bytes, std::uint32_t(part * 100));
      Append(bytes, std::uint64_t(seconds));
    }
    value = JsonValue::binary(std::move(bytes), std::uint8_t(kTimestamp));
  } else if (value.is_structured()) {
    for (auto& child : value) PlaceTimestamps(child);
  }
}

}  // namespace

std::string MsgPackToJson(std::string_view bytes, std::size_t* size) {
  Reader reader(bytes);
  std::string json;
  reader.Value(json);
  if (size) *size = reader.Taken();
  // With `size` the caller can read several values in a row, each starting where the last one
  // ended.
  if (!size && reader.Taken() != bytes.size()) throw JsonError("there is more after the value");
  return json;
}

std::string RichJsonToMsgPack(std::string json) {
  JsonValue value = ParseJsonValue(std::move(json));
  // Must come before the writing, which would otherwise put out dates as maps of one member.
  PlaceTimestamps(value);
  std::string bytes;
  JsonValue::to_msgpack(value, bytes);
  return bytes;
}

}  // namespace engine
