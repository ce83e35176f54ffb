// Version numbers of two to four parts. A part that is left out ranks below 0: 1.2 comes before 1.2.0.
#pragma once
#include <array>
#include <optional>
#include <string>
#include <string_view>

class Version {
 public:
  Version() = default;  // 0.0
  Version(int major, int minor, int build = -1, int revision = -1) : m_parts{major, minor, build, revision} {}
  static std::optional<Version> Parse(std::string_view text);
  std::string ToString() const;
  auto operator<=>(const Version&) const = default;

 private:
  std::array<int, 4> m_parts{0, 0, -1, -1};
};
