// Gets a bundle, while frames go by: from the game's own files, from what the device has kept, or from the network.
// Where the network fails, another version that the device has kept will do.
//
//   BundleRequest request(address, name, version);
//   if (request.IsDone() && !request.GetError()) Use(request.GetBundle());      // asked once a frame
#pragma once
#include <functional>
#include <future>
#include <optional>

#include "engine/bundles/AssetBundle.h"
#include "engine/platform/WebFetch.h"

namespace engine {

// Names come from outside, and may lead nowhere but into their own folder.
bool IsSafeBundleName(const std::string& name);
bool IsBundleCached(const std::string& name, int version);

class BundleRequest {
 public:
  // "file://" and the name of something shipped, or a web address. What is fetched is kept under its name and version.
  static constexpr std::string_view kShipped = "file://";
  BundleRequest(std::string address, std::string name, int version);

  bool IsDone();  // also moves it on
  const std::optional<std::string>& GetError() const { return m_error; }
  const std::shared_ptr<AssetBundle>& GetBundle() const { return m_bundle; }  // none until it is done
  const std::string& GetAddress() const { return m_address; }
  int GetVersion() const { return m_version; }  // of the bundle
  float GetProgress() const;                    // 1 only when it is open
  std::int64_t GetBytesDownloaded() const;      // 0 when nothing had to be fetched

 private:
  void Open(std::filesystem::path file);
  void Fetch();
  void GiveUpFetching(const std::string& reason);
  void TakeOpened();
  void TryOnDisk(const std::function<void()>& work);

  std::string m_address, m_name;
  int m_wanted, m_version;
  bool m_isShipped, m_isDone = false;
  std::optional<WebFetch> m_fetch;
  std::optional<std::string> m_error;
  std::shared_ptr<AssetBundle> m_bundle;
  std::future<std::shared_ptr<AssetBundle>> m_opening;
};

}  // namespace engine
