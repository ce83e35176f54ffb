// Takes finished events: stamps them with time, player and device, checks them and queues them for the service.
#pragma once
#include <memory>

#include "analytics/events/BaseEvent.h"
#include "engine/base/DateTime.h"

namespace Tallix {

class RuntimeContext;
class TallixController;

// The clock of the events; this one is the device's.
class TallixTime {
 public:
  virtual ~TallixTime() = default;
  virtual engine::DateTime GetDateTime() const { return engine::DeviceUtcNow().ToLocal(); }
  virtual bool IsTimeAccurate() const { return false; }
};

class Tallix {
 public:
  Tallix(std::unique_ptr<RuntimeContext> eventContext, bool logValidationError, TallixController& tallixController,
         const std::string& serverEndpoint, const std::string& apiKey, int maxEventQueueSize,
         std::unique_ptr<TallixTime> tallixTime = nullptr);
  ~Tallix();
  void Send(BaseEvent& event);

  const std::unique_ptr<RuntimeContext> eventContext;

 private:
  const bool m_logValidationError;
  TallixController& m_tallixController;
  const std::unique_ptr<TallixTime> m_tallixTime;
};

}  // namespace Tallix
