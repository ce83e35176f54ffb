/*
 * Gathers facts about the machine from system files, uname() and environment variables, once, when
 * GetDeviceFacts() first needs them. Held facts go first, and while they are held the machine
 * isn't read. The screen is a single shared object that its users change directly.
 */
#include "engine/platform/Device.h"

#include <cstdlib>
#include <ctime>
#include <sys/utsname.h>

#include "engine/base/Guid.h"
#include "engine/base/Log.h"
#include "engine/platform/Files.h"
#include "engine/platform/SaveLater.h"

namespace engine {

namespace {

std::optional<DeviceFacts> g_held;
Screen g_screen;

std::string FirstLine(const std::filesystem::path& path) {
  std::string text;
  Guard("a fact about this device", [&] { text = ReadFile(path).value_or(""); });
  return text.substr(0, text.find('\n'));
}

// From lines like: VERSION_ID="12"
std::string SystemFact(const std::string& name) {
  // The newline in front lets the first line match like the others, and keeps NAME from matching
  // inside PRETTY_NAME.
  std::string text = "\n" + ReadFile("/etc/os-release").value_or("");
  auto start = text.find("\n" + name + "=");
  if (start == text.npos) return "";
  // Skips the newline, the name and the equals sign: 12 characters for VERSION_ID.
  start += name.size() + 2;
  std::string value = text.substr(start, text.find('\n', start) - start);
  return value.size() > 1 && value.front() == '"' ? value.substr(1, value.size() - 2) : value;
}

// "en_US.UTF-8" by the first variable that says something; "C" and "POSIX" say nothing.
void ReadLanguage(DeviceFacts& facts) {
  for (const char* name : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
    const char* value = std::getenv(name);
    std::string locale = value ? value : "";
    if (locale.empty()) continue;
    // Cut before the comparison, so that "C.UTF-8" counts as "C" too. "en_US.UTF-8" becomes
    // "en_US", then "en" and "US".
    locale = locale.substr(0, locale.find_first_of(".@"));
    if (locale == "C" || locale == "POSIX") return;
    facts.language = locale.substr(0, locale.find('_'));
    if (locale.size() > facts.language.size()) facts.country = locale.substr(facts.language.size() + 1);
    return;
  }
}

std::string TimeZoneName() {
  const char* named = std::getenv("TZ");
  // A colon may stand before the zone's name and isn't part of it. An empty TZ counts as none.
  if (named && *named) return named[0] == ':' ? named + 1 : named;
  std::error_code error;
  std::string target = std::filesystem::read_symlink("/etc/localtime", error).string();
  auto start = target.find("zoneinfo/");
  // The link usually leads to a path such as /usr/share/zoneinfo/Europe/Berlin, and the 9 skips
  // "zoneinfo/". If it can't be read, the target is empty and the text file is asked.
  return start == target.npos ? FirstLine("/etc/timezone") : target.substr(start + 9);
}

std::string DeviceId() {
  const auto path = FolderPath(Folder::Settings) / "device-id";
  std::optional<std::string> known;
  const bool isRead = Guard("the name of this device", [&] {
    known = ReadOrSetAside(path, "name of a device", [](const std::string& text) {
      const auto name = text.substr(0, text.find('\n'));
      return name.empty() ? std::nullopt : std::optional(name);
    });
  });
  // From here on no usable name was found, either because there is none or because reading failed;
  // isRead tells which.
  if (known) return *known;
  const std::string made = NewGuid();
  if (isRead) KeepLater([path, made] { SaveFile(path, made); });  // otherwise the next start may read the old one
  return made;
}

DeviceFacts ReadFacts() {
  DeviceFacts facts;
  facts.manufacturer = FirstLine("/sys/class/dmi/id/sys_vendor");
  facts.model = FirstLine("/sys/class/dmi/id/product_name");
  utsname system;
  if (uname(&system) == 0) {
    facts.machine = system.machine;
    facts.systemName = system.sysname;
    facts.systemVersion = system.release;
  }
  if (auto name = SystemFact("NAME"); !name.empty()) facts.systemName = name;
  if (auto version = SystemFact("VERSION_ID"); !version.empty()) facts.systemVersion = version;
  Guard("the name of this device", [&] { facts.id = DeviceId(); });
  ReadLanguage(facts);
  tzset();
  facts.timeZone = TimeZoneName();
  // The system counts seconds west of Greenwich, so the sign is turned: 18000 for New York becomes
  // -18000. tzset() must have run before, as it fills in this variable.
  facts.utcOffset = int(-timezone);
  return facts;
}

}  // namespace

const DeviceFacts& GetDeviceFacts() {
  // This reference points into g_held, so it shouldn't be kept beyond the next HoldDeviceFacts().
  if (g_held) return *g_held;
  static const DeviceFacts facts = ReadFacts();
  return facts;
}
void HoldDeviceFacts(std::optional<DeviceFacts> facts) { g_held = std::move(facts); }

Screen& TheScreen() { return g_screen; }

}  // namespace engine
