/*
 * Runs LocalServices against a shell script in a temporary home and follows the child through the
 * files it makes there. A test writes its script, hands the path to LocalServices and waits in
 * HasMade for a file that the script makes once it has come far enough. This covers an address
 * announced late, a child that ignores TERM and a child that ends at once.
 */
#include <gmock/gmock.h>
#include <unistd.h>

#include "app/LocalServices.h"
#include "core/device/CasualEnvironment.h"
#include "engine/platform/Listener.h"
#include "kit/CapturedLog.h"
#include "kit/TempHome.h"

namespace {

// Its services are a script, so that they do what real ones seldom do.
class LocalServicesChildTest : public testing::Test {
 protected:
  std::filesystem::path Write(const std::string& script) {
    const auto program = m_home.Path() / "services";
    // The script first changes into the home, so a bare name such as "spoken" lands where HasMade
    // looks.
    engine::SaveFile(program, "#!/bin/sh\ncd " + m_home.Path().string() + "\n" + script);
    std::filesystem::permissions(program, std::filesystem::perms::owner_all);
    return program;
  }
  bool HasMade(const char* file) {
    // Looks up to 1000 times, 10 ms apart, so a missing file costs about ten seconds and a present
    // one nothing.
    for (int i = 0; i < 1000 && !std::filesystem::exists(m_home.Path() / file); ++i) usleep(10'000);
    return std::filesystem::exists(m_home.Path() / file);
  }
  TempHome m_home;
};

}  // namespace

TEST_F(LocalServicesChildTest, AreFoundByWhoTriesAgainWhenTheyComeLate) {
  CapturedLog log;
  LocalServices services("http://127.0.0.1:8998/status",
                         Write("sleep 0.2\necho The local services listen on http://127.0.0.1:8998\n"
                               ": >spoken\nexec sleep 100\n"));
  // The script keeps silent for 0.2 seconds, so this search ends without an address.
  services.Find(1);
  EXPECT_THAT(log.Take(), testing::ElementsAre(testing::HasSubstr("begins offline")));
  EXPECT_THAT(VexoEnvironment::LoadCurrent()->networkStatusURL, testing::StartsWith("http://127.0.0.1:8998/"));
  EXPECT_TRUE(HasMade("spoken")) << "nobody was left to hear them, and that ended them";
  VexoEnvironment::FindLocalServicesAt("");
  engine::GuardPort(0);
}

TEST_F(LocalServicesChildTest, KeepNoGameFromItsEnd) {
  // An ignored signal stays ignored across exec, so the sleep is as deaf to TERM as the shell was.
  // The file is made after the trap, so the services are destroyed only when the child is surely
  // deaf.
  LocalServices services("http://127.0.0.1:8998/status", Write("trap '' TERM\n: >deaf\nexec sleep 100\n"));
  EXPECT_TRUE(HasMade("deaf"));
}

TEST_F(LocalServicesChildTest, AreStartedAgainWhenTheyEnd) {
  LocalServices services("http://127.0.0.1:8998/status",
                         Write("[ -e first ] && : >second && exec sleep 100\n: >first\nexit 1\n"),
                         std::chrono::milliseconds(1));
  EXPECT_TRUE(HasMade("second"));
}
