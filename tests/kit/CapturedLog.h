// Takes all log lines while it lives: "error: ...", "warning: ...", or the plain text.
#pragma once
#include <string>
#include <utility>
#include <vector>

#include "engine/base/Log.h"

class CapturedLog {
 public:
  CapturedLog() {
    m_before = engine::SetLogSink([this](const engine::LogLine& line) {
      static constexpr const char* kMark[] = {"error: ", "warning: ", ""};
      m_lines.push_back(kMark[int(line.severity)] + line.text);
    });
  }
  ~CapturedLog() { engine::SetLogSink(m_before); }
  CapturedLog(const CapturedLog&) = delete;
  CapturedLog& operator=(const CapturedLog&) = delete;

  std::vector<std::string> Take() { return std::exchange(m_lines, {}); }

 private:
  engine::LogSink m_before;
  std::vector<std::string> m_lines;
};
