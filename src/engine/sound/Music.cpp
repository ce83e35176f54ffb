/*
 * Streams a clip through eight buffers that go round between m_free and the source's queue. Feed
 * has to be called again and again, and the source must outlive this object.
 */
#include "engine/sound/Music.h"

namespace engine {

Music::Music(AudioClip clip, ALuint source) : m_reader(std::move(clip)), m_source(source) {
  alGenBuffers(ALsizei(m_pieces.size()), m_pieces.data());
  m_free.assign(m_pieces.begin(), m_pieces.end());
}

Music::~Music() {
  // A buffer can't be deleted while a source holds it, so the source stops and lets go first.
  alSourceStop(m_source);
  alSourcei(m_source, AL_BUFFER, 0);
  alDeleteBuffers(ALsizei(m_pieces.size()), m_pieces.data());
}

bool Music::Feed(bool isLooping) {
  ALint played = 0;
  alGetSourcei(m_source, AL_BUFFERS_PROCESSED, &played);
  m_free.resize(m_free.size() + std::size_t(played));
  alSourceUnqueueBuffers(m_source, played, m_free.data() + m_free.size() - played);

  constexpr int kAtOnce = 2;  // more would make a frame late
  for (int i = 0; i < kAtOnce && !m_free.empty(); ++i) {
    const Samples next = m_reader.Read(kPiece, isLooping);
    if (next.values.empty()) break;
    alBufferData(m_free.back(), AL_FORMAT_STEREO16, next.values.data(), ALsizei(next.values.size() * sizeof(short)),
                 next.rate);
    alSourceQueueBuffers(m_source, 1, &m_free.back());
    m_free.pop_back();
  }
  ALint state = 0;
  alGetSourcei(m_source, AL_SOURCE_STATE, &state);
  const bool isWaiting = m_free.size() < m_pieces.size();
  // Also starts a source again that ran dry because a frame came late.
  if (isWaiting && state != AL_PLAYING) alSourcePlay(m_source);
  return isWaiting;
}

}  // namespace engine
