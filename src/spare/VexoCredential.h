// A login as early versions kept it: in a file, or among the device's settings. The game signs in with
// accounts/login/VexoAuthCredential.h and never writes this form: it would take the file for a login of its own.
#pragma once
#include <optional>
#include <string>

#include "engine/base/JsonValue.h"

struct VexoCredential {
  std::optional<std::string> Provider, Identifier, Token, UserId;
  JSON_RECORD(VexoCredential, Provider, Identifier, Token, UserId)

  static std::string FilePath();
  static VexoCredential Load();  // from the file; empty when it holds none
  // None without a token and the player that it belongs to.
  static std::optional<VexoCredential> LoadFromJson();
  static std::optional<VexoCredential> ParseJSON(const engine::JsonValue& node);
  static std::optional<VexoCredential> LoadFromPlayerPrefs();

  // Into protected storage. What lies there unprotected can still be read.
  void Save() const;
  void SaveToPlayerPrefs() const;
};
