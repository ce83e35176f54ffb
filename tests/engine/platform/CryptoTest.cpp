/*
 * Checks digests, Base64 and sealing, whose key lies as seal.key in both the settings and the
 * cache folder. The sealing tests remove, block or hide these files and then ask whether what was
 * sealed earlier still opens. Each has a temporary home, so it begins without a key.
 */
#include <gtest/gtest.h>

#include "engine/platform/Crypto.h"
#include "engine/platform/Files.h"
#include "kit/CapturedLog.h"
#include "kit/TempHome.h"
#include "kit/Unreadable.h"

using namespace engine;

TEST(Crypto, MakesTheDigestsThatServicesExpect) {
  EXPECT_EQ(HexText(Md5("abc")), "900150983CD24FB0D6963F7D28E17F72");
  EXPECT_EQ(HexText(Sha1("abc")), "A9993E364706816ABA3E25717850C26C9CD0D89D");
}

TEST(Crypto, WritesAndReadsBase64) {
  // One, two and three bytes cover each kind of padding. The last text needs its length, as it
  // holds a zero byte.
  for (auto& [bytes, text] : std::vector<std::pair<std::string, std::string>>{
           {"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foo", "Zm9v"}, {{"\xff\x00\xfe", 3}, "/wD+"}}) {
    EXPECT_EQ(Base64Encode(bytes), text);
    EXPECT_EQ(Base64Decode(text), bytes);
  }
  for (std::string wrong : {"Zg", "Zg=", "Z===", "====", "Zm9v\n", " Zm9", "Z!9v", "Zg==Zg==", "Zm-v"})
    EXPECT_EQ(Base64Decode(wrong), std::nullopt) << wrong;
}

TEST(Crypto, OpensWhatItSealedAndNothingElse) {
  std::string secret("token\0with any byte", 19), sealed;
  {
    TempHome home;
    sealed = Seal(secret);
    EXPECT_EQ(sealed.find("token"), sealed.npos);
    EXPECT_NE(Seal(secret), sealed) << "equal secrets must not look equal";
    EXPECT_EQ(Unseal(sealed), secret);
    EXPECT_EQ(Unseal(Seal("")), "");
    for (std::size_t i = 0; i < sealed.size(); ++i) {
      std::string changed = sealed;
      // One flipped bit, wherever it is, must spoil the whole instead of giving back altered text.
      changed[i] ^= 1;
      ASSERT_EQ(Unseal(changed), std::nullopt) << "byte " << i;
    }
    EXPECT_EQ(Unseal(sealed.substr(0, 10)), std::nullopt);
    for (auto folder : {Folder::Settings, Folder::Cache}) {
      const auto key = FolderPath(folder) / "seal.key";
      std::filesystem::remove(key);
      std::filesystem::create_directories(key / "lost+found");  // one that the disk can't read costs nothing
      EXPECT_EQ(Unseal(Seal(secret)), secret) << key;
      EXPECT_EQ(Unseal(sealed), secret) << key;
      std::filesystem::remove_all(FolderPath(folder));
      EXPECT_EQ(Unseal(sealed), secret) << key << " and all beside it";
      // Seals once more before the next round takes the key from the other folder, as one good
      // copy must be left.
      Seal("");
    }
    // As earlier versions left it.
    std::filesystem::rename(FolderPath(Folder::Cache) / "seal.key", FolderPath(Folder::Settings) / "seal.key.copy");
    std::filesystem::remove(FolderPath(Folder::Settings) / "seal.key");
    EXPECT_EQ(Unseal(sealed), secret);
  }
  TempHome otherDevice;
  // First a home without a key, then, after Seal, one with a key of its own: neither opens it.
  EXPECT_EQ(Unseal(sealed), std::nullopt);
  Seal("");
  EXPECT_EQ(Unseal(sealed), std::nullopt);
}

TEST(Crypto, AKeyThatCantBeReadNowIsNoOtherKey) {
  TempHome home;
  CapturedLog log;
  const std::string sealed = Seal("secret");
  const auto key = FolderPath(Folder::Settings) / "seal.key", copy = FolderPath(Folder::Cache) / "seal.key";
  for (auto& one : {key, copy}) {
    const Unreadable away(one);
    EXPECT_EQ(Unseal(sealed), "secret");
    EXPECT_EQ(Unseal(Seal("more")), "more");
  }
  {
    const Unreadable away(key), copyAway(copy);
    // A key that can't be read is an error and doesn't count as missing. A new one in its place
    // would leave older texts closed for good, which the last line rules out.
    EXPECT_THROW(Unseal(sealed), FileError);
    EXPECT_THROW(Seal("more"), FileError);
  }
  EXPECT_EQ(Unseal(sealed), "secret");
}

TEST(Crypto, ANewPlayerNeedsNoFolderForTheCopyOfHisKey) {
  TempHome home;
  CapturedLog log;
  // A file in the folder's place keeps the copy from being written, so the key in the settings
  // must do.
  SaveFile(home.Path() / "cache", "where the folder would be");
  const std::string sealed = Seal("secret");
  EXPECT_EQ(Unseal(sealed), "secret");
}
