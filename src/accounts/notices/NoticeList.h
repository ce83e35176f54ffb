// The notices that wait for their time, and the file by which the game tells of them: a line for each.
#pragma once
#include <cstdint>
#include <filesystem>
#include <functional>
#include <map>
#include <optional>
#include <string>

struct Notice {
  std::int64_t time = 0;  // milliseconds since 1970
  std::string title, message;
  bool operator==(const Notice&) const = default;
};
using NoticeList = std::map<int, Notice>;

std::string WriteNotices(const NoticeList& notices);
std::optional<NoticeList> ReadNotices(const std::filesystem::path& file);  // none when there is no such file

// Shows each when its time comes, and takes the file away after the last one or when one can't be shown. Returns when
// it is gone. Of two that watch one file, the second waits until the first has ended.
void ShowWhenDue(const std::filesystem::path& file, const std::function<bool(const Notice&)>& show);
