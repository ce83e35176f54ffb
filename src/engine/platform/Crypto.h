// Digests, Base64, and storage that only this program can read. Bytes travel in std::string.
#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace engine {

std::string Md5(std::string_view bytes);      // 16 bytes
std::string Sha1(std::string_view bytes);     // 20 bytes
std::string HexText(std::string_view bytes);  // in capitals
std::string Base64Encode(std::string_view bytes);
std::optional<std::string> Base64Decode(std::string_view text);  // none when it isn't standard Base64

std::string RandomBytes(std::size_t count);

// Protected storage: what is sealed can be read only with a key that lies in Folder::Settings, with a copy in
// Folder::Cache, for this user alone. So a copied save folder gives no login away, and a changed byte is noticed.
// Both throw FileError while the key can't be read.
std::string Seal(std::string_view bytes);
std::optional<std::string> Unseal(std::string_view sealed);  // none when it was changed or sealed with another key

}  // namespace engine
