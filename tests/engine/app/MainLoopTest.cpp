#include <SDL_clipboard.h>
#include <gtest/gtest.h>

#include "engine/app/MainLoop.h"
#include "engine/ui/Input.h"

using namespace engine;

TEST(MainLoopTest, SharesTextsWithOtherPrograms) {
  MainLoop loop({.display = Display::Options()});
  SDL_SetClipboardText("from elsewhere");
  EXPECT_EQ(Input::Get().GetClipboardText(), "from elsewhere");
  Input::Get().SetClipboardText("from the game");
  char* text = SDL_GetClipboardText();
  EXPECT_STREQ(text, "from the game");
  SDL_free(text);
  Input::Get().Reset();
}
