// Web addresses, taken apart and put together by the rules that browsers and servers share.
#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

struct Url {
  // The one canonical form of an address; a relative one is resolved against the base. None when it is no full one.
  static std::optional<Url> Parse(const std::string& text, const std::string& base = "");

  std::string text;  // "https://example.com/a%20b?c=d"
  std::string host;  // "example.com"
  std::string path;  // "/a b"
};

// Whether the server at that address runs on this very machine.
bool IsOnThisMachine(const std::string& address);

// A text as it may stand in a query or a form: "a b&c" becomes "a+b%26c".
std::string FormEncode(std::string_view text);

// A text as one step of a path: "a/b" becomes "a%2Fb". None for "." and "..", which would lead elsewhere.
std::optional<std::string> PathSegment(std::string_view text);

// An address of steps that may be others' ids: "base/clubs/a%2Fb". None when one of them is empty or leads elsewhere.
std::optional<std::string> UrlOf(std::string base, const std::vector<std::string>& steps);

}  // namespace engine
