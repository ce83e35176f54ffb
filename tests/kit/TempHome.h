// Gives a test a home of its own: all folders and settings of the game lie in a new folder that goes with this object.
#pragma once
#include <cstdlib>
#include <filesystem>
#include <stdexcept>

#include "engine/platform/Files.h"
#include "engine/platform/SaveLater.h"

class TempHome {
 public:
  static inline std::string kept;  // in place of a new one: the home of a game that goes on in another process
  TempHome() {
    std::string name = (std::filesystem::temp_directory_path() / "lumora-test-XXXXXX").string();
    if (!kept.empty())
      name = kept;
    else if (!mkdtemp(name.data()))
      throw std::runtime_error("can't make a folder for the test");
    m_path = name;
    engine::SetHomeFolder(m_path);
  }
  ~TempHome() {
    engine::FinishSaving();
    engine::SetHomeFolder("");
    if (kept.empty()) std::filesystem::remove_all(m_path);
  }
  TempHome(const TempHome&) = delete;
  TempHome& operator=(const TempHome&) = delete;
  const std::filesystem::path& Path() const { return m_path; }

 private:
  std::filesystem::path m_path;
};
