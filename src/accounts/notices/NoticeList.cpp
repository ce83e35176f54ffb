/*
 * Writes notices as lines of text, reads them back, and waits to show them when they are due. The
 * waiting loop reads the list afresh on each round, leaves out what it has already shown, and
 * sleeps until the earliest time or a change of the file. What was shown is remembered only while
 * the loop runs.
 */
#include "accounts/notices/NoticeList.h"

#include <algorithm>
#include <charconv>
#include <chrono>
#include <fcntl.h>
#include <fstream>
#include <poll.h>
#include <sstream>
#include <sys/file.h>
#include <sys/inotify.h>
#include <unistd.h>

using std::chrono::milliseconds, std::chrono::system_clock;

namespace {

// One word on one line, whatever is in it.
std::string Encode(const std::string& text) {
  constexpr char kDigits[] = "0123456789ABCDEF";
  // The leading sign gives even an empty text a word, which reading by spaces would otherwise
  // skip. "Hi 5%" becomes "=Hi%205%25", while the bytes of UTF-8 letters pass unchanged.
  std::string word = "=";
  for (const unsigned char c : text) {
    if (c > ' ' && c != '%') {
      word += char(c);
    } else {
      word += {'%', kDigits[c >> 4], kDigits[c & 15]};
    }
  }
  return word;
}

std::string Decode(const std::string& word) {
  std::string text;
  for (std::size_t i = 1; i < word.size(); ++i) {
    int code = 0;
    const char* digits = word.data() + i + 1;
    // Needs two digits after the sign; a broken or cut off code such as "%zz" is copied as it
    // stands.
    if (word[i] == '%' && i + 2 < word.size() && std::from_chars(digits, digits + 2, code, 16).ptr == digits + 2) {
      text += char(code);
      i += 2;
    } else {
      text += word[i];
    }
  }
  return text;
}

std::int64_t Now() { return std::chrono::duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count(); }

}  // namespace

std::string WriteNotices(const NoticeList& notices) {
  std::ostringstream lines;
  for (auto& [id, notice] : notices)
    lines << id << ' ' << notice.time << ' ' << Encode(notice.title) << ' ' << Encode(notice.message) << '\n';
  return lines.str();
}

std::optional<NoticeList> ReadNotices(const std::filesystem::path& file) {
  std::ifstream lines(file);
  // Differs from an empty list: none ends the watching, while an empty list also has the file
  // removed.
  if (!lines) return {};
  NoticeList notices;
  int id;
  Notice notice;
  std::string title, message;
  while (lines >> id >> notice.time >> title >> message) notices[id] = {notice.time, Decode(title), Decode(message)};
  return notices;
}

void ShowWhenDue(const std::filesystem::path& file, const std::function<bool(const Notice&)>& show) {
  // The lock lies on the folder because the file itself gets replaced, and a lock on it would stay
  // with the old one.
  const int folder = open(file.parent_path().c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
  flock(folder, LOCK_EX);
  const int changes = inotify_init1(IN_CLOEXEC | IN_NONBLOCK);
  NoticeList shown;
  bool isHopeless = false;
  while (true) {
    // A new list takes the old one's place, and has to be watched anew.
    inotify_add_watch(changes, file.c_str(), IN_ATTRIB | IN_DELETE_SELF | IN_MOVE_SELF | IN_MODIFY);
    // Read after the watch is set, so a change made in between still wakes the poll below.
    auto notices = ReadNotices(file);
    if (!notices) break;
    std::erase_if(*notices, [&](auto& entry) {
      const auto known = shown.find(entry.first);
      // The same id with a new time or text counts as a new notice.
      return known != shown.end() && known->second == entry.second;
    });
    if (notices->empty() || isHopeless) {
      std::filesystem::remove(file);
      break;
    }
    const auto next = std::ranges::min_element(*notices, {}, [](auto& entry) { return entry.second.time; });
    const std::int64_t left = next->second.time - Now();
    if (left <= 0) {
      // Noted before the list is read again, or the same notice would be due once more.
      shown[next->first] = next->second;
      isHopeless = !show(next->second);
      continue;
    }
    // Also looks again once a minute: the device may have slept, and its clock may have been set.
    pollfd change{changes, POLLIN, 0};
    // With 90,000 ms left it sleeps for at most 60,000, then works out the rest anew.
    poll(&change, 1, int(std::min<std::int64_t>(left, 60'000)));
    char events[4096];
    while (read(changes, events, sizeof events) > 0) continue;
  }
  close(changes);
  close(folder);
}
