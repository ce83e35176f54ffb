// What this installation is called in events: a random id, made at the first start and kept in a file.
#pragma once
#include <filesystem>
#include <optional>
#include <string>

namespace Tallix {

class TallixDeviceId {
 public:
  static std::filesystem::path SavePath();
  const std::string& Obtain();  // whatever happens to the file, there is an id

 private:
  void Load();
  void Save() const;
  std::optional<std::string> m_deviceID;
};

}  // namespace Tallix
