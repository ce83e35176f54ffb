// The inbox with a thousand messages at 1280 x 720: opening it, and scrolling down to the last one and back.
#include <chrono>
#include <cstdio>

#include "FrameTimes.h"
#include "accounts/inbox/PlatformInbox.h"
#include "engine/base/DateTime.h"
#include "engine/base/Log.h"
#include "engine/ui/ScrollView.h"
#include "kit/ScreenGame.h"

// Measures how long the inbox takes from its query until the first row is there, then how smoothly
// its list scrolls. MakeMessages writes the services' answer: every third message, 334 of a
// thousand, has a prize, whose data is JSON kept as text inside the JSON. The query goes out
// before it is answered, and the scene is loaded after that. Scrolling is timed only once the
// display reports draw calls, so the wait for the first pictures stays out of it.
static std::string MakeMessages(int count) {
  engine::JsonValue messages = engine::JsonValue::array();
  for (int i = 0; i < count; ++i) {
    const bool hasPrize = i % 3 == 0;
    messages.push_back({{"id", std::to_string(i)},
                        {"subject", "Message " + std::to_string(i)},
                        {"text", "Good luck on your next round!"},
                        {"type", hasPrize ? "inbox_reward_message" : ""},
                        {"data", hasPrize ? R"({"item": "coins", "qty": 1500})" : ""},
                        {"ttl", 86400},
                        {"created_at", engine::DateTime::FromUnix(RealGame::kServerTime).ToIso()}});
  }
  return engine::JsonText({{"messages", messages}});
}

int main() {
  // Writes each line out as it ends, even into a pipe, so that results show while the rest still
  // runs.
  std::setvbuf(stdout, nullptr, _IOLBF, 0);
  engine::SetLogSink([](const engine::LogLine&) {});
  ScreenGame game;
  engine::Display display({.width = 1280, .height = 720, .loadsAhead = true});
  using Clock = std::chrono::steady_clock;
  // Real time rather than the game's, and it includes making the thousand messages.
  const auto start = Clock::now();
  game->m_platformInbox->QueryData();
  game.Answer("/messages", MakeMessages(1000));
  game->m_sceneManager->LoadScene("Inbox");
  while (!game.Find("List/View/Rows/Message")) game.Pass(0.01f);
  std::printf("open after %.0f ms (budget: 1000)\n",
              std::chrono::duration<double, std::milli>(Clock::now() - start).count());
  game.Pass(1);
  while (!display.GetDrawCalls()) FrameTimes().MeasureInTime([&] { game.Pass(0.01f); });  // its pictures are on the way

  std::puts("ms a frame              median  99 of 100  longest  draw calls");
  // `place` gets the share of the way, from 0 to 59 / 60 with 60 frames, and returns the height in
  // the list, where 1 is the top.
  const auto scroll = [&](const char* what, int frames, const auto& place) {
    FrameTimes times;
    for (int i = 0; i < frames; ++i) {
      times.MeasureInTime([&] {
        game.Find("List")->Get<engine::ScrollView>()->SetNormalizedPosition({0, place(float(i) / float(frames))});
        game.Pass(0.01f);
      });
    }
    std::printf("%-22s%8.1f%11.1f%9.1f%12d\n", what, times.At(0.5), times.At(0.99), times.At(1), times.GetDrawCalls());
  };
  // Jumps to the end in the first frame and stays; the other 59 show what the jump leaves to do.
  scroll("down to the last one", 60, [](float) { return 0.f; });
  // Climbs evenly and stops at 59 / 60, just short of the top.
  scroll("back to the first", 60, [](float way) { return way; });
  std::puts("Budget on four cores: 99 of 100 below 8 ms, none over 30 ms, 40 draw calls.");
}
