/*
 * Gives the attribution SDK a start function that reports an invitation code or else asks a local
 * address. A code passed in is stored in the device settings, but only if none is stored yet and
 * no credential file exists. Once a code is stored, each start reports it and the address isn't
 * asked.
 */
#include "app/game/LocalAttribution.h"

#include "analytics/attribution/AttributionSdk.h"
#include "core/CasualGame.h"
#include "core/JSONHelper.h"
#include "core/VexoFile.h"
#include "core/VexoSubroutineController.h"
#include "engine/base/Log.h"
#include "engine/platform/Settings.h"
#include "engine/platform/WebFetch.h"

using Texts = AttributionEvent::Texts;

// Takes its arguments by value, since references could dangle while the coroutine is suspended.
// After a failed fetch nothing is reported.
static Routine Ask(std::string address, std::function<void(const Texts&)> onAttributionChanged) {
  engine::WebFetch fetch({.url = std::move(address)});
  while (!fetch.IsDone()) co_await NextFrame{};
  if (!fetch.Error()) onAttributionChanged(JSONHelper::Parse<Texts>(fetch.Body()));
}

void UseLocalAttribution(const std::string& address, const std::string& invitedBy) {
  AttributionSdk::Get().start = [address, invitedBy](const AttributionSdk::Config& config) {
    constexpr const char* kInvitation = "invited_by";
    auto& settings = engine::DeviceSettings();
    if (!invitedBy.empty() && !settings.Has(kInvitation)) {
      if (VexoFile::Exists(CasualGame::Get()->GetMarnCredentialPath())) {
        engine::LogWarning("An invitation counts only when the game starts for the first time");
      } else {
        settings.SetText(kInvitation, invitedBy);
      }
    }
    // It is told at each start, as that of a store: the first one may end before anybody has listened.
    const std::string code = settings.GetText(kInvitation);
    if (!code.empty()) return config.onAttributionChanged({{"clickLabel", code}});
    VexoSubroutineController::StartCoroutine(Ask(address, config.onAttributionChanged));
  };
}
