/*
 * Takes the facts known at the start, adds a device id and a new session id, and lets the game add
 * keys to the context, each once.
 */
#include "analytics/events/RuntimeContext.h"

#include <stdexcept>

#include "analytics/events/TallixDeviceId.h"
#include "core/device/VexoSettings.h"
#include "engine/base/Guid.h"
#include "engine/base/Log.h"

namespace Tallix {

// A build that isn't for Amazon counts as Android. An empty locale is stored as unset.
RuntimeContext::RuntimeContext(Facts facts)
    : game(facts.game),
      environment(facts.environment),
      platform(VexoSettings::BuildPlatformAmazon() ? PlatformName::amazon : PlatformName::android),
      appVersion(facts.appVersion),
      userAgent(facts.userAgent),
      locale_identifier(facts.localeIdentifier == "" ? Text() : facts.localeIdentifier),
      deviceId(TallixDeviceId().Obtain()),
      sessionId(engine::NewGuid()),
      m_facts(std::move(facts)) {
  engine::LogInfo("Setting a new session ID");
}

void RuntimeContext::SetContext(const std::string& key, const EventValue& value) {
  // A second value is refused rather than written over the first.
  if (m_context->contains(key)) throw std::invalid_argument("the context already holds " + key);
  (*m_context)[key] = value;
}

}  // namespace Tallix
