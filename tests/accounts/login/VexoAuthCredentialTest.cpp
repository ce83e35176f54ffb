/*
 * Covers how VexoAuthCredential reads login replies and tokens, and how it keeps a login on disk.
 * Most tests apply a reply to one object and then call Load, which reads the file into a fresh
 * one, to tell what was stored from what was only in memory. The storage tests damage or hide the
 * login file, its copy, the key or the key's copy, and check that the guest's credential survives
 * as long as one good way to it is left.
 */
#include <gmock/gmock.h>

#include "accounts/login/AccountReplies.h"
#include "accounts/login/LoginSteps.h"
#include "accounts/login/VexoAuthCredential.h"
#include "core/FileEncryption.h"
#include "engine/platform/Crypto.h"
#include "engine/platform/Files.h"
#include "kit/CapturedLog.h"
#include "kit/TempHome.h"
#include "kit/Unreadable.h"

using testing::Contains;
using testing::HasSubstr;
using testing::Not;

namespace {

// Builds a token as the web writes it: the payload in the URL form of Base64, with - and _ for +
// and /, and without the = signs at the end. Where there are none, find gives npos and substr
// keeps the whole text.
std::string Token(const std::string& payload) {
  std::string text = engine::Base64Encode(payload);
  for (char& sign : text) sign = sign == '+' ? '-' : sign == '/' ? '_' : sign;
  return "head." + text.substr(0, text.find('=')) + ".signature";
}
// What is passed as more goes in after the last field, so it has to begin with a comma.
std::string LoginReply(const std::string& payload, const std::string& more = "") {
  return R"({"refresh_token": "r", "access_token": ")" + Token(payload) + "\"" + more + "}";
}

struct VexoAuthCredentialTest : testing::Test {
  std::string Path(const char* name = "/VexoAuthCredential.ql2") {
    return FileEncryption::PrivatePersistentPath() + name;
  }
  void Put(const std::string& bytes, const char* name = "/VexoAuthCredential.ql2") {
    engine::SaveFile(Path(name), bytes);
  }
  VexoAuthCredential Load() {
    VexoAuthCredential credential(Path());
    credential.Load();
    return credential;
  }
  TempHome home;
  CapturedLog log;
};

// Lasts an hour: 4600 - 1000 = 3600 seconds. The tests look for sub in user_id, iat in issue_time
// and exp in expiration_time.
constexpr const char* kPayload = R"({"sub": "42", "iat": 1000, "exp": 4600})";

}  // namespace

TEST_F(VexoAuthCredentialTest, ReadsTheMiddlePartOfAToken) {
  for (std::string sub : {"42", "421", "4212", "\xC3\xBF\xC3\xBF?>\xC3\xBF"}) {  // all paddings, and both odd digits
    auto token = VexoDecodedJOT::Decode(Token(R"({"iat": "1000", "exp": 4600, "sub": ")" + sub + "\"}"));
    ASSERT_TRUE(token) << sub;
    EXPECT_EQ(token->sub, sub);
    // Both times are kept as text, whether they came as a string or as a number, so + joins "1000"
    // and "4600".
    EXPECT_EQ(token->iat + token->exp, "10004600");
  }
  for (auto& text : {"", "head", "head.e30", "head.%%.tail", "head.AAAA.tail", "..."})
    EXPECT_FALSE(VexoDecodedJOT::Decode(text)) << text;
}

TEST_F(VexoAuthCredentialTest, AppliesALogin) {
  VexoAuthCredential credential(Path());
  EXPECT_TRUE(
      credential.ApplyCredential(LoginReply(kPayload, R"(, "credential": "device", "timestamp": "5000999")"), true));
  EXPECT_EQ(credential.user_id, "42");
  EXPECT_EQ(credential.issue_time, 1000);
  EXPECT_EQ(credential.expiration_time, 4600);
  EXPECT_EQ(credential.login_time, 5000999);
  EXPECT_THAT(log.Take(), Contains("warning: Reset credential"));

  // An empty credential in a reply doesn't wipe the stored one, and an unreadable timestamp gives
  // 0 without failing the login.
  EXPECT_TRUE(credential.ApplyCredential(LoginReply(kPayload, R"(, "credential": "", "timestamp": "abc")"), false));
  EXPECT_EQ(credential.credential, "device");
  EXPECT_EQ(credential.login_time, 0);
  EXPECT_THAT(log.Take(), Contains("error: Can't parse"));

  // The last of these has a good access token but no refresh token, and that is refused too. A
  // refused reply leaves the object as the login before it did, even though it is applied with
  // true here.
  for (std::string useless : {std::string(), std::string("<html>"), std::string("[]"), std::string("{}"),
                              R"({"access_token": ")" + Token(kPayload) + "\"}"}) {
    EXPECT_FALSE(credential.ApplyCredential(useless, true)) << useless;
    EXPECT_FALSE(credential.is_facebook_connected);
    EXPECT_TRUE(credential.is_valid);
  }
  auto stored = Load();
  EXPECT_EQ(stored.user_id, "42");
  EXPECT_EQ(stored.credential, "device");
  EXPECT_TRUE(stored.is_valid);
  EXPECT_EQ(stored.expiration_time, 0) << "a stored token counts as run out";
}

TEST_F(VexoAuthCredentialTest, KeepsTheKeyToAGuestsAccountWhateverHappens) {
  VexoAuthCredential credential(Path());
  // The token's exp is unreadable, so the login isn't valid, but the credential that came with it
  // must reach the disk all the same: without it nobody could get back into a guest's account.
  credential.ApplyCredential(LoginReply(R"({"sub": "42", "iat": 1000, "exp": "soon"})", R"(, "credential": "device")"),
                             false);
  EXPECT_FALSE(credential.is_valid);
  EXPECT_EQ(Load().credential, "device");

  const auto copy = engine::FolderPath(engine::Folder::Persistent) / "VexoAuthCredential.ql2";
  const auto key = engine::FolderPath(engine::Folder::Settings) / "seal.key";
  for (int bytes : {5, 32}) {
    engine::SaveFile(key, std::string(std::size_t(bytes), 'x'));
    EXPECT_EQ(Load().credential, "device") << "a damaged key of " << bytes << " bytes";
  }
  // A damaged file is set aside under another name and the login is read from its copy. The next
  // Load finds everything in order again.
  Put("{\"credential\": \"damaged");
  EXPECT_EQ(Load().credential, "device") << "from its copy";
  EXPECT_TRUE(engine::ReadFile(Path() + ".damaged")) << "somebody may still save it";
  EXPECT_FALSE(Load().isLost);
  // With the file and its copy both useless, the login is reported as lost and the file is gone
  // afterwards, so the next start begins with none.
  for (auto& bytes : {"damaged", ""}) {
    Put(bytes);
    engine::SaveFile(copy, bytes);
    EXPECT_TRUE(Load().isLost) << bytes;
    EXPECT_EQ(Load().credential, "");
    EXPECT_FALSE(engine::ReadFile(Path()));
  }

  Put(R"({"Token": "old", "UserId": "7"})");
  EXPECT_EQ(Load().user_id, "");
  EXPECT_FALSE(engine::ReadFile(Path())) << "there is nothing in it that opens an account";
}

TEST_F(VexoAuthCredentialTest, ALoginThatCantBeReadNowIsNeitherDamagedNorReplaced) {
  VexoAuthCredential(Path()).ApplyCredential(LoginReply(kPayload, R"(, "credential": "device")"), false);
  // The files have to be on disk before they can be hidden below.
  engine::FinishSaving();
  const std::string copy = engine::FolderPath(engine::Folder::Persistent) / "VexoAuthCredential.ql2";
  const std::string key = engine::FolderPath(engine::Folder::Settings) / "seal.key";
  const std::string keyCopy = engine::FolderPath(engine::Folder::Cache) / "seal.key";
  // Each of the four alone can be done without, because the login and its key both have a second
  // place.
  for (auto& one : {Path(), copy, key, keyCopy}) {
    const Unreadable away(one);
    EXPECT_EQ(Load().credential, "device") << one;
  }
  // With both places of the login or of the key out of reach, Load throws instead of reporting a
  // loss. A caller that took this for an empty login would start a new account over one that is
  // still there, as the Load after the loop shows.
  for (auto& [one, other] : {std::pair(Path(), copy), {key, keyCopy}}) {
    const Unreadable away(one), otherAway(other);
    EXPECT_THROW(Load(), engine::FileError) << one;
  }
  EXPECT_EQ(Load().credential, "device");
  EXPECT_FALSE(Load().isLost);

  Put("damaged");
  {
    const Unreadable away(copy);
    EXPECT_THROW(Load(), engine::FileError) << "the copy may be whole";
  }
  EXPECT_EQ(Load().credential, "device");
}

TEST_F(VexoAuthCredentialTest, TakesOverPlainFilesOfOlderVersions) {
  Put(R"({"user_id": "42", "credential": null, "is_valid": true, "access_token": "secret"})", "/VsysCredential.ql2");
  // The first round takes the old file over and removes it. The second finds none and must leave
  // the new file as it is.
  for (int start = 0; start < 2; ++start) {
    LoginSteps::TakeOverLegacyCredential(Path());
    EXPECT_FALSE(engine::ReadFile(Path("/VsysCredential.ql2")));
    EXPECT_EQ(Load().user_id, "42");
    engine::FinishSaving();
    EXPECT_THAT(engine::ReadFile(Path()).value(), Not(HasSubstr("secret")));
  }
  // A login is stored by now, so an old file without JSON in it is left lying and player 42 stays.
  Put("older", "/VsysCredential.ql2");
  LoginSteps::TakeOverLegacyCredential(Path());
  EXPECT_EQ(engine::ReadFile(Path("/VsysCredential.ql2")), "older");
  EXPECT_EQ(Load().user_id, "42");
}

TEST_F(VexoAuthCredentialTest, RenewsItsTokenInMemoryOnly) {
  VexoAuthCredential credential(Path());
  credential.ApplyCredential(LoginReply(kPayload), false);
  std::string first = credential.access_token;
  // A token without exp is refused, and the one in use stays.
  EXPECT_FALSE(credential.ParseAuthRefreshJSON(R"({"access_token": ")" + Token(R"({"sub": "42", "iat": 1})") + "\"}"));
  EXPECT_FALSE(credential.ParseAuthRefreshJSON(""));
  EXPECT_EQ(credential.access_token, first);
  EXPECT_TRUE(
      credential.ParseAuthRefreshJSON(R"({"access_token": ")" + Token(R"({"sub": "42", "iat": 2, "exp": 9})") + "\"}"));
  EXPECT_EQ(credential.expiration_time, 9);
  // The file still holds the token of the login, not the renewed one.
  EXPECT_EQ(Load().access_token, first);
}

TEST_F(VexoAuthCredentialTest, UnderstandsWhatALinkCameTo) {
  using enum FacebookLinkStatus;
  struct Case {
    const char* reply;
    FacebookLinkStatus status;
    bool isSaved;
  };
  // The replies that are JSON are saved whatever they say, and those that aren't leave no file.
  // "409 Conflict" is still understood as an account that is linked elsewhere.
  for (auto& c :
       {Case{R"({"result": "LINKED"})", Linked, true},
        Case{R"({"result": "NOT_LINKED", "reason": "CREDENTIAL_LINKED_TO_ANOTHER_USER"})",
             NotLinked_AccountAlreadyLinked, true},
        Case{R"({"result": "NOT_LINKED", "reason": "no"})", NotLinked_Error, true},
        Case{R"({"status": 500})", NotLinked_Error, true}, Case{"409 Conflict", NotLinked_AccountAlreadyLinked, false},
        Case{"busy", NotLinked_Error, false}, Case{"", NotLinked_Error, false}}) {
    // Without this, a file from the round before would pass for a saved one.
    std::filesystem::remove(Path());
    VexoAuthCredential credential(Path());
    EXPECT_EQ(credential.ApplyFacebookLink(c.reply), c.status) << c.reply;
    EXPECT_EQ(credential.is_facebook_connected, c.status == Linked);
    engine::FinishSaving();
    EXPECT_EQ(engine::ReadFile(Path()).has_value(), c.isSaved) << c.reply;
  }
}
