/*
 * Checks when the game asks the player to sign in to the game services, and what
 * GooglePlayFileController remembers of it between starts. Start plays one start of the game: it
 * reads the file and then tries the automatic login against FakeGames, which counts the questions
 * and answers at once.
 */
#include <gtest/gtest.h>

#include "accounts/login/GoogleGameServices.h"
#include "accounts/login/GooglePlayFileController.h"
#include "core/VexoFile.h"
#include "core/device/VexoSettings.h"
#include "kit/CapturedLog.h"
#include "kit/TempHome.h"

namespace {

// The members are static because each Start makes a new FakeGames, and the count has to run on
// across them. The fixture resets them for each test.
struct FakeGames : GamesService {
  void Authenticate(std::function<void(bool)> done) override {
    ++asked;
    done(accepts);
  }
  static inline int asked;
  static inline bool accepts;
};

struct GoogleGameServicesTest : testing::Test {
  GoogleGameServicesTest() { FakeGames::asked = FakeGames::accepts = 0; }
  // What a start of the game asks for.
  void Start() {
    file.Initialize();
    GoogleGameServices(file, std::make_unique<FakeGames>()).DoAutoLoginToGoogleGameServices();
  }
  TempHome home;
  CapturedLog log;
  int now = 1000;
  GooglePlayFileController file{[this] { return now; }};
};

}  // namespace

TEST_F(GoogleGameServicesTest, TriesOnceAndThenOnlyForPlayersWhoWereSignedIn) {
  Start();
  Start();
  EXPECT_EQ(FakeGames::asked, 1);
  EXPECT_TRUE(file.HasSeenAutoLogin());
  EXPECT_FALSE(file.IsLoggedIn());

  FakeGames::accepts = true;
  GoogleGameServices games(file, std::make_unique<FakeGames>());
  // The first press signs in and the second finds that done, which makes two questions with the
  // one from the first Start.
  for (int press = 0; press < 2; ++press) games.InitializeGoogleGameServices({});
  EXPECT_EQ(FakeGames::asked, 2) << "signed in once is enough for a run";
  Start();
  EXPECT_EQ(FakeGames::asked, 3);
  games.LogOutOfGoogleGameServices();
  Start();
  EXPECT_EQ(FakeGames::asked, 3);
}

TEST_F(GoogleGameServicesTest, HasNoneInTheOtherStore) {
  VexoSettings::Instance().buildPlatformAmazon = true;
  bool success = false;
  GoogleGameServices(file, std::make_unique<FakeGames>()).InitializeGoogleGameServices([&](bool told) {
    success = told;
  });
  // The settings are shared by the whole process, so the flag is put back before the checks.
  VexoSettings::Instance().buildPlatformAmazon = false;
  EXPECT_TRUE(success);
  EXPECT_EQ(FakeGames::asked, 0);
}

TEST_F(GoogleGameServicesTest, RemembersTheAnswersToTheAgePrompt) {
  file.Initialize();
  engine::FinishSaving();
  EXPECT_TRUE(VexoFile::Exists(GooglePlayFileController::FilePath()));
  for (int answer = 0; answer < 3; ++answer) {
    file.IncrementTriedSetAge();
    EXPECT_EQ(file.HasSeenAgeGateOnce(), answer == 0);
    now += 10;
  }
  GooglePlayFileController restarted([] { return 0; });
  restarted.Initialize();
  EXPECT_TRUE(restarted.HasSeenAgeGateTwice());
  // The answers came at 1000, 1010 and 1020, and the second time is the one kept. The restarted
  // clock says 0, so 1010 can only come from the file.
  EXPECT_EQ(restarted.GetTimeFirstSeen(), 1010);

  for (auto* damaged : {"%%%", "AAAA", ""}) {
    VexoFile::WriteAllText(GooglePlayFileController::FilePath(), damaged);
    restarted.Initialize();
    EXPECT_FALSE(restarted.HasSeenAgeGateTwice());
    EXPECT_EQ(VexoFile::ReadAllText(GooglePlayFileController::FilePath()), damaged)
        << "kept until there is something to save";
  }
}
