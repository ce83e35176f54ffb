// Lets the AudioSources be heard. Made after the world and gone before it; a game without one is silent.
#pragma once
#include <AL/al.h>
#include <AL/alc.h>
#include <future>
#include <map>
#include <span>
#include <vector>

#include "engine/sound/AudioSource.h"
#include "engine/sound/Music.h"

namespace engine {

class Mixer : public Living {
 public:
  static constexpr int kRate = 44100;
  static constexpr std::size_t kMaxVoices = 64;
  static constexpr double kTogether = 0.03;     // seconds within which a clip that is asked for again is heard once
  static constexpr float kBehindSpeech = 0.4f;  // how loud all else is while somebody speaks
  enum class Output {
    Speakers,  // None while there are none; they may come and go
    None,      // mixes as much as the frames last, for nobody
  };
  explicit Mixer(Output output);
  ~Mixer() override;
  static Mixer* Find();  // the one there is, if any

  void SetPaused(bool paused);  // while nobody sees the game

  // What the sources ask for; heard from the end of the frame.
  void Play(AudioSource& source, const AudioClip& clip, float delay);
  void PlayOnce(AudioSource& source, const AudioClip& clip);
  void Stop(AudioSource& source);

  // For tests: waits until all that is played is decoded, and gives what the last frame mixed for nobody, left and
  // right in turn.
  void WaitForClips();
  std::span<const float> GetLastMix() const { return m_mix; }

 private:
  // A source or a buffer of the sound library, deleted with this; none is 0.
  template <void (*Delete)(ALsizei, const ALuint*)>
  class Owned {
   public:
    Owned() = default;
    Owned(Owned&& other) noexcept : m_name(std::exchange(other.m_name, 0)) {}
    Owned& operator=(Owned other) noexcept { return std::swap(m_name, other.m_name), *this; }
    ~Owned() {
      if (m_name) Delete(1, &m_name);
    }
    ALuint* Receive() { return &m_name; }
    operator ALuint() const { return m_name; }

   private:
    ALuint m_name = 0;
  };
  struct Voice {
    Handle<AudioSource> source;
    AudioClip clip;
    double at;  // the game's time at which it starts
    bool once;
    Owned<alDeleteSources> sounding;
    std::unique_ptr<Music> music;  // where it is one
    bool IsLooping() const { return !once && source && source->IsLooping(); }
  };
  struct Buffer {
    std::future<Samples> decoding;
    Owned<alDeleteBuffers> samples;
  };
  // The sound library, which takes its time to begin.
  struct Library {
    ALCdevice* device = nullptr;
    ALCcontext* context = nullptr;
    bool hasSpeakers = false;
    bool Start(std::vector<ALCint> settings);
    bool StartSpeakers() { return hasSpeakers = device && Start({}); }
    bool HasLostSpeakers() const;
    void Close();
  };
  static Library Open(Output output);
  static ALCdevice* FindSpeakers();
  void FollowSpeakers();
  void MoveTo(ALCdevice* speakers);  // none: on in silence
  void Add(Voice voice);
  void OnFrame();
  void GiveWayToSpeech();
  bool Advance(Voice& voice);  // false when it is over
  bool Begin(Voice& voice);
  Buffer& Decode(const AudioClip& clip);
  ALuint FindBuffer(const AudioClip& clip);  // none while it isn't ready
  void MixInSilence();

  const Output m_output;
  std::future<Library> m_opening;
  Library m_library;
  std::future<ALCdevice*> m_search;  // for speakers, while there are none
  double m_nextSearch = 0;
  bool m_paused = false;
  std::vector<Voice> m_voices;
  std::map<AudioClip, Buffer> m_buffers;
  float m_behind = 1;  // the loudness of what doesn't speak
  std::vector<float> m_mix;
  double m_samplesOwed = 0;
};

}  // namespace engine
