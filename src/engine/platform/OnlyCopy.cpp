/*
 * An exclusive lock on one open file decides which copy is first, and the file's size carries the
 * call: a later copy writes a byte, the first cuts the file back to nothing, and the caller
 * watches for that.
 */
#include "engine/platform/OnlyCopy.h"

#include <cerrno>
#include <chrono>
#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <thread>
#include <unistd.h>

namespace engine {

OnlyCopy::OnlyCopy(const std::filesystem::path& file)
    : m_file(open(file.c_str(), O_RDWR | O_CREAT | O_CLOEXEC | O_NOFOLLOW, 0600)) {
  if (m_file >= 0) TakePlace();
}

bool OnlyCopy::TakePlace() {
  int result;
  while ((result = flock(m_file, LOCK_EX | LOCK_NB)) != 0 && errno == EINTR) continue;
  // Only a lock held elsewhere makes this copy a second one.
  m_isFirst = result == 0 || errno != EWOULDBLOCK;
  if (m_isFirst) WasCalled();  // a call that the copy before didn't live to hear
  return m_isFirst;
}

OnlyCopy::~OnlyCopy() {
  if (m_file >= 0) close(m_file);
}

bool OnlyCopy::WasCalled() {
  struct stat facts;
  return m_file >= 0 && fstat(m_file, &facts) == 0 && facts.st_size > 0 && ftruncate(m_file, 0) == 0;
}

bool OnlyCopy::CallFirst() {
  using namespace std::chrono;
  if (m_file < 0 || pwrite(m_file, "!", 1, 0) != 1) return false;
  struct stat facts;
  for (auto end = steady_clock::now() + 2s; steady_clock::now() < end; std::this_thread::sleep_for(20ms)) {
    if (fstat(m_file, &facts) == 0 && facts.st_size == 0) return true;
    // The first copy ended unheard: the answer is false, but IsFirst() is true from here on.
    if (TakePlace()) return false;
  }
  return false;
}

}  // namespace engine
