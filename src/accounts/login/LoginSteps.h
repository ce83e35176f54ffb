// What the game object does around a login.
#pragma once
#include <functional>
#include <string>

#include "accounts/login/VexoAuth.h"

class FacebookGraph;
class VexoTimeController;

namespace LoginSteps {

// Sets the game's clock by the reply of the login that was asked for at `querySentTime`, of engine::RealTime.
void SetClock(VexoAuth& authenticator, VexoTimeController& time, double querySentTime);

// Older versions kept the credential under another name. It moves to `path` when nothing lies there.
void TakeOverLegacyCredential(const std::string& path);

// The social sign-in of the splash screen: links the network to the guest, or goes over to the player that it belongs
// to, if `mayGoOver` answers so. True only when the player is connected in the end.
using MayGoOver = std::function<void(std::function<void(bool goesOver)> onChosen)>;
void FacebookSplashLogin(VexoAuth& authenticator, FacebookGraph& graph, MayGoOver mayGoOver,
                         std::function<void(bool success)> onComplete);

// The same from within the game, where nobody goes over to another account without being asked.
void LinkToFacebook(VexoAuth& authenticator, FacebookGraph& graph,
                    std::function<void(FacebookLinkStatus linkStatus)> onComplete);

}  // namespace LoginSteps
