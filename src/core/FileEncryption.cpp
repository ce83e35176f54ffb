/*
 * Encrypts files with AES-256 in CBC mode, under a key derived from a password in the resources,
 * and reads them back. Text gets Base64 on top of the cipher while bytes are stored raw, so a file
 * must be loaded by the counterpart of the method that saved it. Both directions end in Run.
 */
#include "core/FileEncryption.h"

#include <fmt/format.h>
#include <memory>
#include <openssl/evp.h>
#include <stdexcept>

#include "core/VexoFile.h"
#include "engine/base/Text.h"
#include "engine/platform/Crypto.h"
#include "engine/platform/Files.h"

namespace {

// Both go into the cipher of every file, so existing files can't be read back correctly once
// either changes. CBC takes exactly 16 bytes of kVector, one block.
constexpr std::string_view kSalt = "Qw7pTzR2hVb9LxYe", kVector = "Kd3mFs8UjN5cGa1r";
constexpr int kBlock = 16;

// Ships with the build as Base64, so that it doesn't catch the eye of whoever looks through the resources.
std::string GetKey() {
  auto text = engine::ReadResource("mystery", {".txt"});
  if (!text) throw std::runtime_error("the build ships no password for encrypted files");
  auto password = engine::Base64Decode(engine::Trim(*text));
  if (!password) throw std::runtime_error("the password for encrypted files isn't Base64");
  return *password;
}

// PBKDF1 with two rounds of SHA-1, stretched beyond its 20 bytes in the way of the files that are out there.
std::string DeriveKey() {
  // Read once and kept. If GetKey throws, nothing is stored and the next call tries again.
  static const std::string password = GetKey();
  std::string first = engine::Sha1(password + std::string(kSalt));
  // The 20 bytes of the second round and 12 of another hash make the 32 that AES-256 needs. That
  // other hash starts from the first round, not from the second.
  return engine::Sha1(first) + engine::Sha1("1" + first).substr(0, 12);
}

const unsigned char* Raw(std::string_view bytes) { return reinterpret_cast<const unsigned char*>(bytes.data()); }

// Throws when the padding is wrong, which nearly always means another key or a damaged file.
std::string Run(bool encrypt, std::string_view bytes) {
  std::unique_ptr<EVP_CIPHER_CTX, void (*)(EVP_CIPHER_CTX*)> cipher(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
  // Padding adds 1 to 16 bytes, hence the spare block: 20 bytes become 32, and so do 16.
  std::string key = DeriveKey(), out(bytes.size() + kBlock, '\0');
  auto* to = reinterpret_cast<unsigned char*>(out.data());
  int size = 0, rest = 0;
  if (!EVP_CipherInit_ex(cipher.get(), EVP_aes_256_cbc(), nullptr, Raw(key), Raw(kVector), encrypt) ||
      !EVP_CipherUpdate(cipher.get(), to, &size, Raw(bytes), int(bytes.size())) ||
      !EVP_CipherFinal_ex(cipher.get(), to + size, &rest)) {
    throw std::runtime_error(encrypt ? "can't encrypt" : "can't decrypt");
  }
  // Update and Final each tell how much they wrote. Decrypting those 32 bytes of a 20-byte text
  // gives 16 and then 4; the rest of the buffer is cut off.
  out.resize(std::size_t(size + rest));
  return out;
}

}  // namespace

void FileEncryption::SaveEncrypted(const std::string& filePath, std::string_view text) {
  VexoFile::WriteAllText(filePath, AES::Encrypt(text));
}

void FileEncryption::SaveEncryptedBytes(const std::string& filePath, std::string_view bytes) {
  // Not WriteAllText, whose disk version drops a CR before an LF and would damage cipher bytes.
  VexoFile::WriteAllBytes(filePath, AES::EncryptBytes(bytes));
}

std::optional<std::string> FileEncryption::LoadEncrypted(const std::string& filePath) {
  auto text = VexoFile::ReadAllText(filePath);
  return text ? std::optional(AES::Decrypt(*text)) : std::nullopt;
}

std::optional<std::string> FileEncryption::LoadEncryptedBytes(const std::string& filePath) {
  auto bytes = VexoFile::ReadAllBytes(filePath);
  return bytes ? std::optional(AES::DecryptBytes(*bytes)) : std::nullopt;
}

std::string FileEncryption::PrivatePersistentPath() { return engine::FolderPath(engine::Folder::Private).string(); }

std::optional<std::string> FileEncryption::PlayerFilePath(std::string_view userID, std::string_view name) {
  // The length is given because the set contains a zero byte, at which a plain literal would end.
  // An ID with a separator gives no path, since it would point into another folder.
  if (userID.find_first_of(std::string_view("/\\\0", 3)) != userID.npos) return {};
  return fmt::format("{}/{}_{}", PrivatePersistentPath(), userID, name);
}

std::string FileEncryption::AES::Encrypt(std::string_view text) { return engine::Base64Encode(EncryptBytes(text)); }
std::string FileEncryption::AES::EncryptBytes(std::string_view bytes) { return Run(true, bytes); }

std::string FileEncryption::AES::Decrypt(std::string_view encryptedText) {
  auto bytes = engine::Base64Decode(encryptedText);
  if (!bytes) throw std::runtime_error("an encrypted text isn't Base64");
  return DecryptBytes(*bytes);
}

// Exceptions from Run, a missing password included, become an empty text, which looks the same as
// an empty original. Decrypt still throws for bad Base64, as it checks that before coming here.
std::string FileEncryption::AES::DecryptBytes(std::string_view encryptedBytes) try {
  return Run(false, encryptedBytes);
} catch (const std::exception&) {
  return "";
}
