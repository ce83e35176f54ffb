#include <gmock/gmock.h>
#include <unistd.h>

#include "app/LocalServices.h"
#include "core/device/CasualEnvironment.h"
#include "engine/platform/Listener.h"
#include "kit/CapturedLog.h"
#include "kit/TempHome.h"

TEST(LocalServices, AreFoundByWhoTriesAgainWhenTheyComeLate) {
  TempHome home;
  CapturedLog log;
  const auto program = home.Path() / "services", hasSpoken = home.Path() / "spoken";
  engine::SaveFile(program, "#!/bin/sh\nsleep 0.2\necho The local services listen on http://127.0.0.1:8998\n: >" +
                                hasSpoken.string() + "\nexec sleep 100\n");
  std::filesystem::permissions(program, std::filesystem::perms::owner_all);
  LocalServices services("http://127.0.0.1:8998/status", program);
  services.Find(1);
  EXPECT_THAT(log.Take(), testing::ElementsAre(testing::HasSubstr("begins offline")));
  EXPECT_THAT(VexoEnvironment::LoadCurrent()->networkStatusURL, testing::StartsWith("http://127.0.0.1:8998/"));
  for (int i = 0; i < 1000 && !std::filesystem::exists(hasSpoken); ++i) usleep(10'000);
  EXPECT_TRUE(std::filesystem::exists(hasSpoken)) << "nobody was left to hear them, and that ended them";
  VexoEnvironment::FindLocalServicesAt("");
  engine::GuardPort(0);
}
