// The sign-in to the platform's games service: by itself at the first start, later only for players who were signed in.
#pragma once
#include <functional>
#include <memory>

#include "engine/base/Living.h"

class GooglePlayFileController;

// The maker's SDK. This one is for systems that have no games service: nobody can be signed in.
class GamesService {
 public:
  virtual ~GamesService() = default;
  virtual void Activate(bool /*debugLog*/) {}
  virtual void Authenticate(std::function<void(bool success)> onComplete) { onComplete(false); }
  virtual void SignOut() {}
};

class GoogleGameServices : public engine::Living {
 public:
  GoogleGameServices(GooglePlayFileController& file,
                     std::unique_ptr<GamesService> sdk = std::make_unique<GamesService>());

  void DoAutoLoginToGoogleGameServices();
  void InitializeGoogleGameServices(std::function<void(bool success)> completion);
  void LogOutOfGoogleGameServices();

 private:
  GooglePlayFileController& m_file;
  const std::unique_ptr<GamesService> m_sdk;
  bool m_bPlayServicesInit = false;  // signed in since the start
};
