// Files of the game: the folders of this device, one way to save, and what ships with the game.
//
//   SaveFile(FolderPath(Folder::Private) / "save.json", text);          // all or nothing
//   if (auto text = ReadFile(path)) ...
//   if (auto png = ReadResource("Local/Coin", {".png", ".jpg"})) ...    // finds local/coin.png
#pragma once
#include <filesystem>
#include <initializer_list>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

namespace engine {

struct FileError : std::runtime_error {
  using std::runtime_error::runtime_error;
};

enum class Folder {
  Private,     // saves and credentials
  Persistent,  // other data that must stay
  Cache,       // what can be fetched or made again
  Settings,    // the device's settings and keys
};

// The folder, made when it is missing; only this user may look into it. They lie where the system wants them, or all
// below the folder that LUMORA_HOME names.
std::filesystem::path FolderPath(Folder folder);
// The user's own folder: what HOME names, or else the system's list of users. Throws FileError when there is none.
std::filesystem::path UserFolder();
// Puts another folder in the place of LUMORA_HOME; an empty path gives it back.
void SetHomeFolder(const std::filesystem::path& home);

// The whole file, or none when there is none. One that can't be read throws FileError.
std::optional<std::string> ReadFile(const std::filesystem::path& path);

// Whatever happens in the middle, the path holds the old file or the new one, never a part. Throws FileError, also when
// the folder is missing.
void SaveFile(const std::filesystem::path& path, std::string_view bytes);

// The same for what comes piece by piece. Without a Commit the old file stays.
class FileSaver {
 public:
  explicit FileSaver(std::filesystem::path path);
  ~FileSaver();
  FileSaver(const FileSaver&) = delete;
  FileSaver& operator=(const FileSaver&) = delete;
  void Write(std::string_view bytes);
  void Commit();
  // The same without waiting for the disk, for what can be checked and fetched again: a loss of power may leave a part.
  void CommitUnflushed();

 private:
  std::filesystem::path m_path;
  std::filesystem::path m_beside;
  int m_file = -1;
};

// Waits until all that was written to the file is on the disk.
void FlushFile(const std::filesystem::path& path);

// For a file that turned out to be damaged: renames it to "<name>.damaged" and logs a warning with the reason, so that
// a new one can take its place and nothing is lost.
void SetFileAside(const std::filesystem::path& path, std::string_view reason);

// Reads what nobody could give back, such as a login. Damaged is only what was read and means nothing to `understand`:
// it is set aside, and the answer is empty, as without a file. What can't be read at the moment, for want of rights or
// free handles or by a fault of the disk, may be whole: it stays as it is, and FileError goes to the caller, who must
// not write over it.
template <class Understand>
std::invoke_result_t<Understand, const std::string&> ReadOrSetAside(const std::filesystem::path& path,
                                                                    std::string_view what, Understand understand) {
  const auto bytes = ReadFile(path);
  if (!bytes) return {};
  auto read = understand(*bytes);
  if (!read) SetFileAside(path, "it holds no " + std::string(what));
  return read;
}

// ---------- what ships with the game
// Names are paths below the resource folder and don't regard case. They may come from downloaded tables: one that
// points outside of that folder is simply not found.

// The file of that name with one of the endings, the first that fits; none when there is none.
std::optional<std::filesystem::path> FindResource(std::string_view name,
                                                  std::initializer_list<std::string_view> endings = {""});
std::optional<std::string> ReadResource(std::string_view name, std::initializer_list<std::string_view> endings = {""});
// The names, as they are written on disk and in their order, of all resources whose name starts so.
std::vector<std::string> ListResources(std::string_view start = "");
// Another folder in place of the shipped one, which LUMORA_ASSETS can name as well; an empty path gives it back.
void SetResourceFolder(const std::filesystem::path& folder);

}  // namespace engine
