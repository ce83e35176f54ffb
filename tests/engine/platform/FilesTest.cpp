/*
 * Saves, reads and finds files, then compares whole contents, folder listings, futures and log
 * counts with what each case must leave behind. Some cases fork children that save to the same
 * path, because a kill or a second writer can't be imitated within one process. The ftruncate and
 * flock defined here stand in for the system's throughout the program and pass calls on until a
 * global flag makes them fail, so a test that raises a flag has to lower it again before other
 * saves. Queued work is followed through its futures and through FinishSaving.
 */
#include <fcntl.h>
#include <fstream>
#include <future>
#include <gmock/gmock.h>
#include <pwd.h>
#include <signal.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <sys/syscall.h>
#include <sys/wait.h>
#include <unistd.h>

#include "engine/platform/Files.h"
#include "engine/platform/SaveLater.h"
#include "kit/CapturedLog.h"
#include "kit/NoThreads.h"
#include "kit/TempHome.h"

using namespace engine;
namespace fs = std::filesystem;
using testing::ElementsAre;

namespace {

std::vector<std::string> NamesIn(const fs::path& folder) {
  std::vector<std::string> names;
  for (auto& entry : fs::directory_iterator(folder)) names.push_back(entry.path().filename());
  // A directory iterator promises no order, so the names are sorted before anyone compares them.
  std::ranges::sort(names);
  return names;
}

bool g_isTruncationBroken = false;

// One letter throughout, and a length that follows from it: any mixture of two versions gives itself away.
std::string Version(int number) { return std::string(std::size_t(10'000 + number * 100), char('a' + number)); }

}  // namespace

// In the place of the system's own.
extern "C" int ftruncate(int file, off_t size) noexcept {
  // The raw system call is needed here, since calling ftruncate by name would come straight back
  // into this function.
  if (!g_isTruncationBroken) return int(syscall(SYS_ftruncate, file, size));
  errno = EIO;
  return -1;
}

TEST(Files, KillsInTheMiddleOfSavesLeaveTheOldFileOrTheNewOne) {
  TempHome home;
  fs::path path = home.Path() / "save";
  SaveFile(path, Version(0));
  std::minstd_rand draws(1);
  // This counter hides the system's function of the same name, hence the :: before the call
  // further down.
  for (int kill = 0; kill < 1000; ++kill) {
    int started[2];
    ASSERT_EQ(pipe(started), 0);
    pid_t child = fork();
    if (child == 0) {
      // Sends the terminating zero of the empty text as a sign of life; without it the kill could
      // land before the child had reached its first save.
      write(started[1], "", 1);
      // Each child begins with another version, and i % 20 keeps the letters between 'a' and 't'.
      // Nothing but the kill ends this loop.
      for (int i = kill;; ++i) SaveFile(path, Version(i % 20));
    }
    // With the parent's writing end closed, the read below returns 0 instead of blocking if the
    // child dies before it writes.
    close(started[1]);
    char byte;
    ASSERT_EQ(read(started[0], &byte, 1), 1);
    // Waits 0 to 1999 microseconds, so that the kills fall on different moments of a save.
    usleep(draws() % 2000);
    ::kill(child, SIGKILL);
    // Once the child is reaped it can't change the file any more while it is being examined.
    waitpid(child, nullptr, 0);
    close(started[0]);

    std::string found = ReadFile(path).value();
    ASSERT_FALSE(found.empty());
    // The first letter says which version to expect: 'c' gives 2, so the file must be exactly
    // 10,200 times 'c'.
    ASSERT_TRUE(found == Version(found[0] - 'a')) << "after kill " << kill;
  }
  EXPECT_LE(NamesIn(home.Path()).size(), 2u) << "the rest of a broken save must not pile up";
}

TEST(Files, LaterSavesComeInTheirOrder) {
  TempHome home;
  CapturedLog log;
  fs::path path = home.Path() / "save";
  std::shared_future<bool> first;
  for (int i = 0; i < 20; ++i) {
    auto saved = SaveFileLater(path, Version(i));
    if (i == 0) first = saved;
  }
  // The parent folder doesn't exist, so this save must fail through its future, and it accounts
  // for the one log entry expected below.
  auto lost = SaveFileLater(home.Path() / "nowhere" / "save", "text");
  FinishSaving();
  EXPECT_EQ(ReadFile(path), Version(19));
  EXPECT_TRUE(first.get());
  EXPECT_FALSE(lost.get());
  EXPECT_EQ(log.Take().size(), 1u);

  const auto written = fs::last_write_time(path);
  // Saving the text that is already there succeeds but must leave the file's time untouched.
  EXPECT_TRUE(SaveFileLater(path, Version(19)).get());
  EXPECT_EQ(fs::last_write_time(path), written) << "nothing is new";

  fs::remove(path);
  fs::create_symlink(path, path);  // can't be read, like a bad sector
  // Opening a link to itself fails with ELOOP, which is not the same as a missing file; the old
  // text can't be had, and the save must go through all the same.
  EXPECT_TRUE(SaveFileLater(path, "anew").get());
  EXPECT_EQ(ReadFile(path), "anew");
}

TEST(Files, AreSavedWithoutAThreadAndAfterwards) {
  TempHome home;
  CapturedLog log;
  const auto isSaved = [&](int version) {
    // The limit of ten seconds turns a save that nobody carries out into a failed check instead of
    // a test that hangs.
    const auto saved = SaveFileLater(home.Path() / "save", Version(version));
    return saved.wait_for(std::chrono::seconds(10)) == std::future_status::ready && saved.get();
  };
  FinishSaving();
  {
    const NoThreads none;
    // Makes sure that threads really can't be started here; otherwise the saves below would prove
    // nothing.
    ASSERT_THROW(auto thread = std::async(std::launch::async, [] {}), std::system_error);
    for (int version : {1, 2, 3}) EXPECT_TRUE(isSaved(version));
  }
  EXPECT_TRUE(isSaved(4));
  EXPECT_EQ(ReadFile(home.Path() / "save"), Version(4));
}

TEST(Files, ASaveThatIsNotCommittedChangesNothing) {
  TempHome home;
  fs::path path = home.Path() / "save";
  SaveFile(path, "old");
  {
    // The saver goes out of scope without a commit, which must leave neither the new text nor a
    // second file.
    FileSaver saver(path);
    saver.Write("new");
  }
  EXPECT_EQ(ReadFile(path), "old");
  EXPECT_THAT(NamesIn(home.Path()), ElementsAre("save"));
}

TEST(Files, ASaveThatCantBeginKeepsNobodyWaiting) {
  TempHome home;
  fs::path path = home.Path() / "save";
  g_isTruncationBroken = true;
  EXPECT_THROW(SaveFile(path, "text"), FileError);
  g_isTruncationBroken = false;
  const int beside = open((path.string() + ".new").c_str(), O_RDONLY);
  // A lock belongs to the opened file, so a descriptor that the failed save left open would clash
  // with this one even within one process. LOCK_NB then makes flock fail at once rather than wait.
  EXPECT_EQ(flock(beside, LOCK_EX | LOCK_NB), 0) << "the next save would wait for ever";
  close(beside);
  SaveFile(path, "text");
  EXPECT_EQ(ReadFile(path), "text");
}

TEST(Files, WhatIsKeptBesideHoldsUpNoRequest) {
  TempHome home;
  std::vector<int> order;
  auto before = GetLastSave();
  // The sleep gives the second piece of work time to overtake, which would show as 2 before 1.
  auto slow = KeepLater([&] { usleep(20'000), order.push_back(1); });
  auto broken = KeepLater([&] { order.push_back(2), throw FileError("no room"); });
  CapturedLog log;
  EXPECT_EQ(GetLastSave().valid(), before.valid());
  FinishSaving();
  EXPECT_THAT(order, ElementsAre(1, 2));
  EXPECT_TRUE(slow.get());
  EXPECT_FALSE(broken.get());
  EXPECT_EQ(log.Take().size(), 1u);
}

TEST(Files, WhatIsReadBesideWaitsForNoDiskThatWrites) {
  std::promise<void> disk;
  auto kept = KeepLater([&] { disk.get_future().wait(); });
  // The kept work stays blocked until set_value below, so this would hang if reading had to queue
  // behind it.
  EXPECT_TRUE(ReadLater([] {}).get());
  disk.set_value();
  EXPECT_TRUE(kept.get());
}

TEST(Files, WorkThatIsDoneHoldsNothingMore) {
  bool isGone = false;
  // A shared_ptr runs its deleter even for a null pointer. The 20 milliseconds in it make a future
  // that is ready before its work has been let go visible, since isGone would still be false.
  std::shared_ptr<void> held(nullptr, [&](void*) {
    std::this_thread::sleep_for(std::chrono::milliseconds(20));
    isGone = true;
  });
  ReadLater([held = std::move(held)] {}).wait();
  EXPECT_TRUE(isGone) << "or two threads have it";
}

TEST(Files, TwoProgramsThatSaveTheSameFileDoNotMixTheirs) {
  TempHome home;
  fs::path path = home.Path() / "save";
  std::vector<pid_t> children;
  for (int writer = 0; writer < 4; ++writer) {
    children.push_back(fork());
    if (children.back() == 0) {
      for (int i = 0; i < 50; ++i) SaveFile(path, Version(writer));
      // Ends the child on the spot, so that it neither forks writers of its own nor runs the exit
      // handlers it got from its parent.
      _exit(0);
    }
  }
  // Reading goes on while the writers are busy. Finding no file is allowed, as the first save may
  // not be finished yet.
  for (int seen = 0; seen < 200; ++seen)
    if (auto found = ReadFile(path)) ASSERT_TRUE(*found == Version((*found)[0] - 'a'));
  for (pid_t child : children) {
    int status = -1;
    waitpid(child, &status, 0);
    EXPECT_EQ(status, 0);
  }
  EXPECT_THAT(NamesIn(home.Path()), ElementsAre("save"));
}

// A network folder may refuse them. This one takes the system's place in the whole program.
static bool g_refusesLocks = false;
extern "C" int flock(int file, int operation) {
  if (!g_refusesLocks) return int(syscall(SYS_flock, file, operation));
  errno = ENOLCK;
  return -1;
}

TEST(Files, AreSavedWhereLocksAreRefused) {
  TempHome home;
  // Without a lock the save must still go through rather than fail or try for ever.
  g_refusesLocks = true;
  SaveFile(home.Path() / "save", "new");
  g_refusesLocks = false;
  EXPECT_EQ(ReadFile(home.Path() / "save"), "new");
}

TEST(Files, TellAMissingFileFromOneThatCannotBeUsed) {
  TempHome home;
  EXPECT_EQ(ReadFile(home.Path() / "nothing"), std::nullopt);
  // The path is a folder: something is there but can't be read as a file, so this is an error and
  // not an empty answer.
  EXPECT_THROW(ReadFile(home.Path()), FileError);
  EXPECT_THROW(SaveFile(home.Path() / "no folder" / "save", "x"), FileError);
}

TEST(Files, KeepEachFolderApartAndForThisUserAlone) {
  TempHome home;
  std::vector<fs::path> folders;
  for (auto folder : {Folder::Private, Folder::Persistent, Folder::Cache, Folder::Settings}) {
    fs::path path = FolderPath(folder);
    EXPECT_EQ(fs::status(path).permissions(), fs::perms::owner_all);
    folders.push_back(path);
  }
  std::ranges::sort(folders);
  // Equal paths would be neighbours after sorting, so finding no equal pair means that all four
  // differ.
  EXPECT_TRUE(std::ranges::adjacent_find(folders) == folders.end());
}

TEST(Resources, AreFoundByNameWithoutRegardToCaseAndNeverOutsideTheirFolder) {
  TempHome home;
  fs::path assets = home.Path() / "assets";
  fs::create_directories(assets / "Local/Icons");
  fs::create_directories(home.Path() / "elsewhere");
  std::ofstream(assets / "Local/Icons/Coin.png") << "coin";
  std::ofstream(assets / "environment.txt") << "staging";
  std::ofstream(home.Path() / "secret.txt") << "secret";
  std::ofstream(home.Path() / "elsewhere/secret.txt") << "secret";
  // By its name the link lies within the assets, though it leads out of them, so comparing the
  // text of paths is not enough to refuse it.
  fs::create_directory_symlink(home.Path() / "elsewhere", assets / "link");
  SetResourceFolder(assets);

  EXPECT_EQ(ReadResource("local/icons/COIN", {".jpg", ".png"}), "coin");
  EXPECT_EQ(ReadResource("Environment.txt"), "staging");
  EXPECT_THAT(ListResources("local/"), ElementsAre("Local/Icons/Coin.png"));
  // Joining a folder with an absolute path yields the absolute path alone, which would lead out of
  // the assets.
  std::string absolute = home.Path() / "secret.txt";
  for (std::string name : {"../secret.txt", "local/../../secret.txt", "link/secret.txt", absolute.c_str(), "local", "",
                           "local/icons/coin"})
    EXPECT_EQ(ReadResource(name), std::nullopt) << name;
  SetResourceFolder("");
}

TEST(Files, TheUsersFolderIsKnownWithoutHome) {
  const char* set = std::getenv("HOME");
  // Copied because setenv may invalidate the text that getenv pointed to.
  const std::string before = set ? set : "";
  const fs::path listed = getpwuid(getuid())->pw_dir;
  // Only an absolute HOME counts; a relative or empty one gives way to the folder in the user
  // database.
  for (auto& [home, folder] :
       {std::pair<const char*, fs::path>{"/somewhere", "/somewhere"}, {"here", listed}, {"", listed}}) {
    setenv("HOME", home, 1);
    EXPECT_EQ(UserFolder(), folder) << home;
  }
  unsetenv("HOME");
  EXPECT_EQ(UserFolder(), listed);
  if (set) setenv("HOME", before.c_str(), 1);
}
