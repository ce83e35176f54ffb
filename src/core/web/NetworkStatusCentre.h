// Decides whether the game is online, from the device's own word, pings of the status address and the success of other
// requests. Everything that needs servers asks here.
//
// A good sign counts at once, a bad one only 11 seconds after the last report: a short trouble closes nothing.
#pragma once
#include <functional>
#include <optional>
#include <string>

#include "core/Routine.h"
#include "core/VexoController.h"
#include "engine/platform/WebFetch.h"

class VexoTimeController;

class NetworkStatusCentre : public VexoController {
 public:
  explicit NetworkStatusCentre(VexoTimeController& time);

  bool LoadContent() override;
  void Update(float deltaTime) override;

  bool IsNetworkAvailable() const { return reportedAvailability; }
  bool IsOnlineAndTimeValid() const;
  bool GetNetworkReachability() const;  // the device's word alone

  void TryConnection(bool bUseSpeedLimit);  // pings, when the rules allow it
  void ReportAvailability(bool availability);
  void ReportSuccessfulRequest();
  void SetHost(const std::string& newHost);
  void ResetTimer() { lastPingTime = kLongAgo; }

  // Asks the status address once, whatever is reported here, and answers within 3 seconds.
  void VerifyConnectionWithStatusPing(std::function<void(bool online)> onComplete);

 private:
  static constexpr double kLongAgo = -999;
  static Routine VerifyConnection(std::function<void(bool)> onComplete);
  void TakeHostFromConfig();

  std::string host;
  double lastPingTime = kLongAgo;  // by engine::RealTime; also the time of the last successful request
  double lobbyPingInterval = 60;   // while online
  double offlinePingInterval = 3;
  float networkAvailableDelay = 0;
  float networkUnavailableDelay = 11;
  float timeSinceAvailabilityUpdate = 0;  // game time since the last report
  std::optional<engine::WebFetch> internetStatusChecker;
  bool acceptedAvailabliity = false;  // the latest sign
  bool reportedAvailability;
  VexoTimeController& m_time;
};
