// What the game holds at one moment.
#pragma once
#include <fmt/format.h>
#include <malloc.h>
#include <sqlite3.h>

#include "engine/sound/AudioSource.h"
#include "screens/play/Player.h"

#if defined(__SANITIZE_ADDRESS__)
// GCC defines a macro for the sanitizer, while Clang has to be asked with __has_feature. That
// question stands in an #if of its own because a compiler without it couldn't read the line.
#define COUNTS_BY_SANITIZER 1
#elif defined(__has_feature)
#if __has_feature(address_sanitizer)
#define COUNTS_BY_SANITIZER 1
#endif
#endif
#ifdef COUNTS_BY_SANITIZER
#include <sanitizer/allocator_interface.h>
#endif

struct Footprint {
  std::size_t objects, sounds, kilobytes;
  std::string names;  // of what sounds

  static Footprint Measure(Player& player) {
    std::size_t sounds = 0;
    std::string names;
    // Without a holder there are no sounds, and the names stay empty.
    if (auto* holder = player.world.Find("Vexo_AudioObjects")) {
      sounds = std::size_t(holder->GetChildCount());
      for (int i = 0; i < holder->GetChildCount(); ++i) names += " " + holder->GetChild(i)->GetName();
    }
#ifdef COUNTS_BY_SANITIZER
    // The sanitizer brings its own allocator, so the C library's figures would miss what the game
    // holds.
    const std::size_t bytes = __sanitizer_get_current_allocated_bytes();
#else
    const std::size_t bytes = mallinfo2().uordblks;
#endif
    // The services store ever more, and live in this process, too.
    return {player.world.GetAllObjects().size(), sounds, (bytes - std::size_t(sqlite3_memory_used())) / 1024, names};
  }
  std::string Text() const {
    return fmt::format("{} objects, {} of them sounds ({} ), {} KB on the heap", objects, sounds, names, kilobytes);
  }
};
