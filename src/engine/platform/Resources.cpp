/*
 * Walks the resource folder once, on the first question, and answers all later ones from the index
 * in memory. FindResource and ListResources search its lower-case keys and answer with the
 * spelling on disk. SetResourceFolder drops the index, so that the next question builds another.
 */
#include <cstdlib>
#include <map>
#include <mutex>

#include "engine/base/Letters.h"
#include "engine/base/Log.h"
#include "engine/platform/Files.h"

namespace engine {
namespace fs = std::filesystem;

namespace {

// All that ships, by its name in lower case. It holds only what lies below the folder, so no name leads out of it.
struct Shipped {
  explicit Shipped(const fs::path& folder) {
    std::error_code error;
    for (auto& entry : fs::recursive_directory_iterator(folder, error)) {
      if (!entry.is_regular_file()) continue;
      const std::string name = entry.path().lexically_relative(folder).generic_string();
      // Of two files whose names differ only in case, the one visited later replaces the other.
      names[ToLower(name)] = name;
    }
    if (error) LogError("can't read the resources in {}: {}", folder.string(), error.message());
    root = folder;
  }
  fs::path root;
  std::map<std::string, std::string> names;  // thousands: paths would take a megabyte
};

fs::path g_folder;
std::optional<Shipped> g_shipped;

Shipped& GetShipped() {
  static std::mutex s_mutex;  // pictures are read on threads of their own
  std::lock_guard lock(s_mutex);
  if (!g_shipped) {
    const char* named = std::getenv("LUMORA_ASSETS");
    g_shipped.emplace(!g_folder.empty() ? g_folder : named ? fs::path(named) : fs::path(LUMORA_ASSETS_FOLDER));
  }
  return *g_shipped;
}

}  // namespace

std::optional<fs::path> FindResource(std::string_view name, std::initializer_list<std::string_view> endings) {
  auto& shipped = GetShipped();
  std::string lower = ToLower(name);
  // "Local/Coin" with {".png", ".jpg"} looks for "local/coin.png", then "local/coin.jpg". Endings
  // are taken as they stand, so only lower-case ones can match.
  for (auto ending : endings)
    if (auto found = shipped.names.find(lower + std::string(ending)); found != shipped.names.end())
      return shipped.root / found->second;
  return {};
}

std::optional<std::string> ReadResource(std::string_view name, std::initializer_list<std::string_view> endings) {
  auto path = FindResource(name, endings);
  return path ? ReadFile(*path) : std::nullopt;
}

std::vector<std::string> ListResources(std::string_view start) {
  auto& shipped = GetShipped();
  std::string lower = ToLower(start);
  std::vector<std::string> names;
  // The keys are sorted, so all with this start stand in a row; an empty start takes in
  // everything.
  for (auto place = shipped.names.lower_bound(lower); place != shipped.names.end() && place->first.starts_with(lower);
       ++place)
    names.push_back(place->second);
  return names;
}

void SetResourceFolder(const fs::path& folder) {
  g_folder = folder;
  // No other thread may be in a lookup now: it holds a reference into the index that ends here.
  g_shipped.reset();
}

}  // namespace engine
