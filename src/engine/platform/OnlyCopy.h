// Lets one copy of the program at a time use the player's folders, and lets a second one call the first.
//
//   OnlyCopy copy(FolderPath(Folder::Settings) / "running");
//   if (!copy.IsFirst()) return copy.CallFirst() ? 0 : Say("The game runs already");
//
// The system gives the place free when the program ends, however it ends. Where the system keeps no locks, as on some
// network homes, every copy is the first.
#pragma once
#include <filesystem>

namespace engine {

class OnlyCopy {
 public:
  explicit OnlyCopy(const std::filesystem::path& file);
  ~OnlyCopy();
  OnlyCopy(const OnlyCopy&) = delete;
  OnlyCopy& operator=(const OnlyCopy&) = delete;

  bool IsFirst() const { return m_isFirst; }
  // Asks the first copy to come forward; false when it doesn't hear within two seconds. One that was just ending, as
  // after a kill, leaves its place to this one.
  bool CallFirst();
  bool WasCalled();  // for the first copy, on every frame: whether another has called since the last look

 private:
  bool TakePlace();
  int m_file = -1;  // a call is a byte in it, which the first copy takes out
  bool m_isFirst = true;
};

}  // namespace engine
