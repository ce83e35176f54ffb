// Runs the game: hands the system's events on, steps the world once a frame, and ends when somebody asked for it.
#pragma once
#include <memory>
#include <optional>

#include "engine/card/Display.h"
#include "engine/platform/OnlyCopy.h"
#include "engine/scene/World.h"
#include "engine/sound/Mixer.h"

union SDL_Event;

namespace engine {

class MainLoop {
 public:
  struct Options {
    std::optional<Display::Options> display;  // none: nothing is drawn; only a window is heard
    // Seconds that each frame takes for the game, whatever the clock says; 0: as long as it really took.
    float heldFrameTime = 0;
    OnlyCopy* copy = nullptr;  // when another copy calls it, the window comes forward
  };
  explicit MainLoop(const Options& options);
  ~MainLoop();

  World& GetWorld() { return m_world; }
  Display* GetDisplay() { return m_display.get(); }

  void Run();           // until somebody asks to quit
  void RunFrame();      // and what was to happen after it
  void WaitForFrame();  // until the next one is due

 private:
  void TakeEvents();
  void ShowCaret();
  void Take(const SDL_Event& event);
  void SetPaused(bool paused);

  std::unique_ptr<Display> m_display;
  World m_world;
  Mixer m_mixer;
  float m_heldFrameTime;
  OnlyCopy* m_copy;
  double m_lastFrame;
  bool m_paused = false;
  Vec2 m_caret;
};

}  // namespace engine
