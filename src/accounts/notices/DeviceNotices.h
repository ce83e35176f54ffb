// The device's own list of notices. On a desktop each is shown when its time comes, for as long as the program runs,
// and only where the system has a program for it.
#pragma once
#include <condition_variable>
#include <cstdint>
#include <map>
#include <mutex>
#include <string>
#include <thread>

class DeviceNotices {
 public:
  virtual ~DeviceNotices() = default;
  virtual void Schedule(int id, const std::string& message, const std::string& group,
                        std::int64_t millisecondsSinceEpoch) = 0;
  virtual bool Cancel(int id) = 0;
};

class DesktopNotices : public DeviceNotices {
 public:
  using Show = void (*)(const std::string& title, const std::string& message);
  explicit DesktopNotices(Show show = &ShowBySystem) : m_show(show) {}
  ~DesktopNotices() override;
  void Schedule(int id, const std::string& message, const std::string& group,
                std::int64_t millisecondsSinceEpoch) override;
  bool Cancel(int id) override;

 private:
  struct Notice {
    std::string title, message;
    std::int64_t time;
  };
  static void ShowBySystem(const std::string& title, const std::string& message);
  void Wait(std::stop_token stop);

  const Show m_show;
  std::mutex m_mutex;  // guards the list
  std::condition_variable_any m_changed;
  std::map<int, Notice> m_notices;
  std::jthread m_thread;  // from the first notice on
};
