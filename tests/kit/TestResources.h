// Ships everything that the game ships, and what a test adds or replaces, for as long as it lives.
#pragma once
#include <fstream>
#include <string>

#include "kit/TempHome.h"

class TestResources {
 public:
  explicit TestResources(const TempHome& home, const std::string& start = "") : m_folder(home.Path() / "assets") {
    std::filesystem::create_directories(m_folder);
    for (auto& name : engine::ListResources(start)) {
      std::filesystem::create_directories((m_folder / name).parent_path());
      std::filesystem::create_symlink(*engine::FindResource(name), m_folder / name);
    }
    engine::SetResourceFolder(m_folder);
  }
  ~TestResources() { engine::SetResourceFolder(""); }
  TestResources(const TestResources&) = delete;
  TestResources& operator=(const TestResources&) = delete;

  void Ship(const std::string& name, std::string_view text) {
    std::filesystem::create_directories((m_folder / name).parent_path());
    std::filesystem::remove(m_folder / name);
    std::ofstream(m_folder / name) << text;
    engine::SetResourceFolder(m_folder);  // it remembers what it has seen
  }

 private:
  std::filesystem::path m_folder;
};
