// What the program takes of the memory, in MB, by the system's names: VmRSS (all), VmHWM (the most until now), RssFile
// (pages of program files, which the system can take back at any time; software OpenGL has large ones).
#pragma once
#include <fstream>
#include <string>

inline double MemoryOf(const std::string& name) {
  std::ifstream status("/proc/self/status");
  double kilobytes = 0;
  for (std::string word; status >> word;)
    if (word == name + ":") status >> kilobytes;
  return kilobytes * 1024 / 1e6;
}
