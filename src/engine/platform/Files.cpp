/*
 * Finds the program's folders, and reads and replaces files as a whole. A save writes to a locked
 * file beside the target, flushes it and renames it over the target, so that a reader meets the
 * old content or the new, but no half-written one. A FileSaver that ends without a commit removes
 * its file and leaves the target as it was. Failures are thrown as FileError with the system's
 * reason.
 */
#include "engine/platform/Files.h"

#include <cerrno>
#include <cstdlib>
#include <cstring>
#include <fcntl.h>
#include <pwd.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include "engine/base/Log.h"

namespace engine {
namespace fs = std::filesystem;

namespace {

fs::path g_home;

fs::path FromEnvironment(const char* name) {
  const char* value = std::getenv(name);
  return value ? value : "";
}

// The system's rule: an absolute path in the variable, else the usual folder below the user's home.
fs::path SystemFolder(const char* variable, const char* usual) {
  fs::path folder = FromEnvironment(variable);
  return (folder.is_absolute() ? folder : UserFolder() / usual) / "lumora";
}

fs::path Place(Folder folder) {
  // A folder set by SetHomeFolder() comes before LUMORA_HOME, and both before the system's
  // folders.
  fs::path home = g_home.empty() ? FromEnvironment("LUMORA_HOME") : g_home;
  switch (folder) {
    case Folder::Private:
      return (home.empty() ? SystemFolder("XDG_DATA_HOME", ".local/share") : home) / "files";
    case Folder::Persistent:
      return (home.empty() ? SystemFolder("XDG_DATA_HOME", ".local/share") : home) / "data";
    case Folder::Cache:
      return home.empty() ? SystemFolder("XDG_CACHE_HOME", ".cache") : home / "cache";
    case Folder::Settings:
      return home.empty() ? SystemFolder("XDG_CONFIG_HOME", ".config") : home / "settings";
  }
  throw std::logic_error("there is no such folder");
}

[[noreturn]] void Fail(std::string_view what, const fs::path& path) {
  // Reads errno, so a caller must not let another system call change it first.
  throw FileError(fmt::format("can't {} {}: {}", what, path.string(), std::strerror(errno)));
}

}  // namespace

void FlushFile(const fs::path& path) {
  // Opening for reading is enough for fsync() and works for folders too.
  int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
  if (file < 0) return;
  fsync(file);
  close(file);
}

fs::path UserFolder() {
  if (fs::path home = FromEnvironment("HOME"); home.is_absolute()) return home;
  const passwd* user = getpwuid(getuid());
  if (user && fs::path(user->pw_dir).is_absolute()) return user->pw_dir;
  throw FileError("this user has no home folder, and LUMORA_HOME names no other");
}

fs::path FolderPath(Folder folder) {
  fs::path path = Place(folder);
  std::error_code error;
  // A folder that already exists keeps its rights; only a newly made one is given to its owner
  // alone.
  if (fs::is_directory(path, error)) return path;
  fs::create_directories(path, error);
  if (error) throw FileError(fmt::format("can't make the folder {}: {}", path.string(), error.message()));
  fs::permissions(path, fs::perms::owner_all);
  return path;
}

void SetHomeFolder(const fs::path& home) { g_home = home; }

std::optional<std::string> ReadFile(const fs::path& path) {
  int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
  if (file < 0) {
    // Only a missing file gives none. Other failures throw, so that callers such as the key search
    // can tell missing from unreadable.
    if (errno == ENOENT || errno == ENOTDIR) return {};
    Fail("read", path);
  }
  std::string bytes;
  struct stat facts;
  // One byte more than the size leaves room for the read that finds the end: a file of 100 bytes
  // gets 101, and the second read returns 0 without growing the buffer. Files that report no size,
  // as in /proc, start with 4096.
  bytes.resize(fstat(file, &facts) == 0 && facts.st_size > 0 ? std::size_t(facts.st_size) + 1 : 4096);
  std::size_t size = 0;
  ssize_t got;
  while ((got = read(file, bytes.data() + size, bytes.size() - size)) != 0) {
    if (got < 0 && errno == EINTR) continue;
    if (got < 0) {
      int reason = errno;
      close(file);
      errno = reason;
      Fail("read", path);
    }
    size += std::size_t(got);
    // The buffer must never be full at the next read, since asking for 0 bytes returns 0 and would
    // look like the end.
    if (size == bytes.size()) bytes.resize(size * 2);
  }
  close(file);
  bytes.resize(size);
  return bytes;
}

void SaveFile(const fs::path& path, std::string_view bytes) {
  FileSaver saver(path);
  saver.Write(bytes);
  saver.Commit();
}

// Whether another program has put its file under the name, or taken ours away.
static bool IsReplaced(int file, const fs::path& path) {
  struct stat mine, there;
  // A name that is gone counts as replaced, and the constructor then tries again.
  if (stat(path.c_str(), &there) != 0) return errno == ENOENT;
  return fstat(file, &mine) == 0 && mine.st_ino != there.st_ino;
}

FileSaver::FileSaver(fs::path path) : m_path(std::move(path)), m_beside(m_path.string() + ".new") {
  // Two programs may save the same file at once. The lock makes the second wait; by then the first has renamed the file
  // that the second holds, so it starts again with a new one. Some network folders know no locks and do without.
  while (true) {
    // O_TRUNC is left out on purpose: another program may still be writing this file under its
    // lock. It is emptied only once the lock is ours. O_NOFOLLOW refuses a symbolic link under
    // this name.
    m_file = open(m_beside.c_str(), O_WRONLY | O_CREAT | O_CLOEXEC | O_NOFOLLOW, 0600);
    if (m_file < 0) Fail("write", m_beside);
    while (flock(m_file, LOCK_EX) != 0 && errno == EINTR) {
    }
    if (!IsReplaced(m_file, m_beside)) break;
    close(m_file);
  }
  if (ftruncate(m_file, 0) == 0) return;
  // The destructor doesn't run when a constructor throws, so the file is closed here, and errno is
  // kept for Fail().
  const int reason = errno;
  close(m_file);  // and with it the lock, for which the next one waits
  errno = reason;
  Fail("empty", m_beside);
}

FileSaver::~FileSaver() {
  if (m_file < 0) return;
  // Removed while the lock is still held. After closing, the name could already belong to the next
  // one, whose file would be lost.
  unlink(m_beside.c_str());
  close(m_file);
}

void FileSaver::Write(std::string_view bytes) {
  while (!bytes.empty()) {
    ssize_t written = write(m_file, bytes.data(), bytes.size());
    if (written < 0 && errno == EINTR) continue;
    if (written < 0) Fail("write", m_beside);
    // The system may take fewer bytes than offered; the rest goes into the next round.
    bytes.remove_prefix(std::size_t(written));
  }
}

void FileSaver::Commit() {
  // The content must be on the disk before the rename, or a power cut could leave the name on an
  // incomplete file.
  if (fsync(m_file) != 0) Fail("flush", m_beside);
  CommitUnflushed();
  FlushFile(m_path.has_parent_path() ? m_path.parent_path() : ".");  // the rename, too
}

void FileSaver::CommitUnflushed() {
  // Renamed before the lock is let go, so that a waiting program sees the change. If it fails,
  // m_file stays open and the destructor cleans up.
  if (rename(m_beside.c_str(), m_path.c_str()) != 0) Fail("replace", m_path);
  close(m_file);
  m_file = -1;
}

void SetFileAside(const fs::path& path, std::string_view reason) {
  fs::path aside = path.string() + ".damaged";
  std::error_code error;
  // An earlier file of that name is replaced, so only the latest damaged one is kept.
  fs::rename(path, aside, error);
  if (error) return LogError("{} is damaged ({}) and can't be set aside: {}", path.string(), reason, error.message());
  LogWarning("{} is damaged ({}) and was set aside as {}", path.string(), reason, aside.string());
}

}  // namespace engine
