// Takes all log lines while it lives: "error: ...", "warning: ...", or the plain text.
#pragma once
#include <mutex>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/Log.h"

class CapturedLog {
 public:
  CapturedLog() {
    m_before = engine::SetLogSink([this](const engine::LogLine& line) {
      static constexpr const char* kMark[] = {"error: ", "warning: ", ""};
      std::lock_guard lock(m_mutex);
      m_lines.push_back(kMark[int(line.severity)] + line.text);
    });
  }
  ~CapturedLog() { engine::SetLogSink(m_before); }
  CapturedLog(const CapturedLog&) = delete;
  CapturedLog& operator=(const CapturedLog&) = delete;

  std::vector<std::string> Take() {
    std::lock_guard lock(m_mutex);
    return std::exchange(m_lines, {});
  }

 private:
  std::mutex m_mutex;  // others than the game's thread log, too
  engine::LogSink m_before;
  std::vector<std::string> m_lines;
};
