// The machine and its user's language, as far as the game asks. Facts that can't be found out are empty.
#pragma once
#include <optional>
#include <string>

namespace engine {

struct DeviceFacts {
  std::string manufacturer;   // "LENOVO"
  std::string model;          // "ThinkPad X1 Carbon"
  std::string machine;        // "x86_64"
  std::string systemName;     // "Debian GNU/Linux"
  std::string systemVersion;  // "12"
  std::string id;             // random, made at the first start and kept
  std::string language;       // "en"
  std::string country;        // "US"
  std::string timeZone;       // "Europe/Berlin"
  int utcOffset = 0;          // seconds, without daylight saving: -18000
};
const DeviceFacts& GetDeviceFacts();
void HoldDeviceFacts(std::optional<DeviceFacts> facts);

// The screen. The window's back end keeps the size true and obeys the wishes as far as its system can.
struct Screen {
  static constexpr int kNeverSleeps = -1, kSleepsAsTheSystemWants = -2;
  struct Area {
    int x = 0, y = 0, width = 0, height = 0;
    friend bool operator==(const Area&, const Area&) = default;
  };
  struct Orientations {
    bool portrait = true, portraitUpsideDown = true, landscapeLeft = true, landscapeRight = true;
  };
  int width = 1920, height = 1080;             // pixels
  Area safeArea{0, 0, 1920, 1080};             // free of notches and rounded corners
  int sleepTimeout = kSleepsAsTheSystemWants;  // or seconds
  Orientations allowed;
};
Screen& TheScreen();

}  // namespace engine
