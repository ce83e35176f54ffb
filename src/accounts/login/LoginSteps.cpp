/*
 * Ties the login to the rest of the game: it sets the clock from the login's reply, moves an old
 * credential file, and links the social account. Both social functions start with
 * ConnectToFacebook and load the player's social data once he is linked. They differ when the
 * account belongs to another player: the splash screen may then log in as that one, while the link
 * from within the game only reports it.
 */
#include "accounts/login/LoginSteps.h"

#include <algorithm>

#include "accounts/social/FacebookGraph.h"
#include "core/FileEncryption.h"
#include "core/VexoFile.h"
#include "core/web/VexoTimeController.h"
#include "engine/base/Log.h"
#include "engine/platform/Application.h"

void LoginSteps::SetClock(VexoAuth& authenticator, VexoTimeController& time, double querySentTime) {
  // 0 also stands for a player who isn't authenticated, and the clock then stays as it was.
  std::int64_t loginTime = authenticator.GetLoginTime();
  if (loginTime == 0) return engine::LogError("No server time");
  // Milliseconds become seconds, 1700000000500 giving 1700000000; the clamp keeps an absurd time
  // from overflowing the int.
  auto seconds = std::clamp<std::int64_t>(loginTime / 1000, INT32_MIN, INT32_MAX);
  time.Configure(querySentTime, engine::RealTime(), int(seconds));
}

void LoginSteps::TakeOverLegacyCredential(const std::string& path) {
  std::string legacy = FileEncryption::PrivatePersistentPath() + "/VsysCredential.ql2";
  engine::Guard("the credential of an older version", [&] {
    if (VexoFile::Exists(path) || !VexoFile::Exists(legacy)) return;
    // Copied first and deleted after: if the copy throws, the old file is still there for the next
    // start.
    VexoFile::Copy(legacy, path);
    VexoFile::Delete(legacy);
  });
}

void LoginSteps::FacebookSplashLogin(VexoAuth& authenticator, FacebookGraph& graph, MayGoOver mayGoOver,
                                     std::function<void(bool success)> onComplete) {
  if (!onComplete) onComplete = [](bool) {};
  if (authenticator.m_authenticationStatus != VexoAuth::Authenticated) {
    engine::LogError("Can't connect to facebook without logging in as guest first");
    return onComplete(false);
  }
  // Both services live as long as the game, and the login answers nobody once it is gone.
  authenticator.ConnectToFacebook([=, &authenticator, &graph](auto, FacebookLinkStatus linkStatus) {
    switch (linkStatus) {
      case FacebookLinkStatus::NotLinked_AccountAlreadyLinked:
        // The choice may come much later, so onComplete is copied into the callback and is called
        // on either answer.
        return mayGoOver([&authenticator, onComplete](bool goesOver) {
          if (!goesOver) return onComplete(false);
          engine::LogError("Atetmptint to login via facebook");
          // A social login that fails ends as a guest, who is signed in too.
          authenticator.Login(
              [&authenticator, onComplete](VexoAuth::AuthenticationStatus status) {
                // Being authenticated isn't enough, because the fallback to a guest would pass for
                // success.
                onComplete(status == VexoAuth::Authenticated && authenticator.IsConnectedToFacebook());
              },
              true);
        });
      case FacebookLinkStatus::NotLinked_Error:
        engine::LogError("Can't link facebook");
        return onComplete(false);
      case FacebookLinkStatus::Linked:
        graph.GetUserData(authenticator.FacebookID());
        graph.QueryOwnData();  // other players know him from now on
        return onComplete(true);
    }
    engine::LogError("Invalid link state");
    onComplete(false);
  });
}

void LoginSteps::LinkToFacebook(VexoAuth& authenticator, FacebookGraph& graph,
                                std::function<void(FacebookLinkStatus linkStatus)> onComplete) {
  authenticator.ConnectToFacebook([&authenticator, &graph, onComplete](auto status, FacebookLinkStatus linkStatus) {
    // A failed login status is only logged; the caller still gets the link status below.
    if (status != VexoAuth::Authenticated) {
      engine::LogWarning("Can't link facebook -- initial auth fail");
    } else if (linkStatus == FacebookLinkStatus::Linked) {
      graph.GetUserData(authenticator.FacebookID());
      graph.QueryOwnData();  // other players know him from now on
    }
    if (onComplete) onComplete(linkStatus);
  });
}
