// While it lives, a file can't be read, though nothing is wrong with it. Who runs the tests may have the right to read
// everything; but nobody gets behind a link that leads to itself.
#pragma once
#include <filesystem>
#include <gtest/gtest.h>

class Unreadable {
 public:
  explicit Unreadable(std::filesystem::path path) : m_path(std::move(path)) {
    std::filesystem::rename(m_path, Away());
    std::filesystem::create_symlink(m_path, m_path);
  }
  ~Unreadable() {
    EXPECT_TRUE(std::filesystem::is_symlink(m_path)) << m_path << " was touched";
    std::filesystem::rename(Away(), m_path);
  }
  Unreadable(const Unreadable&) = delete;
  Unreadable& operator=(const Unreadable&) = delete;

 private:
  std::filesystem::path Away() const { return m_path.string() + ".away"; }
  std::filesystem::path m_path;
};
