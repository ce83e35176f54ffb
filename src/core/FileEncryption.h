// Files that players should not read or edit, and the folder where the game keeps what is its own.
//
// A text is stored as the Base64 of its encrypted UTF-8, bytes as the encrypted bytes alone. The form is fixed, since
// files of it lie on players' devices: AES-256-CBC, with one salt and one vector for all files.
#pragma once
#include <optional>
#include <string>
#include <string_view>

class FileEncryption {
 public:
  static constexpr std::string_view FILE_EXTENSION = ".es2";

  static void SaveEncrypted(const std::string& filePath, std::string_view text);
  static void SaveEncryptedBytes(const std::string& filePath, std::string_view bytes);
  // None without a file, empty when it can't be decrypted. A text file that isn't even Base64 throws.
  static std::optional<std::string> LoadEncrypted(const std::string& filePath);
  static std::optional<std::string> LoadEncryptedBytes(const std::string& filePath);

  static std::string PrivatePersistentPath();  // without a slash at its end
  // The file "<id>_<name>" of one player in there. The id comes from a server: none for one that would lead elsewhere.
  static std::optional<std::string> PlayerFilePath(std::string_view userID, std::string_view name);

  class AES {
   public:
    static std::string Encrypt(std::string_view text);  // to Base64
    static std::string EncryptBytes(std::string_view bytes);
    static std::string Decrypt(std::string_view encryptedText);
    static std::string DecryptBytes(std::string_view encryptedBytes);  // empty on any failure
  };
};
