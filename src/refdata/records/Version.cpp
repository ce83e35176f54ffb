#include "refdata/records/Version.h"

#include <charconv>

std::optional<Version> Version::Parse(std::string_view text) {
  Version version;
  auto at = text.data(), end = at + text.size();
  for (std::size_t i = 0; i < version.m_parts.size(); ++i) {
    auto [rest, error] = std::from_chars(at, end, version.m_parts[i]);
    if (error != std::errc() || version.m_parts[i] < 0 || *at == '-') return {};
    if (rest == end) return i > 0 ? std::optional(version) : std::nullopt;
    if (*rest != '.') return {};
    at = rest + 1;
  }
  return {};
}

std::string Version::ToString() const {
  std::string text = std::to_string(m_parts[0]);
  for (std::size_t i = 1; i < m_parts.size() && m_parts[i] >= 0; ++i) text += '.' + std::to_string(m_parts[i]);
  return text;
}
