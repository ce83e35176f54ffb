/*
 * Checks that logging out returns while saving is held up, and that a new instance sees the logout
 * even so.
 */
#include <gtest/gtest.h>

#include "accounts/social/LocalSocialNetwork.h"
#include "engine/platform/Crypto.h"
#include "engine/platform/Files.h"
#include "engine/platform/SaveLater.h"
#include "kit/TempHome.h"

TEST(LocalSocialNetwork, LeavesWithoutWaitingForTheDiskAndStaysAway) {
  TempHome home;
  const auto session = engine::FolderPath(engine::Folder::Persistent) / "session";
  engine::SaveFile(session, engine::Seal(R"({"token": "t", "user": "7"})"));
  LocalSocialNetwork network("", session);
  ASSERT_TRUE(network.IsLoggedIn());

  std::promise<void> disk;
  // This job blocks the queue for saving until the promise is kept, about 20 ms after the logout.
  engine::KeepLater([&] { disk.get_future().wait(); });
  network.LogOut();
  const auto later = std::async([&] { usleep(20'000), disk.set_value(); });
  EXPECT_FALSE(LocalSocialNetwork("", session).IsLoggedIn());
}
