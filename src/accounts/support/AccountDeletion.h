// Takes a player's login away from the account, has the services forget the player, and then the device.
//
// The device forgets once both services have done their part. When only the login is gone, a further try goes on from
// there, and ends with the device, whatever comes of it; so does the next start of the game.
#pragma once
#include <functional>
#include <optional>
#include <string>

#include "core/WebSend.h"
#include "engine/base/Living.h"

class VexoAuth;

class AccountDeletion : public engine::Living {
 public:
  struct Address {
    std::string scrubRequestURL;
    std::string gameID;
  };
  AccountDeletion(VexoAuth& authenticator, Address address, WebSend webSend, std::function<void()> deleteAllUserData);

  void Start(std::function<void()> onFailed);  // not told of success: nobody is left to hear of it
  static bool IsUnfinished();                  // the login is gone, and the device doesn't know yet
  // The first screen tells, once, whoever is there after the player has been forgotten.
  static void NoteEnd();
  static bool TakeEnd();

 private:
  void Unlink();
  void Scrub();
  void GoOn();

  VexoAuth& m_authenticator;
  const Address m_address;
  const WebSend m_webSend;
  const std::function<void()> m_deleteAllUserData;
  std::function<void()> m_onFailed;
  std::optional<bool> m_isUnlinked, m_isScrubbed;  // none: no answer yet
  bool m_isLastTry = false;
  bool m_isRunning = false;
};
