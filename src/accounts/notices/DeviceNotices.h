// The device's own list of notices. On a desktop a small program of ours shows each when its time comes, whether the
// game still runs or not, as long as the system has a program for it.
#pragma once
#include <cstdint>
#include <filesystem>
#include <string>

#include "accounts/notices/NoticeList.h"

class DeviceNotices {
 public:
  virtual ~DeviceNotices() = default;
  virtual void Schedule(int id, const std::string& message, const std::string& group,
                        std::int64_t millisecondsSinceEpoch) = 0;
  virtual bool Cancel(int id) = 0;
};

// The list is a file, which that program watches. It ends with the last notice, or when the file is taken away.
class DesktopNotices : public DeviceNotices {
 public:
  using Start = void (*)(const std::filesystem::path& list);
  explicit DesktopNotices(Start start = &StartProgram);  // takes back what the last run of the game has left
  void Schedule(int id, const std::string& message, const std::string& group,
                std::int64_t millisecondsSinceEpoch) override;
  bool Cancel(int id) override;

 private:
  static void StartProgram(const std::filesystem::path& list);
  bool IsWatched();
  void Save();

  const Start m_start;
  const std::filesystem::path m_file;
  NoticeList m_notices;
};
