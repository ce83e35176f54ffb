// A loss of power while the services run: the disk has of each file what the system was last told to bring there, and
// the devices know all that was answered.
#include <mutex>
#include <sys/syscall.h>
#include <unistd.h>

#include "engine/platform/Files.h"
#include "kit/GuestCall.h"
#include "kit/TempHome.h"

namespace {

std::mutex g_mutex;
// For each file, the bytes it had when it was last synced. Anything written later would be lost
// with the power.
std::map<std::filesystem::path, std::string> g_disk;

// Finds the file's path from its number, notes its content and then makes the real call. That goes
// by the system call's number, since calling fsync by name would end up here again.
int Keep(int file, long call) {
  const auto path = std::filesystem::read_symlink("/proc/self/fd/" + std::to_string(file));
  // Other things that can be synced, such as a folder, have no bytes to note.
  if (std::filesystem::is_regular_file(path)) {
    std::lock_guard lock(g_mutex);
    g_disk[path] = engine::ReadFile(path).value_or("");
  }
  return int(syscall(call, file));
}

}  // namespace

// In place of the system's own.
extern "C" int fsync(int file) { return Keep(file, SYS_fsync); }
extern "C" int fdatasync(int file) { return Keep(file, SYS_fdatasync); }

TEST(PowerCut, TakesNothingBackThatWasAnswered) {
  const TempHome home;
  // Each round starts its server on what the last one's disk had kept. The first finds no letters,
  // the second one and the third two, all of them read.
  for (const int cut : {1, 2, 3}) {
    const auto folder = home.Path() / std::to_string(cut), next = home.Path() / std::to_string(cut + 1);
    std::filesystem::create_directories(folder), std::filesystem::create_directories(next);
    services::Server server({.database = folder / "services.db"});
    const auto ask = [&](const std::string& path, const std::string& body) {
      services::Call call{"POST", path, "", {}, body, {}};
      for (auto& [name, value] : HeadersOf(server, "ann", path, body)) call.headers[name] = value;
      return server.Carry(call).body;
    };
    const auto letters = [&] { return server.GetDatabase().Run("SELECT id, is_read FROM messages ORDER BY rowid"); };
    ASSERT_EQ(letters().size(), std::size_t(cut - 1));
    for (auto& letter : letters()) EXPECT_EQ(letter.Int(1), 1) << "its gift would be paid again";
    EXPECT_EQ(ask("/messages", R"({"user_ids_to": ["ann"], "ttl": 9, "data": "{}"})"), "{}");
    EXPECT_EQ(ask("/messages/" + letters().back().Text(0) + "/read", ""), "{}");

    // Copied while the server still runs, so nothing it writes on closing can help. The lock is
    // declared after the server and so is let go first; held any longer, a sync at closing would
    // wait for it forever.
    std::lock_guard lock(g_mutex);
    for (auto& [path, bytes] : g_disk)
      if (path.parent_path() == folder) std::ofstream(next / path.filename(), std::ios::binary) << bytes;
  }
}
