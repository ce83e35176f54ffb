/*
 * Checks how a credential is read from its two places, a JSON file and the device settings, and
 * how it is written to them. Reading is lenient about types and absent fields, but gives no
 * credential without a user id.
 */
#include <gtest/gtest.h>

#include "engine/platform/Files.h"
#include "engine/platform/Settings.h"
#include "kit/TempHome.h"
#include "spare/VexoCredential.h"

namespace {

struct VexoCredentialTest : testing::Test {
  static std::string Text(const std::optional<VexoCredential>& credential) {
    return credential ? engine::ToJson(*credential) : "none";
  }
  TempHome home;
};

TEST_F(VexoCredentialTest, ReadsWhatEarlyVersionsWrote) {
  // Numbers are turned into text and an absent Provider or Identifier stays null. A missing or
  // null UserId, a list or broken JSON gives no credential, and none of them throws.
  for (auto [file, read] :
       {std::pair{R"({"Provider":"fb","Identifier":"7","Token":"t","UserId":"42"})",
                  R"({"Provider":"fb","Identifier":"7","Token":"t","UserId":"42"})"},
        {R"({"Token":5,"UserId":42})", R"({"Provider":null,"Identifier":null,"Token":"5","UserId":"42"})"},
        {R"({"Token":"t"})", "none"},
        {R"({"Token":"t","UserId":null})", "none"},
        {"[1,2]", "none"},
        {"{", "none"}}) {
    engine::SaveFile(VexoCredential::FilePath(), file);
    EXPECT_EQ(Text(VexoCredential::LoadFromJson()), read);
  }
  // The file still holds the broken "{", so Load returns a credential without a token.
  EXPECT_EQ(VexoCredential::Load().Token, std::nullopt);

  auto& settings = engine::DeviceSettings();
  settings.SetText("VexoCredentialToken", "t");
  EXPECT_EQ(Text(VexoCredential::LoadFromPlayerPrefs()), "none");
  settings.SetText("VexoCredentialUserId", "42");
  EXPECT_EQ(Text(VexoCredential::LoadFromPlayerPrefs()),
            R"({"Provider":"","Identifier":"","Token":"t","UserId":"42"})");
}

TEST_F(VexoCredentialTest, KeepsItsSecretInBothForms) {
  const VexoCredential credential{.Provider = "guest", .Token = "secret", .UserId = "42"};
  credential.Save();
  // The token must not be readable in the stored file, yet Load has to restore it unchanged.
  EXPECT_EQ(engine::ReadFile(VexoCredential::FilePath()).value().find("secret"), std::string::npos);
  EXPECT_EQ(Text(VexoCredential::Load()), Text(credential));

  credential.SaveToPlayerPrefs();
  EXPECT_EQ(engine::DeviceSettings().GetText("VexoCredentialToken").find("secret"), std::string::npos);
  EXPECT_EQ(VexoCredential::LoadFromPlayerPrefs()->Token, "secret");
  EXPECT_EQ(VexoCredential::LoadFromPlayerPrefs()->Identifier, "");
}

}  // namespace
