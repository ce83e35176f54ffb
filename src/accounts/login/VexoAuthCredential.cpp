/*
 * Keeps the player's login on this device and changes it by what the account service replies. Load
 * brings a stored login in, trying the file and then its copy by way of Read. A reply is parsed as
 * JSON, and the subject of its decoded access token says which player it is for. Logins and links
 * are then written by Save, which may return before the writing is done, so it leaves the pending
 * result in a variable that all objects share and that Load settles first.
 */
#include "accounts/login/VexoAuthCredential.h"

#include <map>
#include <ranges>

#include "accounts/login/AccountReplies.h"
#include "core/FileEncryption.h"
#include "core/JSONHelper.h"
#include "core/VexoFile.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/platform/Crypto.h"
#include "engine/platform/Files.h"
#include "engine/platform/SaveLater.h"

namespace {

std::shared_future<bool> g_saved;

template <class Number>
bool ReadNumber(const std::string& text, Number& out) {
  // Text that isn't a number leaves out as it was, so a caller's starting value survives the
  // failure.
  const auto number = engine::ReadNumber<Number>(text);
  out = number.value_or(out);
  return number.has_value();
}

}  // namespace

// ---------- on this device

void VexoAuthCredential::Load() {
  engine::FinishSaving(g_saved);
  isLost = false;
  std::string copy;
  engine::Guard("the copy of the login", [&] { copy = CopyPath(); });  // a new player may play without such a folder
  // The first error is held back until the copy has been tried too, and is thrown only if that
  // gives no login either.
  std::optional<engine::FileError> unread;
  for (auto& path : {filePath, copy}) {
    try {
      if (path.empty() || !Read(path)) continue;
      // Reading the first file may have set this, but a good copy means that nothing is lost.
      isLost = false;
      if (path == filePath) return;
      engine::LogWarning("The login was read from its copy");
      // Saving puts back a first file that was missing or held no usable login. After a FileError
      // nothing is written here, because that file may still hold a login that can be read later.
      return unread ? void() : Save();
    } catch (const engine::FileError& error) {
      if (!unread) unread = error;
    }
  }
  if (unread) throw *unread;
  if (!isLost) engine::LogWarning("No previous credentials found");
}

bool VexoAuthCredential::Read(const std::string& path) {
  bool isPlain = false;
  auto read = engine::ReadOrSetAside(path, "login", [&](const std::string& bytes) {
    const std::string stored = VexoFile::ToUtf8(bytes);
    auto text = engine::Unseal(stored);
    isPlain = !text && stored.starts_with('{');  // written by an earlier version
    if (isPlain) text = stored;
    auto login = JSONHelper::Parse<std::optional<VexoAuthCredential>>(text);
    if (!login) engine::LogWarning("Could not parse credential");
    // Adds up over the files that are tried. A missing file doesn't count as a loss, but one whose
    // content can't be parsed does.
    isLost |= !login;
    return login;
  });
  if (!read) return false;
  // A login that failed halfway isn't valid, but its credential still opens the account.
  if (!read->is_valid && read->credential.empty()) {
    engine::LogWarning("Could not parse credential");
    VexoFile::Delete(path);
    return false;
  }
  user_id = read->user_id;
  is_facebook_connected = read->is_facebook_connected;
  credential = read->credential;
  access_token = read->access_token;
  refresh_token = read->refresh_token;
  is_valid = read->is_valid;
  // The stored time belongs to an earlier login, so there is none until the service replies again.
  // The stored expiry and issue times aren't taken over either.
  login_time = 0;
  isKept = true;
  // Replaces the plain text by a sealed file at once.
  if (isPlain) Save();
  return true;
}

void VexoAuthCredential::Save() {
  // Each file has its own try, so a failure with one still leaves the other to be written.
  for (bool isCopy : {false, true}) {
    try {
      g_saved = engine::SaveFileSoon(isCopy ? CopyPath() : filePath, engine::Seal(engine::ToJson(*this)));
      isKept = true;
    } catch (const std::exception& error) {
      engine::LogWarning("{}", error.what());
    }
  }
}

void VexoAuthCredential::KeepForReturn() const {
  engine::Guard("the login of the player before", [&] {
    const auto path = FileEncryption::PlayerFilePath(user_id, std::filesystem::path(filePath).filename().string());
    if (path) engine::SaveFile(*path, engine::Seal(engine::ToJson(*this)));
  });
}

std::vector<VexoAuthCredential> VexoAuthCredential::FindEarlierGuests() const {
  const std::filesystem::path own(filePath);
  // Sorted by the time of writing, oldest first. A multimap, since two files may bear the same
  // time.
  std::multimap<std::filesystem::file_time_type, VexoAuthCredential> guests;
  engine::Guard("the logins of earlier players", [&] {
    for (auto& entry : std::filesystem::directory_iterator(own.parent_path())) {
      // With an own file named "login", "42_login" is taken and "login" itself is not.
      if (!entry.path().filename().string().ends_with("_" + own.filename().string())) continue;
      // Reading into an object of its own leaves this player's fields and isLost untouched.
      VexoAuthCredential guest(entry.path());
      bool isKnown = false;
      // Guarded one by one, so that a file which can't be read doesn't end the search for the
      // others.
      engine::Guard("the login of an earlier player", [&] { isKnown = guest.Read(guest.filePath); });
      if (isKnown && !guest.is_facebook_connected && guest.user_id != user_id)
        guests.emplace(entry.last_write_time(), guest);
    }
  });
  const auto logins = std::views::values(guests);
  return {logins.begin(), logins.end()};
}

std::string VexoAuthCredential::CopyPath() const {
  return engine::FolderPath(engine::Folder::Persistent) / std::filesystem::path(filePath).filename();
}

// ---------- replies

bool VexoAuthCredential::ApplyCredential(const std::string& newJSON, bool facebookConnected) {
  auto reply = JSONHelper::Parse<std::optional<VexoAuthLoginResponse>>(newJSON);
  auto token = reply ? VexoDecodedJOT::Decode(reply->access_token) : std::nullopt;
  // Whatever can make the reply unusable is checked before the first field changes.
  if (!token || reply->refresh_token.empty()) return false;

  is_valid = true;
  // Has to come before user_id is replaced. For another player the flag drops to false, and only a
  // save that could be started sets it again.
  isKept &= token->sub == user_id;
  access_token = reply->access_token;
  refresh_token = reply->refresh_token;
  is_facebook_connected = facebookConnected;
  user_id = token->sub;
  login_time = 0;
  if (!reply->timestamp.empty() && !ReadNumber(reply->timestamp, login_time)) engine::LogError("Can't parse");
  // A reply without a credential leaves the one we have, so the key to the guest's account isn't
  // overwritten with nothing.
  if (!reply->credential.empty()) {
    engine::LogWarning("Reset credential");
    credential = reply->credential;
  }
  // A token without readable times still names the player, so the login is taken over and saved,
  // but marked as not valid.
  if (!ReadNumber(token->exp, expiration_time)) is_valid = false;
  if (!ReadNumber(token->iat, issue_time)) is_valid = false;
  Save();
  return true;
}

// Asks for less than ApplyCredential: a reply without a refresh token still names its player here.
std::string VexoAuthCredential::FindPlayer(const std::string& newJSON) {
  auto reply = JSONHelper::Parse<std::optional<VexoAuthLoginResponse>>(newJSON);
  auto token = reply ? VexoDecodedJOT::Decode(reply->access_token) : std::nullopt;
  return token ? token->sub : "";
}

bool VexoAuthCredential::IsForAnother(const std::string& newJSON) const {
  const std::string player = FindPlayer(newJSON);
  // An unusable reply gives false, so false doesn't prove that it is the same player. Before the
  // first login user_id is empty, and whoever is named counts as another.
  return !player.empty() && player != user_id;
}

bool VexoAuthCredential::ParseAuthRefreshJSON(const std::string& newJSON) {
  auto reply = JSONHelper::Parse<std::optional<VexoAuthRefreshResponse>>(newJSON);
  auto token = reply ? VexoDecodedJOT::Decode(reply->access_token) : std::nullopt;
  // Read into locals first, so a bad time refuses the whole reply and leaves the current token as
  // it is. The refresh token and the credential aren't touched in either case.
  std::int64_t expires = 0, issued = 0;
  if (!token || !ReadNumber(token->exp, expires) || !ReadNumber(token->iat, issued)) return false;
  is_valid = true;
  access_token = reply->access_token;
  user_id = token->sub;
  expiration_time = expires;
  issue_time = issued;
  return true;
}

FacebookLinkStatus VexoAuthCredential::ApplyFacebookLink(const std::string& newJSON) {
  // What isn't a link reply may be an error text, where a leading 409, the HTTP status for a
  // conflict, means the social account is taken. Neither case changes or saves anything.
  auto reply = JSONHelper::Parse<std::optional<VexoLinkResponse>>(newJSON);
  if (!reply)
    return newJSON.starts_with("409") ? FacebookLinkStatus::NotLinked_AccountAlreadyLinked
                                      : FacebookLinkStatus::NotLinked_Error;
  // Any result but "LINKED" clears the flag, even if it was set before, and that is saved below.
  is_facebook_connected = reply->result == "LINKED";
  auto status = is_facebook_connected ? FacebookLinkStatus::Linked : FacebookLinkStatus::NotLinked_Error;
  if (reply->result == "NOT_LINKED" && reply->reason == "CREDENTIAL_LINKED_TO_ANOTHER_USER") {
    engine::LogInfo("Facebook account is connecting to anothe user");
    status = FacebookLinkStatus::NotLinked_AccountAlreadyLinked;
  } else if (!is_facebook_connected && reply->result != "NOT_LINKED") {
    engine::LogError("Invalid link response");
  }
  Save();
  return status;
}
