// A long sound, decoded while it plays: as a whole it would take twenty megabytes.
#pragma once
#include <AL/al.h>
#include <array>
#include <vector>

#include "engine/sound/AudioClip.h"

namespace engine {

class Music {
 public:
  static constexpr int kPiece = 8192;  // samples for each side
  static bool IsOne(const AudioClip& clip) { return clip->length > 10; }

  Music(AudioClip clip, ALuint source);
  ~Music();
  Music(const Music&) = delete;
  // Puts the next pieces behind those that wait to be played. False once all is over.
  bool Feed(bool isLooping);

 private:
  ClipReader m_reader;
  ALuint m_source;                   // of the sound library
  std::array<ALuint, 8> m_pieces{};  // over a second, for frames that are late
  std::vector<ALuint> m_free;
};

}  // namespace engine
