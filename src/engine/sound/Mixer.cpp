#include "engine/sound/Mixer.h"

#include <AL/alext.h>
#include <climits>
#include <cmath>
#include <dlfcn.h>
#include <fcntl.h>
#include <unistd.h>

#include "engine/base/Beside.h"
#include "engine/base/Log.h"
#include "engine/platform/Application.h"
#include "engine/scene/World.h"

namespace engine {
namespace {

Mixer* g_mixer = nullptr;

template <class Function>
Function Extension(ALCdevice* device, const char* name) {
  return reinterpret_cast<Function>(alcGetProcAddress(device, name));
}

// The system's sound libraries write to the terminal when a machine has no sound.
template <class Call>
auto Quietly(Call call) {
  int terminal = dup(STDERR_FILENO), nowhere = open("/dev/null", O_WRONLY);
  dup2(nowhere, STDERR_FILENO);
  close(nowhere);
  auto result = call();
  dup2(terminal, STDERR_FILENO);
  close(terminal);
  return result;
}

// Seconds: letters begin at once, and whoever calls ball after ball shouldn't have the music pump.
constexpr float kStepsBack = 0.05f, kReturns = 0.5f;
constexpr double kSearchAgain = 3;  // seconds between two looks for speakers

void SetVoice(ALuint name, const AudioSource& source, bool isLooping, float loudness) {
  float pan = std::clamp(source.GetPan(), -1.f, 1.f);
  // Left and right both move towards one ear, where together they would be louder than before.
  float gain = loudness * std::clamp(source.GetVolume(), 0.f, 1.f) / (1 + 0.414f * std::abs(pan));
  float angles[] = {float(M_PI) * (1 - 2 * pan) / 6, float(M_PI) * (-1 - 2 * pan) / 6};
  alSourcef(name, AL_GAIN, source.IsMuted() ? 0 : gain);
  alSourcef(name, AL_PITCH, std::clamp(source.GetPitch(), 0.01f, 8.f));
  alSourcefv(name, AL_STEREO_ANGLES, angles);
  alSourcei(name, AL_LOOPING, isLooping);
}

}  // namespace

Mixer* Mixer::Find() { return g_mixer; }

Mixer::Mixer(Output output) : m_output(output) {
  if (g_mixer) throw std::logic_error("there is a mixer already");
  m_opening = RunBeside([output] { return Open(output); });
  g_mixer = this;
  World::Get().AddStage(FrameStage::Sound, Bind(this, [this] { OnFrame(); }));
}

Mixer::~Mixer() {
  g_mixer = nullptr;
  if (m_opening.valid()) Guard("sound", [this] { m_library = m_opening.get(); });
  m_voices.clear();
  m_buffers.clear();
  m_library.Close();
  if (!m_search.valid()) return;
  if (ALCdevice* found = m_search.get()) alcCloseDevice(found);
}

// The sound library asks for the system's sound server once. One that has come since is reached through ALSA, which has
// to forget that there was none.
static void LetAlsaLookAgain() {
  void* alsa = dlopen("libasound.so.2", RTLD_LAZY | RTLD_NOLOAD);
  if (!alsa) return;
  if (auto forget = reinterpret_cast<int (*)()>(dlsym(alsa, "snd_config_update_free_global"))) forget();
  dlclose(alsa);
}

ALCdevice* Mixer::FindSpeakers() {
  LetAlsaLookAgain();
  return Quietly([] { return alcOpenDevice(nullptr); });
}

Mixer::Library Mixer::Open(Output output) {
  Library library;
  if (output == Output::Speakers) {
    library.device = FindSpeakers();
    if (library.StartSpeakers()) return library;
    LogInfo("no speakers were found");
    library.Close();
  }
  library.device = Extension<LPALCLOOPBACKOPENDEVICESOFT>(nullptr, "alcLoopbackOpenDeviceSOFT")(nullptr);
  if (!library.Start({ALC_FORMAT_CHANNELS_SOFT, ALC_STEREO_SOFT, ALC_FORMAT_TYPE_SOFT, ALC_FLOAT_SOFT}))
    throw std::runtime_error("the sound library can't mix");
  return library;
}

bool Mixer::Library::Start(std::vector<ALCint> settings) {
  settings.insert(settings.end(), {ALC_HRTF_SOFT, ALC_FALSE, ALC_MAX_AUXILIARY_SENDS, 0, ALC_FREQUENCY, kRate, 0});
  context = alcCreateContext(device, settings.data());
  return context && alcMakeContextCurrent(context);
}

bool Mixer::Library::HasLostSpeakers() const {
  ALCint isConnected = ALC_TRUE;
  if (hasSpeakers) alcGetIntegerv(device, ALC_CONNECTED, 1, &isConnected);
  return !isConnected;
}

void Mixer::Library::Close() {
  alcMakeContextCurrent(nullptr);
  if (context) alcDestroyContext(context);
  if (device) alcCloseDevice(device);
  *this = {};
}

// The system moves the game to another device by itself. It loses all when its sound server ends, and one may come only
// after the game.
void Mixer::FollowSpeakers() {
  if (m_library.HasLostSpeakers()) {
    LogInfo("the speakers are gone");
    return MoveTo(nullptr);
  }
  if (m_library.hasSpeakers || m_output == Output::None) return;
  if (m_search.valid()) {
    if (m_search.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return;
    if (ALCdevice* found = m_search.get()) MoveTo(found);
  } else if (RealTime() >= m_nextSearch) {
    m_nextSearch = RealTime() + kSearchAgain;
    m_search = RunBeside(FindSpeakers);
  }
}

// What loops begins anew there; the rest would come too late.
void Mixer::MoveTo(ALCdevice* speakers) {
  std::erase_if(m_voices, [](const Voice& voice) { return voice.sounding && !voice.IsLooping(); });
  for (Voice& voice : m_voices) voice.music = nullptr, voice.sounding = {};
  for (auto& [clip, buffer] : m_buffers) buffer.samples = {};
  m_library.Close();
  m_library.device = speakers;
  if (m_library.StartSpeakers()) return;
  m_library.Close();
  m_library = Open(Output::None);
}

void Mixer::SetPaused(bool paused) {
  if (std::exchange(m_paused, paused) == paused || !m_library.hasSpeakers) return;
  const char* name = paused ? "alcDevicePauseSOFT" : "alcDeviceResumeSOFT";
  if (auto call = Extension<LPALCDEVICEPAUSESOFT>(m_library.device, name)) call(m_library.device);
}

// ---------- what is played

void Mixer::Play(AudioSource& source, const AudioClip& clip, float delay) {
  std::erase_if(m_voices, [&](Voice& voice) { return !voice.once && voice.source == &source; });
  Add({&source, clip, World::Get().GetTime() + delay, false, {}});
}

void Mixer::PlayOnce(AudioSource& source, const AudioClip& clip) {
  Add({&source, clip, World::Get().GetTime(), true, {}});
}

void Mixer::Stop(AudioSource& source) {
  std::erase_if(m_voices, [&](Voice& voice) { return voice.source == &source; });
}

void Mixer::Add(Voice voice) {
  if (!voice.clip) return;
  // Twenty cells that chime together would be twenty times as loud.
  auto isSame = [&](const Voice& own) {
    return own.source && own.clip == voice.clip && !own.IsLooping() && std::abs(own.at - voice.at) < kTogether;
  };
  if (!voice.IsLooping() && std::ranges::any_of(m_voices, isSame)) return;
  if (!Music::IsOne(voice.clip)) Decode(voice.clip);  // so that it is ready soon
  m_voices.push_back(std::move(voice));
  if (m_voices.size() <= kMaxVoices) return;
  m_voices.erase(std::ranges::max_element(m_voices, {}, [](const Voice& own) {
    return std::pair(own.source ? own.source->GetPriority() : INT_MAX, !own.IsLooping());
  }));
}

Mixer::Buffer& Mixer::Decode(const AudioClip& clip) {
  Buffer& buffer = m_buffers[clip];
  if (!buffer.samples && !buffer.decoding.valid())
    buffer.decoding = RunBeside([clip] { return DecodeClip(*clip.operator->()); });
  return buffer;
}

ALuint Mixer::FindBuffer(const AudioClip& clip) {
  Buffer& buffer = Decode(clip);
  if (buffer.samples) return buffer.samples;
  if (buffer.decoding.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return 0;
  Samples decoded = buffer.decoding.get();
  alGenBuffers(1, buffer.samples.Receive());
  alBufferData(buffer.samples, AL_FORMAT_STEREO16, decoded.values.data(),
               ALsizei(decoded.values.size() * sizeof(short)), decoded.rate);
  return buffer.samples;
}

void Mixer::WaitForClips() {
  for (auto& [clip, buffer] : m_buffers)
    if (buffer.decoding.valid()) buffer.decoding.wait();
}

// ---------- the frame

void Mixer::OnFrame() {
  if (m_opening.valid()) m_library = m_opening.get();  // the first frame is on the screen by now
  m_mix.clear();
  if (m_paused) return;
  FollowSpeakers();
  GiveWayToSpeech();
  std::erase_if(m_voices, [&](Voice& voice) { return !Advance(voice); });
  if (!m_library.hasSpeakers) MixInSilence();
}

void Mixer::GiveWayToSpeech() {
  const bool isSpoken = std::ranges::any_of(m_voices, [](const Voice& voice) {
    return voice.sounding && voice.source && voice.source->IsSpeaking() && !voice.source->IsMuted();
  });
  const float change = (1 - kBehindSpeech) * World::Get().GetFrameTime();
  m_behind = std::clamp(m_behind + (isSpoken ? -change / kStepsBack : change / kReturns), kBehindSpeech, 1.f);
}

bool Mixer::Advance(Voice& voice) {
  if (!voice.source || !voice.source->IsRunning()) return false;
  if (!voice.sounding && !Begin(voice)) return true;
  SetVoice(voice.sounding, *voice.source, voice.IsLooping() && !voice.music, voice.source->IsSpeaking() ? 1 : m_behind);
  if (voice.music) return voice.music->Feed(voice.IsLooping());
  ALint state = 0;
  alGetSourcei(voice.sounding, AL_SOURCE_STATE, &state);
  if (state == AL_INITIAL) alSourcePlay(voice.sounding);
  return state != AL_STOPPED;
}

// False while it isn't ready, or not yet due.
bool Mixer::Begin(Voice& voice) {
  const bool isMusic = Music::IsOne(voice.clip);
  const ALuint buffer = isMusic ? 0 : FindBuffer(voice.clip);
  if ((!buffer && !isMusic) || World::Get().GetTime() < voice.at) return false;
  alGenSources(1, voice.sounding.Receive());
  isMusic ? void(voice.music = std::make_unique<Music>(voice.clip, voice.sounding))
          : alSourcei(voice.sounding, AL_BUFFER, ALint(buffer));
  return true;
}

void Mixer::MixInSilence() {
  // A test may let an hour pass in one frame; after a minute all sounds are over or repeat themselves.
  m_samplesOwed += std::min(World::Get().GetFrameTime(), 60.f) * double(kRate);
  auto samples = std::size_t(m_samplesOwed);
  m_samplesOwed -= double(samples);
  m_mix.resize(samples * 2);
  static auto render = Extension<LPALCRENDERSAMPLESSOFT>(m_library.device, "alcRenderSamplesSOFT");
  for (std::size_t at = 0; at < samples; at += Music::kPiece) {
    for (Voice& voice : m_voices)
      if (at > 0 && voice.music) voice.music->Feed(voice.IsLooping());
    render(m_library.device, m_mix.data() + 2 * at, ALCsizei(std::min<std::size_t>(Music::kPiece, samples - at)));
  }
}

}  // namespace engine
