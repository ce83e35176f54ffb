/*
 * Turns a finished event into a complete record and hands it to the controller that sends it. The
 * constructor passes address, key and queue size on to that controller, which it holds only by
 * reference and which must therefore outlive it. Send then stamps, fills, checks and queues, in
 * that order.
 */
#include "analytics/delivery/Tallix.h"

#include "analytics/delivery/Logger.h"
#include "analytics/delivery/TallixController.h"
#include "analytics/events/RuntimeContext.h"
#include "engine/platform/Application.h"

namespace Tallix {

Tallix::Tallix(std::unique_ptr<RuntimeContext> eventContext, bool logValidationError,
               TallixController& tallixController, const std::string& serverEndpoint, const std::string& apiKey,
               int maxEventQueueSize, std::unique_ptr<TallixTime> tallixTime)
    : eventContext(std::move(eventContext)),
      m_logValidationError(logValidationError),
      m_tallixController(tallixController),
      m_tallixTime(tallixTime ? std::move(tallixTime) : std::make_unique<TallixTime>()) {
  tallixController.SetServerEndpoint(serverEndpoint);
  tallixController.SetApiKey(apiKey);
  tallixController.SetMaxEventQueueSize(maxEventQueueSize);
}
// Defined here, where RuntimeContext is a complete type, as the unique_ptr needs for deleting it.
Tallix::~Tallix() = default;

void Tallix::Send(BaseEvent& event) {
  event.event_time = m_tallixTime->GetDateTime().ToIso();
  event.server_time = m_tallixTime->IsTimeAccurate();
  event.delta_time = float(engine::RealTime());
  event.Apply(*eventContext);
  // Validate comes first in the condition, so its verdict is stored in the event even when logging
  // is off.
  if (!event.Validate() && m_logValidationError) Logger::Error("Invalid Event Log: ");
  // QueueLog takes a plain EventRecord by value, which cuts off the event's own type; whatever
  // relies on its virtual methods has to be done by now.
  m_tallixController.QueueLog(event);
}

}  // namespace Tallix
