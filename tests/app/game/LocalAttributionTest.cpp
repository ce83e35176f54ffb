/*
 * Checks that an invitation reaches the attribution listener as its click label, that the first
 * one is kept over later starts, and that somebody who has played before gets none.
 */
#include "analytics/attribution/AttributionSdk.h"
#include "app/game/LocalAttribution.h"
#include "engine/platform/Settings.h"
#include "kit/CapturedLog.h"
#include "kit/TestGame.h"

static std::string Start(const std::string& invitedBy) {
  std::string label;
  UseLocalAttribution("", invitedBy);
  AttributionSdk::Get().start({.onAttributionChanged = [&](auto& news) { label = *news.Find("clickLabel"); }});
  // Each call plays a fresh start, and the listener must not outlive the local label it writes to.
  AttributionSdk::Get() = {};
  return label;
}

TEST(LocalAttribution, TakesAnInvitationAtTheFirstStart) {
  CapturedLog log;
  TestGame game;
  EXPECT_EQ(Start("amara"), "amara");
  engine::SaveFile(game->GetMarnCredentialPath(), "a player");
  EXPECT_EQ(Start(""), "amara") << "the first start may have ended before anybody listened";
  EXPECT_EQ(Start("ben"), "amara");
  // The kept invitation goes with the settings, but the credential file stays and marks an earlier
  // player.
  engine::DeviceSettings().DeleteAll();
  EXPECT_EQ(Start("ben"), "") << "he played before he was invited";
}
