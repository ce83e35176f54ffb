// Prints what the jackpots are worth over a day, on a phone that shows them all the time and on a tablet that was
// started days ago, has a wrong clock and only looks in now and then. Ends with an error if the two ever differ.
#include "kit/JackpotDay.h"

#include "engine/base/Log.h"

int main() {
  engine::SetLogSink([](auto&) {});
  const auto phone = ValuesOverDay({.uptime = 60, .secondsBetweenLooks = 60, .keepsJackpots = true});
  const auto tablet = ValuesOverDay({.uptime = 300'000, .clockError = 3 * 3600, .replyTime = 4});

  fmt::print("for a bet of 1000 coins");
  for (auto& [name, values] : phone) fmt::print("{:>12}: phone{:>12}", name, "tablet");
  int differences = 0;
  for (std::size_t look = 0; look <= 144; ++look) {
    if (look % 6 == 0) fmt::print("\n{:>17}:00   ", look / 6);
    for (auto& [name, values] : phone) {
      differences += values.at(look) != tablet.at(name).at(look);
      if (look % 6 == 0) fmt::print("{:>19}{:>12}", values.at(look), tablet.at(name).at(look));
    }
  }
  fmt::print("\n{} of {} looks differ\n", differences, 145 * phone.size());
  return differences ? 1 : 0;
}
