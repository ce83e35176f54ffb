/*
 * Drives MainLoop a frame at a time on top of SDL and checks that clipboard, screen saver, close
 * requests and the escape key pass between the two. Input, screen setting, close guard and quit
 * request are reached globally and not through the loop, so the tests put them back for the next
 * one.
 */
#include <SDL_clipboard.h>
#include <SDL_events.h>
#include <SDL_video.h>
#include <gtest/gtest.h>

#include "engine/app/MainLoop.h"
#include "engine/platform/Application.h"
#include "engine/platform/Device.h"
#include "engine/ui/Input.h"

using namespace engine;

TEST(MainLoopTest, SharesTextsWithOtherPrograms) {
  MainLoop loop({.display = Display::Options()});
  SDL_SetClipboardText("from elsewhere");
  EXPECT_EQ(Input::Get().GetClipboardText(), "from elsewhere");
  Input::Get().SetClipboardText("from the game");
  char* text = SDL_GetClipboardText();
  EXPECT_STREQ(text, "from the game");
  // The text is allocated by SDL and belongs to the caller, so SDL_free must release it.
  SDL_free(text);
  Input::Get().Reset();
}

TEST(MainLoopTest, LetsTheScreenSleepUnlessASceneKeepsItAwake) {
  MainLoop loop({.display = Display::Options()});
  for (int wish : {Screen::kSleepsAsTheSystemWants, Screen::kNeverSleeps, Screen::kSleepsAsTheSystemWants}) {
    TheScreen().sleepTimeout = wish;
    loop.RunFrame();
    EXPECT_EQ(SDL_IsScreenSaverEnabled() == SDL_TRUE, wish == Screen::kSleepsAsTheSystemWants);
  }
}

TEST(MainLoopTest, AsksWhoeverClosesTheWindowAndObeysTheSystem) {
  MainLoop loop({.display = Display::Options(), .heldFrameTime = 0.02f});
  int questions = 0;
  // Holds back the first attempt only; the second question returns false and lets the window
  // close.
  SetCloseGuard([&] { return ++questions == 1; });
  const auto ends = [&](Uint32 type) {
    SDL_Event event{};
    event.type = type;
    event.window.event = SDL_WINDOWEVENT_CLOSE;
    SDL_PushEvent(&event);
    loop.RunFrame();
    const bool ends = IsQuitRequested();
    // The request would otherwise still stand when the next call looks.
    ForgetQuitRequest();
    return ends;
  };
  EXPECT_FALSE(ends(SDL_WINDOWEVENT));
  EXPECT_TRUE(ends(SDL_WINDOWEVENT)) << "he insists";
  questions = 0;
  EXPECT_TRUE(ends(SDL_QUIT));
  EXPECT_EQ(questions, 0) << "a system that shuts down doesn't wait for an answer";
  SetCloseGuard({});
}

TEST(MainLoopTest, TakesAHeldBackKeyAsOnePress) {
  MainLoop loop({.display = Display::Options(), .heldFrameTime = 0.02f});
  std::string presses;
  for (Uint8 repeat : {0, 1, 1, 0}) {
    SDL_Event event{};
    event.type = SDL_KEYDOWN;
    event.key.keysym.sym = SDLK_ESCAPE;
    // Nonzero marks a key that is being held; the last 0 is a new press and counts again.
    event.key.repeat = repeat;
    SDL_PushEvent(&event);
    loop.RunFrame();
    presses += Input::Get().WentBackDown() ? "x" : "-";
  }
  EXPECT_EQ(presses, "x--x");
  Input::Get().Reset();
}
