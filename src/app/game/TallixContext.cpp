// Who the events speak of.
#include "analytics/LMTallixContext.h"
#include "core/LumoraGame.h"
#include "core/device/VexoSettings.h"
#include "economy/wallet/UserController.h"

namespace {

Tallix::RuntimeContext::Facts Facts(const char* userId) {
  Device device;
  return {.userId = userId,
          .appVersion = VexoSettings::BuildVersion(),
          .userAgent = device.UserAgent,
          .localeIdentifier = device.Native.LocaleIdentifier};
}

}  // namespace

std::unique_ptr<Tallix::RuntimeContext> CasualGame::CreateTallixContext() {
  return std::make_unique<Tallix::RuntimeContext>(Facts("fake_user"));
}

std::unique_ptr<Tallix::RuntimeContext> LumoraGame::CreateTallixContext() {
  auto player = [this]() -> LMTallixContext::Player {
    // The user is read when the lambda is called, so level and coins are those of that moment, not
    // of the context's creation. Before there is a user, an empty player is returned. The lambda
    // holds this, so it mustn't be called after the game is gone.
    if (!m_user) return {};
    return {m_user->UserID(), m_user->GetUserLevel(), m_user->Xp(), m_user->Coins(), m_user->Gems()};
  };
  return std::make_unique<LMTallixContext>(this, player, Facts("default"));
}
