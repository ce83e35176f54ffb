#include <gmock/gmock.h>

#include "core/VexoSubroutineController.h"
#include "core/web/NetworkStatusCentre.h"
#include "core/web/VexoTimeController.h"
#include "core/web/VexoWebController.h"
#include "engine/platform/Application.h"
#include "kit/CapturedLog.h"
#include "kit/ServicesTest.h"

using testing::ElementsAre;

namespace {

// Frames of no length let pings come and go while the game's time stands still.
class NetworkStatusCentreTest : public ServicesTest {
 protected:
  NetworkStatusCentreTest() { engine::HoldRealTime(m_now); }
  ~NetworkStatusCentreTest() override {
    engine::HoldRealTime({});
    engine::HoldNetworkReachable({});
  }
  void PassTime(double seconds) {
    engine::HoldRealTime(m_now += seconds);
    m_status.Update(float(seconds));
  }
  void StepUntilOnline(bool online) {
    StepUntil([&] { m_status.Update(0); }, [&] { return m_status.IsNetworkAvailable() == online; });
  }
  void StepUntilPinged() {
    StepUntil([&] { m_status.Update(0); }, [&] { return !m_server.TakeCalls().empty(); });
  }

  double m_now = 100;
  CapturedLog m_log;
  VexoSubroutineController m_runner;
  VexoWebController m_web{{.NetworkStatusUrl = m_server.Url("/status")}, nullptr};
  VexoTimeController m_time{nullptr};
  NetworkStatusCentre m_status{m_time};
};

}  // namespace

TEST_F(NetworkStatusCentreTest, ReportsServicesThatGoAndComeBack) {
  EXPECT_TRUE(m_status.IsNetworkAvailable());
  m_server.Stop();
  for (int second = 0; second < 11; ++second) {
    PassTime(1);
    EXPECT_TRUE(m_status.IsNetworkAvailable()) << "a short trouble must close nothing";
  }
  PassTime(0.1);
  StepUntilOnline(false);
  EXPECT_THAT(m_log.Take(), ElementsAre("NetworkStatusCentre::ReportAvailability: False"));

  m_server.Start();
  PassTime(0.1);
  StepUntilOnline(true);
  EXPECT_THAT(m_log.Take(), ElementsAre("NetworkStatusCentre::ReportAvailability: True"));

  PassTime(3600);  // the delay counts from the last report, so now one failed ping is enough
  StepUntilPinged();
  m_server.Stop();
  engine::HoldRealTime(m_now += 61);
  StepUntilOnline(false);
}

TEST_F(NetworkStatusCentreTest, PingsNoMoreThanNeeded) {
  auto becomeOnline = [&] {
    engine::HoldNetworkReachable(false);
    m_status.Update(0);
    engine::HoldNetworkReachable(true);
    PassTime(0.1);
    StepUntilOnline(true);
    m_server.TakeCalls();
  };
  auto isQuietFor = [&](double seconds) {
    PassTime(seconds);
    for (int frame = 0; frame < 20; ++frame) {
      m_status.Update(0);
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return m_server.TakeCalls().empty();
  };
  becomeOnline();
  EXPECT_TRUE(isQuietFor(59));
  m_status.ReportSuccessfulRequest();
  EXPECT_TRUE(isQuietFor(59)) << "a successful request is as good as a ping";
  PassTime(1);
  StepUntilPinged();

  becomeOnline();
  m_status.SetHost(m_server.Url("/status"));
  EXPECT_TRUE(isQuietFor(1));
  m_status.SetHost(m_server.Url("/status?new"));
  StepUntilPinged();
}

TEST_F(NetworkStatusCentreTest, BelievesTheDeviceAtOnceWhenItHasNoNetwork) {
  engine::HoldNetworkReachable(false);
  m_status.Update(0);
  EXPECT_FALSE(m_status.IsNetworkAvailable());
  m_status.Update(1);
  EXPECT_TRUE(m_server.TakeCalls().empty());
  engine::HoldNetworkReachable(true);
  PassTime(0.1);
  StepUntilOnline(true);
}

TEST_F(NetworkStatusCentreTest, OpensOnlineFeaturesOnlyWithTheServersTime) {
  EXPECT_FALSE(m_status.IsOnlineAndTimeValid());
  m_time.Configure(0, 0, 1'900'000'000);
  EXPECT_TRUE(m_status.IsOnlineAndTimeValid());
  engine::HoldNetworkReachable(false);
  m_status.Update(0);
  EXPECT_FALSE(m_status.IsOnlineAndTimeValid());
}

TEST_F(NetworkStatusCentreTest, VerifiesTheConnectionWithinThreeSeconds) {
  std::optional<bool> answer;
  auto verify = [&] {
    answer.reset();
    m_status.VerifyConnectionWithStatusPing([&](bool online) { answer = online; });
  };
  auto step = [&] { m_runner.Update(0); };
  verify();
  StepUntil(step, [&] { return answer.has_value(); });
  EXPECT_EQ(answer, true);

  m_server.TakeCalls();
  m_server.Disturb(services::Trouble::Hang);
  verify();
  StepUntil(step, [&] { return !m_server.TakeCalls().empty(); });
  EXPECT_EQ(answer, std::nullopt);
  engine::HoldRealTime(m_now += 3);
  step();
  EXPECT_EQ(answer, false);
}
