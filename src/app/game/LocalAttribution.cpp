#include "app/game/LocalAttribution.h"

#include "analytics/attribution/AttributionSdk.h"
#include "core/JSONHelper.h"
#include "core/VexoSubroutineController.h"
#include "engine/platform/WebFetch.h"

using Texts = AttributionEvent::Texts;

static Routine Ask(std::string address, std::function<void(const Texts&)> onAttributionChanged) {
  engine::WebFetch fetch({.url = std::move(address)});
  while (!fetch.IsDone()) co_await NextFrame{};
  if (!fetch.Error()) onAttributionChanged(JSONHelper::Parse<Texts>(fetch.Body()));
}

void UseLocalAttribution(const std::string& address) {
  AttributionSdk::Get().start = [address](const AttributionSdk::Config& config) {
    VexoSubroutineController::StartCoroutine(Ask(address, config.onAttributionChanged));
  };
}
