// The login as it is kept on this device, in protected storage: who plays here, and what proves it to the account
// service. The credential is the only key to a guest's account, so it is kept in two folders, and a file that holds one
// is never thrown away.
#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "engine/base/Record.h"

enum class FacebookLinkStatus { Linked = 0, NotLinked_Error = 1, NotLinked_AccountAlreadyLinked = 2 };

struct VexoAuthCredential {
  explicit VexoAuthCredential(std::string path = "") : filePath(std::move(path)) {}

  void Load();  // throws FileError while neither the login nor its copy can be read: the player is still there
  void Save();  // what goes wrong is a warning
  // Beside the other files of this player, when another one takes his place. Put back there, it is the way to him.
  void KeepForReturn() const;
  std::vector<VexoAuthCredential> FindEarlierGuests() const;  // of those that were kept so, the latest last

  // Each takes a reply of the account service. One that can't be used changes nothing; the answer tells.
  bool ApplyCredential(const std::string& newJSON, bool facebookConnected);
  static std::string FindPlayer(const std::string& newJSON);  // whom such a reply signs in; empty when nobody
  bool IsForAnother(const std::string& newJSON) const;        // it is another player than this one
  bool ParseAuthRefreshJSON(const std::string& newJSON);      // not saved: the file keeps the tokens of the last login
  FacebookLinkStatus ApplyFacebookLink(const std::string& newJSON);

  std::string filePath;
  bool isLost = false;  // somebody played here, and neither his login nor its copy can be read, or nobody knows it
  bool isKept = false;  // a login of this player lies on the device

  std::string user_id;
  bool is_facebook_connected = false;
  std::string credential;  // of this device, for guests
  std::string access_token;
  std::string refresh_token;
  bool is_valid = false;
  std::int64_t expiration_time = 0;  // of the access token; Unix seconds, like the next one
  std::int64_t issue_time = 0;
  std::int64_t userCreationDateTime = 0;  // no service tells it
  std::int64_t login_time = 0;            // by the server's clock, in milliseconds
  JSON_RECORD(VexoAuthCredential, user_id, is_facebook_connected, credential, access_token, refresh_token, is_valid,
              expiration_time, issue_time, userCreationDateTime, login_time)

 private:
  bool Read(const std::string& path);
  std::string CopyPath() const;
};
