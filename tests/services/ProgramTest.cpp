// The program as games start it: whose game it is, whoever starts first.
#include <arpa/inet.h>
#include <csignal>
#include <cstdio>
#include <fcntl.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include "engine/platform/Listener.h"
#include "kit/AccountServices.h"
#include "kit/CapturedLog.h"

namespace {

constexpr uid_t kSomebodyElse = 65534;

// A child process and the number that it says first.
class Child {
 public:
  // Forks, runs live in the child with its output going into a pipe, and waits until the child has
  // named its port.
  explicit Child(const std::function<void()>& live) {
    int answer[2];
    // Both ends close when the child starts another program; only the copy made as its standard
    // output stays open.
    EXPECT_EQ(pipe2(answer, O_CLOEXEC), 0);
    m_process = fork();
    if (m_process == 0) {
      // Asks the kernel to end the child if its parent dies first. The request holds through
      // execl.
      prctl(PR_SET_PDEATHSIG, SIGKILL);
      dup2(answer[1], STDOUT_FILENO);
      live();
      // Reached only if live gave up. It leaves without running the exit handlers copied from the
      // parent.
      _exit(1);
    }
    // With this end left open, the read below would never see the end of a child that died without
    // a word.
    close(answer[1]);
    std::FILE* words = fdopen(answer[0], "r");
    EXPECT_EQ(std::fscanf(words, "%*[^:]:%*[^:]:%d", &port), 1);
    std::fclose(words);
  }
  ~Child() { End(SIGTERM); }
  int End(int signal) {  // 0: by itself
    int status = 0;
    // After a first End the process is 0, so the destructor does nothing more. A failed fork
    // leaves -1, and kill would take that for every process it may reach.
    if (m_process <= 0) return status;
    // Signal 0 does nothing to the child, so waitpid then waits until it ends by itself.
    kill(m_process, signal);
    waitpid(std::exchange(m_process, 0), &status, 0);
    return status;
  }
  int port = 0;

 private:
  pid_t m_process;
};

class ProgramTest : public testing::Test {
 protected:
  // A game that runs in one of the homes.
  std::unique_ptr<Child> Start(const std::string& home) {
    return std::make_unique<Child>([&] {
      const auto program = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "../src/lumora_services";
      setenv("LUMORA_HOME", (m_home.Path() / home).c_str(), 1);
      execl(program.c_str(), program.c_str(), std::to_string(m_port).c_str(), nullptr);
    });
  }
  // Who plays in that home.
  std::string LogIn(const std::string& home, int port) {
    // The test itself takes on that game's home, as the login is kept there. It waits until the
    // port's listener counts as its own, and saving is finished before another home is set.
    engine::SetHomeFolder(m_home.Path() / home);
    while (!engine::IsOwnListener(port)) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    AccountDevice device("http://127.0.0.1:" + std::to_string(port));
    EXPECT_EQ(device.Login(), VexoAuth::Authenticated);
    engine::FinishSaving();
    return device.login.GetUserID();
  }

  TempHome m_home;
  CapturedLog m_log;
  int m_port = services::Server().Port();  // was free a moment ago
};

}  // namespace

TEST_F(ProgramTest, EverybodyFindsHisGameWhoeverStartsFirst) {
  std::string ann, bob;
  {
    auto anns = Start("ann");
    EXPECT_EQ(anns->port, m_port);
    ann = LogIn("ann", anns->port);
    auto bobs = Start("bob");
    EXPECT_EQ(bobs->port, anns->port) << "a new home joins who is there";
    bob = LogIn("bob", bobs->port);
    EXPECT_NE(ann, bob);
  }
  // After a polite end and after a kill, alone or together and in either order, each home must get
  // back the player it had at first.
  for (int end : {SIGTERM, SIGKILL}) {
    for (const std::vector<std::string>& homes :
         std::vector<std::vector<std::string>>{{"bob"}, {"ann"}, {"bob", "ann"}, {"ann", "bob"}}) {
      std::vector<std::unique_ptr<Child>> games;
      for (auto& home : homes) games.push_back(Start(home));
      const int port = games[0]->port;
      for (auto& game : games) EXPECT_EQ(game->port, port);
      for (auto& home : homes) EXPECT_EQ(LogIn(home, port), home == "ann" ? ann : bob);
      // The first game may be the one whose program serves both. The other must still reach its
      // player at the same port.
      games[0]->End(end);
      if (homes.size() > 1) EXPECT_EQ(LogIn(homes[1], port), homes[1] == "ann" ? ann : bob) << "the other one plays on";
    }
  }
}

TEST_F(ProgramTest, WhoseFileTakesLongToOpenIsFoundAtAnyPort) {
  // Takes the usual port, so Ann's program has to go elsewhere.
  const services::Server other({.port = m_port});
  const auto folder = m_home.Path() / "ann/services";
  std::filesystem::create_directories(folder);
  auto file = std::make_unique<engine::Database>(folder / "services.db");
  // In this mode an exclusive transaction keeps readers out as well; with a write-ahead log they
  // could still get in.
  file->Run("PRAGMA journal_mode = DELETE");
  file->Run("BEGIN EXCLUSIVE");
  // Returns only when a port was named, so the program must do that while its file is still
  // locked.
  const auto anns = Start("ann");
  EXPECT_NE(anns->port, m_port);
  // Closing the file gives up the lock, and the login can then be answered.
  file.reset();
  EXPECT_NE(LogIn("ann", anns->port), "");
}

TEST_F(ProgramTest, AnotherUsersListenerGetsNoLogin) {
  if (geteuid() != 0) GTEST_SKIP() << "only root can be two users";
  // Listens at the port under another user and announces itself just as the services do. It ends
  // with 1 if it hears a single byte and with 0 if the caller hangs up without one.
  Child stranger([&] {
    if (setuid(kSomebodyElse) != 0) return;
    const int listener = socket(AF_INET, SOCK_STREAM, 0);
    const sockaddr_in place{.sin_family = AF_INET,
                            .sin_port = htons(std::uint16_t(m_port)),
                            .sin_addr = {htonl(INADDR_LOOPBACK)},
                            .sin_zero = {}};
    if (bind(listener, reinterpret_cast<const sockaddr*>(&place), sizeof place) != 0 || listen(listener, 9) != 0)
      return;
    std::printf("http://127.0.0.1:%d\n", m_port);
    // Output into a pipe is buffered, and _exit wouldn't write it out; the parent would wait for
    // the port in vain.
    std::fflush(stdout);
    char heard = 0;
    const int caller = accept(listener, nullptr, nullptr);
    _exit(read(caller, &heard, 1) == 1);
  });
  const auto own = Start("ann");
  EXPECT_NE(own->port, m_port);
  EXPECT_NE(LogIn("ann", own->port), "");

  engine::GuardPort(m_port);  // as if the own services had just ended there
  engine::WebFetch fetch({.url = "http://127.0.0.1:" + std::to_string(m_port), .body = "a login"});
  while (!fetch.IsDone()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
  engine::GuardPort(0);
  // The message has to begin with these words: position 0, not merely somewhere.
  EXPECT_EQ(fetch.Error().value_or("").find("At port"), 0u) << fetch.Error().value_or("none");
  EXPECT_EQ(stranger.End(0), 0) << "he heard something";
}
