// Files that players should not read or edit, and the folder where the game keeps what is its own.
//
// A text is stored as the Base64 of its encrypted UTF-8, bytes as the encrypted bytes alone. The form is fixed:
// AES-256-CBC, one salt and one vector for all files.
#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "core/Bytes.h"

class FileEncryption {
public:
  static constexpr std::string_view FILE_EXTENSION = ".es2";

  static void SaveEncrypted(const std::string& filePath, const std::string& data);
  static void SaveEncrypted(const std::string& filePath, const Bytes& bytes);
  // None without a file, empty when it can't be decrypted. A text file that isn't even Base64 throws.
  static std::optional<std::string> LoadEncrypted(const std::string& filePath);
  static std::optional<Bytes> LoadEncryptedBytes(const std::string& filePath);

  static std::string PrivatePersistentPath();

  class AES {
  public:
    static std::string Encrypt(const std::string& value);
    static Bytes Encrypt(const Bytes& decryptedBytes);
    static std::string Decrypt(const std::string& encryptedValue);
    static Bytes Decrypt(const Bytes& encryptedBytes);  // empty on any failure
  };
};
