/*
 * Signs the player in to the games service and keeps two states: the flag here holds for this run,
 * while the one in the file controller decides whether the next start tries by itself.
 */
#include "accounts/login/GoogleGameServices.h"

#include "accounts/login/GooglePlayFileController.h"
#include "core/device/VexoSettings.h"
#include "engine/base/Log.h"

GoogleGameServices::GoogleGameServices(GooglePlayFileController& file, std::unique_ptr<GamesService> sdk)
    : m_file(file), m_sdk(std::move(sdk)) {}

void GoogleGameServices::DoAutoLoginToGoogleGameServices() {
  if (!m_file.HasSeenAutoLogin() || m_file.IsLoggedIn()) InitializeGoogleGameServices({});
}

void GoogleGameServices::InitializeGoogleGameServices(std::function<void(bool success)> completion) {
  if (!completion) completion = [](bool) {};
  // Nothing is asked of the SDK here, yet the caller hears true.
  if (VexoSettings::BuildPlatformAmazon() || m_bPlayServicesInit) return completion(true);
  m_sdk->Activate(false);
  m_sdk->Authenticate(engine::Bind(this, [this, completion](bool success) {
    engine::LogInfo("GoogleGameServiceInitialized {}", m_bPlayServicesInit ? "True" : "False");
    // Set after a failure too, so that the next start doesn't ask by itself again.
    m_file.SetHasSeenAutoSignin();
    m_bPlayServicesInit = success;
    if (success) m_file.SetIsLoggedIn(true);
    completion(success);
  }));
}

void GoogleGameServices::LogOutOfGoogleGameServices() {
  m_file.SetIsLoggedIn(false);
  m_sdk->SignOut();
  m_bPlayServicesInit = false;
}
