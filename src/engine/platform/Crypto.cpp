/*
 * Wraps OpenSSL's digests, Base64 and AES-256-GCM, and looks after the key for sealing. Seal()
 * gets its key from GetKey(), which finds or makes one and fills in the missing files; Unseal()
 * tries the stored keys until one passes the tag check. A sealed text is a form byte, 12 bytes of
 * nonce, 16 of tag and then the hidden bytes, which are as many as went in: 5 bytes become 34.
 */
#include "engine/platform/Crypto.h"

#include <algorithm>
#include <memory>
#include <openssl/evp.h>
#include <openssl/rand.h>
#include <stdexcept>

#include "engine/base/Log.h"
#include "engine/platform/Files.h"

namespace engine {

namespace {

constexpr std::size_t kKeySize = 32, kNonceSize = 12, kTagSize = 16;
constexpr char kSealForm = 1;  // the first byte, so that the form can change one day

const unsigned char* Raw(std::string_view bytes) { return reinterpret_cast<const unsigned char*>(bytes.data()); }
unsigned char* Raw(std::string& bytes) { return reinterpret_cast<unsigned char*>(bytes.data()); }

std::string Digest(const EVP_MD* kind, std::string_view bytes) {
  std::string digest(std::size_t(EVP_MD_get_size(kind)), '\0');
  if (!EVP_Digest(bytes.data(), bytes.size(), Raw(digest), nullptr, kind, nullptr))
    throw std::runtime_error("the digest is not available");
  return digest;
}

struct CipherEnd {
  void operator()(EVP_CIPHER_CTX* cipher) const { EVP_CIPHER_CTX_free(cipher); }
};
using Cipher = std::unique_ptr<EVP_CIPHER_CTX, CipherEnd>;

// A lost key locks all that was ever sealed. So it lies in two folders, and a player may clear either; what is sealed
// lies in neither of them. Earlier versions kept the copy beside the key.
struct KeyFile {
  Folder folder;
  const char* name;
};
constexpr KeyFile kKeyFile{Folder::Settings, "seal.key"}, kKeyCopy{Folder::Cache, "seal.key"},
    kEarlierCopy{Folder::Settings, "seal.key.copy"};

std::filesystem::path PathOf(const KeyFile& file) { return FolderPath(file.folder) / file.name; }

std::optional<std::string> ReadKey(const KeyFile& file) {
  std::filesystem::path path;
  // Only the path is looked up inside the try. A FileError from reading the key itself goes on to
  // FindKey(), which has to know of it.
  try {
    path = PathOf(file);
  } catch (const FileError&) {
    return {};  // no key lies in a folder that can't even be made
  }
  return ReadOrSetAside(
      path, "key", [](const std::string& key) { return key.size() == kKeySize ? std::optional(key) : std::nullopt; });
}
void SaveKey(const KeyFile& file, const std::string& key) { SaveFile(PathOf(file), key); }

// None when no file has one that fits. As long as one of them can't be read, nobody knows that.
template <class Fits>
std::optional<std::string> FindKey(Fits fits) {
  // The first read error is kept back, because a later file may still hold a key that fits. If
  // none does, it is thrown, so that GetKey() doesn't take an unreadable key for a missing one and
  // make another.
  std::optional<FileError> unread;
  for (const KeyFile& file : {kKeyFile, kKeyCopy, kEarlierCopy}) {
    try {
      if (auto key = ReadKey(file); key && fits(*key)) return key;
    } catch (const FileError& error) {
      if (!unread) unread = error;
    }
  }
  if (unread) throw *unread;
  return {};
}

std::string GetKey() {
  auto key = FindKey([](auto&) { return true; });
  // A new key is saved before anything is sealed with it. This save stands outside the Guard
  // below, so its failure reaches the caller.
  if (!key) SaveKey(kKeyFile, *(key = RandomBytes(kKeySize)));
  for (const KeyFile& file : {kKeyFile, kKeyCopy}) {
    Guard("keeping the key in two folders", [&] {
      // Only a missing key is filled in; a different one that is already there stays.
      if (!ReadKey(file)) SaveKey(file, *key);
    });
  }
  return *key;
}

// Needs at least 29 bytes, which Unseal() checks first; the cuts are at fixed places.
std::optional<std::string> Open(std::string_view sealed, const std::string& key) {
  std::string nonce(sealed.substr(1, kNonceSize)), tag(sealed.substr(1 + kNonceSize, kTagSize));
  std::string_view hidden = sealed.substr(1 + kNonceSize + kTagSize);
  std::string bytes(hidden.size(), '\0');
  Cipher cipher(EVP_CIPHER_CTX_new());
  int size = 0;
  // The tag is handed over before the final step, which compares it. Until then the decrypted
  // bytes are unproven, so they are given out only when all four steps succeed. In this mode the
  // final step writes no bytes, and the tag merely lends it a place.
  bool right = EVP_DecryptInit_ex(cipher.get(), EVP_aes_256_gcm(), nullptr, Raw(key), Raw(nonce)) &&
               EVP_DecryptUpdate(cipher.get(), Raw(bytes), &size, Raw(hidden), int(hidden.size())) &&
               EVP_CIPHER_CTX_ctrl(cipher.get(), EVP_CTRL_GCM_SET_TAG, int(kTagSize), tag.data()) &&
               EVP_DecryptFinal_ex(cipher.get(), Raw(tag), &size) > 0;
  return right ? std::optional(bytes) : std::nullopt;
}

}  // namespace

std::string Md5(std::string_view bytes) { return Digest(EVP_md5(), bytes); }
std::string Sha1(std::string_view bytes) { return Digest(EVP_sha1(), bytes); }

std::string HexText(std::string_view bytes) {
  std::string text;
  // The unsigned type keeps bytes above 127 positive, so that the shift gives an index from 0 to
  // 15: byte 175 becomes "AF".
  for (unsigned char byte : bytes) {
    text += "0123456789ABCDEF"[byte >> 4];
    text += "0123456789ABCDEF"[byte & 15];
  }
  return text;
}

std::string Base64Encode(std::string_view bytes) {
  // Each begun group of 3 bytes takes 4 characters: 4 bytes need 8, and 9 with the NUL, which the
  // resize then cuts off.
  std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0');  // the library ends it with a NUL
  text.resize(std::size_t(EVP_EncodeBlock(Raw(text), Raw(bytes), int(bytes.size()))));
  return text;
}

std::optional<std::string> Base64Decode(std::string_view text) {
  // The library forgives blanks, a missing end and more padding than there can be.
  std::size_t padding = text.size() - std::min(text.find_first_of('='), text.size());
  if (text.size() % 4 != 0 || padding > 2 || !text.ends_with(std::string(padding, '=')) ||
      text.find_first_of(" \t\r\n\v\f-") != text.npos)
    return {};
  std::string bytes(text.size() / 4 * 3, '\0');
  if (EVP_DecodeBlock(Raw(bytes), Raw(text), int(text.size())) < 0) return {};
  // The library gives 3 bytes for each group and zeros for the padding. "QQ==" decodes to 3 bytes,
  // of which the 1 real one stays.
  bytes.resize(bytes.size() - padding);
  return bytes;
}

std::string RandomBytes(std::size_t count) {
  std::string bytes(count, '\0');
  // Failure may be 0 or -1, so only 1 counts as success.
  if (RAND_bytes(Raw(bytes), int(count)) != 1) throw std::runtime_error("no random bytes are available");
  return bytes;
}

std::string Seal(std::string_view bytes) {
  // Each call needs a fresh nonce: GCM loses its protection when one key meets the same nonce
  // twice.
  std::string key = GetKey(), nonce = RandomBytes(kNonceSize), tag(kTagSize, '\0'), hidden(bytes.size(), '\0');
  Cipher cipher(EVP_CIPHER_CTX_new());
  int size = 0;
  if (!EVP_EncryptInit_ex(cipher.get(), EVP_aes_256_gcm(), nullptr, Raw(key), Raw(nonce)) ||
      !EVP_EncryptUpdate(cipher.get(), Raw(hidden), &size, Raw(bytes), int(bytes.size())) ||
      !EVP_EncryptFinal_ex(cipher.get(), Raw(tag), &size) ||
      !EVP_CIPHER_CTX_ctrl(cipher.get(), EVP_CTRL_GCM_GET_TAG, int(kTagSize), tag.data()))
    throw std::runtime_error("can't seal");
  return kSealForm + nonce + tag + hidden;
}

std::optional<std::string> Unseal(std::string_view sealed) {
  // The shortest sealed text has 29 bytes and holds an empty one.
  if (sealed.size() < 1 + kNonceSize + kTagSize || sealed[0] != kSealForm) return {};
  std::optional<std::string> bytes;
  // The test does the work as well: the try that fits leaves its result in bytes, and a failed one
  // empties it again.
  const auto key = FindKey([&](const std::string& found) { return (bytes = Open(sealed, found)).has_value(); });
  if (key) {
    Guard("giving the key back", [&] {
      const auto own = ReadKey(kKeyFile);
      if (own == key) return;
      // A different key in the first place is moved away before the proven one is written there.
      // Seal() takes the first key it finds, so from then on it uses the proven one.
      if (own) SetFileAside(PathOf(kKeyFile), "only the copy of the key fits");
      SaveKey(kKeyFile, *key);
    });
  }
  return bytes;
}

}  // namespace engine
