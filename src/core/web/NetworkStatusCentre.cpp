/*
 * Keeps two flags: the latest sign and the state that others are told. Each Update starts a ping
 * if one is due, takes the result of a finished one as the new sign, and lets the reported state
 * follow once its delay is over. A successful request elsewhere counts as a good sign and puts off
 * the next ping.
 */
#include "core/web/NetworkStatusCentre.h"

#include "core/VexoSubroutineController.h"
#include "core/web/VexoTimeController.h"
#include "core/web/VexoWebController.h"
#include "engine/base/Log.h"
#include "engine/platform/Application.h"

namespace {

std::string ConfiguredHost() {
  auto* web = VexoWebController::Get();
  // Empty until there is a web controller, which is why the host is looked up again before each
  // ping as long as it is empty.
  return web ? web->Config.NetworkStatusUrl : "";
}

}  // namespace

NetworkStatusCentre::NetworkStatusCentre(VexoTimeController& time)
    : host(ConfiguredHost()), reportedAvailability(GetNetworkReachability()), m_time(time) {}

bool NetworkStatusCentre::LoadContent() {
  TakeHostFromConfig();
  return true;
}

void NetworkStatusCentre::TakeHostFromConfig() {
  if (host.empty()) host = ConfiguredHost();
}

void NetworkStatusCentre::Update(float deltaTime) {
  timeSinceAvailabilityUpdate += deltaTime;
  TryConnection(true);
  if (internetStatusChecker && internetStatusChecker->IsDone()) {
    acceptedAvailabliity = !internetStatusChecker->Error();
    internetStatusChecker.reset();
  }
  if (acceptedAvailabliity == reportedAvailability) return;
  // The delay runs from the last report, not from the first bad sign: 4 seconds after a report a
  // failure waits 7 more, after a minute it is reported in the same frame.
  if (timeSinceAvailabilityUpdate > (acceptedAvailabliity ? networkAvailableDelay : networkUnavailableDelay))
    ReportAvailability(acceptedAvailabliity);
}

void NetworkStatusCentre::TryConnection(bool bUseSpeedLimit) {
  TakeHostFromConfig();
  if (internetStatusChecker) return;
  if (!GetNetworkReachability()) {
    // The device's own "no network" skips the delay and is reported at once.
    acceptedAvailabliity = false;
    return ReportAvailability(false);
  }
  // After a failure nothing limits the pings but their own length.
  if (acceptedAvailabliity && bUseSpeedLimit) {
    // With a good sign at 100 seconds and online reported, the next ping leaves at 160.
    double interval = reportedAvailability ? lobbyPingInterval : offlinePingInterval;
    if (engine::RealTime() - lastPingTime < interval) return;
  }
  lastPingTime = engine::RealTime();
  internetStatusChecker.emplace(engine::WebFetch::Request{.url = host});
}

void NetworkStatusCentre::ReportAvailability(bool availability) {
  timeSinceAvailabilityUpdate = 0;
  if (availability == reportedAvailability) return;
  reportedAvailability = availability;
  engine::LogInfo("NetworkStatusCentre::ReportAvailability: {}", availability ? "True" : "False");
}

void NetworkStatusCentre::ReportSuccessfulRequest() {
  acceptedAvailabliity = true;
  lastPingTime = engine::RealTime();
}

bool NetworkStatusCentre::IsOnlineAndTimeValid() const { return reportedAvailability && m_time.IsTimeAccurate(); }
bool NetworkStatusCentre::GetNetworkReachability() const { return engine::IsNetworkReachable(host); }

void NetworkStatusCentre::SetHost(const std::string& newHost) {
  if (newHost == host) return;
  host = newHost;
  // Makes the new address due at once instead of after the interval. A ping already under way
  // still goes to the old one.
  ResetTimer();
}

void NetworkStatusCentre::VerifyConnectionWithStatusPing(std::function<void(bool)> onComplete) {
  VexoSubroutineController::StartCoroutine(VerifyConnection(std::move(onComplete)), this);
}

Routine NetworkStatusCentre::VerifyConnection(std::function<void(bool)> onComplete) {
  const double deadline = engine::RealTime() + 3;
  engine::WebFetch ping({.url = ConfiguredHost()});
  while (!ping.IsDone() && engine::RealTime() < deadline) co_await NextFrame{};
  // A ping unfinished at the deadline counts as offline. Neither flag is touched.
  onComplete(ping.IsDone() && !ping.Error());
}
