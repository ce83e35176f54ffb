/*
 * Reads and writes a login in two places, a file with one JSON text and four separate device
 * settings. Both ways seal what they write and go through Open when they read. They differ in what
 * counts as a login: the file needs a token and a user with values, the settings only need both
 * keys to exist.
 */
#include "spare/VexoCredential.h"

#include "core/DictionaryExtensions.h"
#include "core/FileEncryption.h"
#include "core/JSONHelper.h"
#include "core/VexoFile.h"
#include "engine/platform/Crypto.h"
#include "engine/platform/Files.h"
#include "engine/platform/Settings.h"

// Text that can't be unsealed is taken as it stands, which keeps unprotected logins readable.
static std::string Open(const std::string& stored) { return engine::Unseal(stored).value_or(stored); }

// ---------- the file

std::string VexoCredential::FilePath() { return FileEncryption::PrivatePersistentPath() + "/VsysCredential.ql2"; }

VexoCredential VexoCredential::Load() { return LoadFromJson().value_or(VexoCredential()); }

std::optional<VexoCredential> VexoCredential::LoadFromJson() {
  const auto stored = VexoFile::ReadAllText(FilePath());
  return stored ? ParseJSON(JSONHelper::ParseLegacy(Open(*stored))) : std::nullopt;
}

// A missing or null field becomes none. Provider and Identifier may be none, but without Token or
// UserId the whole login is dropped.
std::optional<VexoCredential> VexoCredential::ParseJSON(const engine::JsonValue& node) {
  auto text = [&](const char* key) -> std::optional<std::string> {
    if (!DictionaryExtensions::ContainsKeyAndValueNotNull(node, key)) return {};
    return DictionaryExtensions::TextForm(node[key]);
  };
  const VexoCredential credential{text("Provider"), text("Identifier"), text("Token"), text("UserId")};
  return credential.Token && credential.UserId ? std::optional(credential) : std::nullopt;
}

// Load and LoadFromJson read this back; the field names in the JSON are the keys that ParseJSON
// looks for.
void VexoCredential::Save() const { engine::SaveFile(FilePath(), engine::Seal(engine::ToJson(*this))); }

// ---------- the settings

std::optional<VexoCredential> VexoCredential::LoadFromPlayerPrefs() {
  auto& settings = engine::DeviceSettings();
  if (!settings.Has("VexoCredentialUserId") || !settings.Has("VexoCredentialToken")) return {};
  auto text = [&](const char* key) { return Open(settings.GetText(key)); };
  return VexoCredential{text("VexoCredentialProvider"), text("VexoCredentialIdentifier"), text("VexoCredentialToken"),
                        text("VexoCredentialUserId")};
}

void VexoCredential::SaveToPlayerPrefs() const {
  auto keep = [](const char* key, const std::optional<std::string>& text) {
    // An absent field still gets its key, so LoadFromPlayerPrefs finds a text for it and not none.
    engine::DeviceSettings().SetText(key, engine::Seal(text.value_or("")));
  };
  keep("VexoCredentialProvider", Provider);
  keep("VexoCredentialIdentifier", Identifier);
  keep("VexoCredentialToken", Token);
  keep("VexoCredentialUserId", UserId);
}
