#include "accounts/notices/DeviceNotices.h"

#include <cstdlib>
#include <fcntl.h>
#include <sys/wait.h>
#include <unistd.h>

#include "engine/base/Log.h"
#include "engine/platform/Files.h"

// Empty where nothing can be saved.
static std::filesystem::path GetListPath() {
  std::filesystem::path file;
  engine::Guard("notices", [&] { file = engine::FolderPath(engine::Folder::Persistent) / "notices"; });
  return file;
}

DesktopNotices::DesktopNotices(Start start) : m_start(start), m_file(GetListPath()) { Save(); }

void DesktopNotices::Schedule(int id, const std::string& message, const std::string& group, std::int64_t time) {
  const bool isWatched = IsWatched();
  m_notices[id] = {time, group, message};
  Save();
  if (!isWatched) m_start(m_file);
}

bool DesktopNotices::Cancel(int id) {
  if (!IsWatched() || !m_notices.erase(id)) return false;
  Save();
  return true;
}

// After the last notice the program takes the file away.
bool DesktopNotices::IsWatched() {
  if (std::filesystem::exists(m_file)) return true;
  m_notices.clear();
  return false;
}

void DesktopNotices::Save() {
  engine::Guard("notices", [this] {
    if (m_notices.empty()) return void(std::filesystem::remove(m_file));
    engine::FileSaver saver(m_file);
    saver.Write(WriteNotices(m_notices));
    saver.CommitUnflushed();
  });
}

// A grandchild, so that nobody has to wait for its end. It keeps nothing of the game's open.
void DesktopNotices::StartProgram(const std::filesystem::path& list) {
  const auto isSet = [](const char* name) { return std::getenv(name) && *std::getenv(name); };
  if (!isSet("DISPLAY") && !isSet("WAYLAND_DISPLAY")) return;  // there is nobody to tell
  const std::string program = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "lumora_notices";
  const pid_t child = fork();
  if (child == 0) {
    if (setsid() < 0 || fork() != 0) _exit(0);
    const int nothing = open("/dev/null", O_RDWR);
    for (const int stream : {STDIN_FILENO, STDOUT_FILENO, STDERR_FILENO}) dup2(nothing, stream);
    close_range(STDERR_FILENO + 1, ~0u, 0);
    execl(program.c_str(), program.c_str(), list.c_str(), nullptr);
    _exit(1);
  }
  if (child > 0) waitpid(child, nullptr, 0);
}
