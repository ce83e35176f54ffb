/*
 * Puts Settings and the Database beneath it through kills, a full disk, damaged files and failing
 * transactions, and checks what can still be read afterwards. Most cases open the same file again,
 * so that the answer comes from the disk and not from memory. The pread64 defined here replaces
 * the system's in the whole program and can make a single read fail; its counter must be back at
 * -1 before other tests read.
 */
#include <gmock/gmock.h>
#include <signal.h>
#include <sys/syscall.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

#include "engine/platform/Files.h"
#include "engine/platform/Settings.h"
#include "kit/CapturedLog.h"
#include "kit/FullDisk.h"
#include "kit/TempHome.h"

using namespace engine;
using testing::ElementsAre;
using testing::StartsWith;

TEST(Settings, AnswerWhatWasSetAndTheFallbackForAllElse) {
  TempHome home;
  auto& settings = DeviceSettings();
  settings.SetInt("graceful_quit", 1);
  settings.SetText("last_sceneview", "Lobby");
  settings.SetText("sale'); DROP TABLE settings; --/../x_seen", "yes");  // keys hold whatever records are called
  settings.SetInt("graceful_quit", 0);

  EXPECT_EQ(settings.GetInt("graceful_quit", 7), 0);
  EXPECT_TRUE(settings.Has("graceful_quit"));
  EXPECT_EQ(settings.GetText("last_sceneview"), "Lobby");
  EXPECT_EQ(settings.GetText("sale'); DROP TABLE settings; --/../x_seen"), "yes");
  // An entry of the other kind counts as absent: text asked for as a number gives the fallback,
  // and so does a number asked for as text.
  EXPECT_EQ(settings.GetInt("last_sceneview", 7), 7);
  EXPECT_EQ(settings.GetText("graceful_quit", "none"), "none");
  EXPECT_FALSE(settings.Has("nothing"));
  EXPECT_EQ(settings.GetText("nothing", "none"), "none");

  settings.DeleteAll();
  EXPECT_FALSE(settings.Has("last_sceneview"));
}

TEST(Settings, SurviveTheProgramThatWroteThem) {
  TempHome home;
  pid_t child = fork();
  if (child == 0) {
    DeviceSettings().SetText("last_sceneview", "Game");
    // SIGKILL runs no destructors and flushes nothing, so the value must have left the process by
    // the time SetText returns.
    raise(SIGKILL);
  }
  waitpid(child, nullptr, 0);
  EXPECT_EQ(DeviceSettings().GetText("last_sceneview"), "Game");
}

TEST(Settings, AreAllThereOnAFullDisk) {
  TempHome home;
  const auto file = home.Path() / "settings.db";
  // This temporary is gone at the end of the line, so "fr" is stored before the disk fills up.
  Settings(file).SetText("language", "fr");
  CapturedLog log;
  {
    FullDisk full;
    Settings settings(file);
    EXPECT_EQ(settings.GetText("language"), "fr");
    settings.SetText("language", "de");
    EXPECT_EQ(settings.GetText("language"), "de") << "for this run";
  }
  EXPECT_THAT(log.Take(), ElementsAre(StartsWith("error: can't open the settings")));
  // "de" lived only in the object above; the file was never changed.
  EXPECT_EQ(Settings(file).GetText("language"), "fr");
}

TEST(Settings, GoOnInTheFileOfANewerVersion) {
  TempHome home;
  DeviceSettings().SetInt("key", 5);
  // With a column more than the program knows, a statement that relies on the number of columns
  // would fail.
  Database(FolderPath(Folder::Settings) / "settings.db").Run("ALTER TABLE settings ADD COLUMN changed_at");
  DeviceSettings().SetInt("key", 6);
  EXPECT_EQ(DeviceSettings().GetInt("key"), 6);
}

TEST(Settings, BeginAnewBesideADamagedFile) {
  TempHome home;
  auto path = FolderPath(Folder::Settings) / "settings.db";
  std::string rubbish(5000, 'x');
  SaveFile(path, rubbish);
  CapturedLog log;
  DeviceSettings().SetInt("key", 5);

  EXPECT_EQ(DeviceSettings().GetInt("key"), 5);
  // The unreadable file is kept whole under another name, so nothing is lost by beginning anew.
  EXPECT_EQ(ReadFile(path.string() + ".damaged"), rubbish);
  EXPECT_THAT(log.Take(), ElementsAre(StartsWith("warning: ")));
}

TEST(Database, BeginsAnewWhereAPageIsDamaged) {
  TempHome home;
  auto path = home.Path() / "coins.db";
  {
    Database database(path);
    database.Run("CREATE TABLE coins (player TEXT PRIMARY KEY, amount INT)");
    database.Run("INSERT INTO coins VALUES ('a', 5)");
  }
  EXPECT_EQ(Database::OpenOrReplace(path).Run("SELECT * FROM coins").size(), 1u);
  std::string bytes = *ReadFile(path);
  // With pages of 4096 bytes this spoils the second one and leaves the first, with its header and
  // table list, intact, so the damage shows only when the contents are examined. The replacement
  // changes bytes itself, which is why it can be compared with the .damaged file below.
  SaveFile(path, bytes.replace(4096, 4096, 4096, 'x'));
  CapturedLog log;
  EXPECT_TRUE(Database::OpenOrReplace(path).Run("SELECT * FROM sqlite_master").empty());
  EXPECT_EQ(ReadFile(path.string() + ".damaged"), bytes);
  EXPECT_THAT(log.Take(), ElementsAre(StartsWith("warning: ")));
}

// In the place of the system's own.
static int g_readsUntilFault = -1;
extern "C" ssize_t pread64(int file, void* bytes, std::size_t size, off64_t at) {
  // Below zero all reads pass. From 2, two reads pass while the counter falls to 0; the third
  // fails and leaves -1, so there is exactly one fault and later reads work again.
  if (g_readsUntilFault < 0 || g_readsUntilFault-- > 0) return syscall(SYS_pread64, file, bytes, size, at);
  errno = EIO;
  return -1;
}

TEST(Database, StaysWhenOnePageCantBeReadOnce) {
  TempHome home;
  const auto path = home.Path() / "some.db";
  // The word has 200,000 characters and fills about 49 pages of 4096 bytes, so there are enough
  // reads for the fault to hit at different places.
  Database(path).Run("CREATE TABLE words AS SELECT hex(randomblob(100000)) AS word");
  int kept = 0;
  for (int reads = 0; reads < 20; ++reads) {
    g_readsUntilFault = reads;
    try {
      kept += Database::OpenOrReplace(path).Run("SELECT * FROM words").size() == 1;
    } catch (const DatabaseError& error) {
      // A failed read may end in an error, but it must not pass for damage, or a good file would
      // be put aside.
      EXPECT_FALSE(error.isDamaged) << error.what();
    }
  }
  g_readsUntilFault = -1;
  EXPECT_GT(kept, 10);
  EXPECT_FALSE(std::filesystem::exists(path.string() + ".damaged"));
}

TEST(Database, KeepsNothingOfATransactionThatFails) {
  Database database(":memory:");
  database.Run("CREATE TABLE coins (player TEXT PRIMARY KEY, amount INT NOT NULL)");
  database.Run("INSERT INTO coins VALUES ('a', 5), ('b', 0)");
  EXPECT_THROW(database.Transact([&] {
    database.Run("UPDATE coins SET amount = 0 WHERE player = 'a'");
    // The null breaks NOT NULL after the first update has already set a's amount to 0; finding 5
    // again shows that both were undone.
    database.Run("UPDATE coins SET amount = ? WHERE player = 'b'", {nullptr});
  }),
               DatabaseError);
  EXPECT_EQ(database.Run("SELECT amount FROM coins WHERE player = ?", {"a"}).at(0).Int(0), 5);
}

TEST(Database, KeepsATransactionWhosePartFails) {
  Database database(":memory:");
  database.Run("CREATE TABLE coins (amount INT NOT NULL)");
  const auto count = [&] { return database.Run("SELECT * FROM coins").size(); };
  const auto add = [&](bool fails) {
    database.Transact([&] {
      database.Run("INSERT INTO coins VALUES (1)");
      if (fails) throw std::runtime_error("trouble");
    });
  };
  // Declared outside the transaction because a jthread joins when it is destroyed: within it, the
  // join would wait for a thread that itself waits for the transaction to end.
  std::jthread other;
  database.Transact([&] {
    add(false);
    // Only the inner part that throws is undone, so three calls of add leave 1 + 0 + 1 = 2 rows.
    EXPECT_THROW(add(true), std::runtime_error);
    add(false);
    other = std::jthread([&] { EXPECT_EQ(count(), 2u) << "it has to wait"; });
  });
  EXPECT_EQ(count(), 2u);
  EXPECT_THROW(database.Transact([&] {
    // This part finishes, yet its row goes too when the outer transaction fails, and the count
    // stays 2.
    add(false);
    throw std::runtime_error("trouble");
  }),
               std::runtime_error);
  EXPECT_EQ(count(), 2u);
}
