// While it lives, nothing more can be written to any file of this process.
#pragma once
#include <csignal>
#include <sys/resource.h>

class FullDisk {
 public:
  FullDisk() {
    signal(SIGXFSZ, SIG_IGN);  // a write fails then, and doesn't end the process
    getrlimit(RLIMIT_FSIZE, &m_before);
    const rlimit full{.rlim_cur = 0, .rlim_max = m_before.rlim_max};
    setrlimit(RLIMIT_FSIZE, &full);
  }
  ~FullDisk() { setrlimit(RLIMIT_FSIZE, &m_before); }
  FullDisk(const FullDisk&) = delete;
  FullDisk& operator=(const FullDisk&) = delete;

 private:
  rlimit m_before;
};
