// What players hear of a round on fifteen cards: its highest peak, how loud the music, the effects and the caller of
// balls are, and for how much of his time he is understood. The same round is played for each of them, the others
// muted. The caller is always there, since all else gives way to him, and is then taken out again. With a folder's name
// it also keeps what was heard there: all.wav, effects.wav, music.wav, caller.wav.
#include <algorithm>
#include <cmath>
#include <cstdio>
#include <filesystem>
#include <set>
#include <sndfile.h>

#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/platform/Files.h"
#include "engine/sound/Mixer.h"
#include "kit/ScreenGame.h"
#include "ui/sound/LMSoundController.h"

namespace {

using Samples = std::vector<float>;  // left and right in turn
constexpr std::size_t kMoment = engine::Mixer::kRate / 20 * 2;
constexpr double kSilence = -60, kClear = 3;  // dB; the caller is clear when he is so much louder than all else

double ToDecibel(double value) { return 20 * std::log10(std::max(value, 1e-6)); }

// Decodes all effects and calls beforehand, so that they start in the same frame each time the round is played.
void Prepare(engine::Mixer& mixer) {
  auto* source = engine::Object::Make("source")->Add<engine::AudioSource>();
  const auto sounds = engine::FindResource("sound/effects/daub", {".ogg"})->parent_path().parent_path();
  for (const char* folder : {"effects", "caller/en"})
    for (auto& file : std::filesystem::directory_iterator(sounds / folder)) source->PlayOnce(engine::LoadClip(file));
  source->Stop();
  mixer.WaitForClips();
}

Samples PlayRound(std::set<SoundCategory> heard) {
  engine::SeededRandom random(7);
  engine::SetTheRandom(&random);
  ScreenGame game;
  engine::Mixer mixer(engine::Mixer::Output::None);
  Prepare(mixer);
  for (auto category : {SoundCategory::SFX, SoundCategory::BGM, SoundCategory::BingoCaller})
    game->audioController->SetCategoryMuted(category, !heard.contains(category));
  game.ReachLevel(40);
  game.Choose("magma_peak");
  auto& config = *game->m_gameLogicConfig;
  config.SetRoundData(2, 8);
  config.bingoRates = {0, 0.4f, 0.3f, 0.3f};
  game->m_sceneManager->LoadScene("Game");
  game.Pass(0.5f);
  Samples sound;
  while (game.Scene() == "Game") {
    game.Pass(0.01f);
    mixer.WaitForClips();
    sound.insert(sound.end(), mixer.GetLastMix().begin(), mixer.GetLastMix().end());
  }
  engine::SetTheRandom(nullptr);
  return sound;
}

// The loudness of each twentieth of a second, in dB, of what speech is made of: neither deep nor very high tones.
std::vector<double> Loudness(const Samples& sound) {
  std::vector<double> moments;
  double deep[2] = {}, smooth[2] = {}, sum = 0;
  for (std::size_t i = 0; i < sound.size(); ++i) {
    const auto side = i % 2;
    smooth[side] += 0.43 * (sound[i] - smooth[side]);   // below 4000 Hz
    deep[side] += 0.042 * (smooth[side] - deep[side]);  // below 300 Hz
    sum += std::pow(smooth[side] - deep[side], 2);
    if ((i + 1) % kMoment) continue;
    moments.push_back(ToDecibel(std::sqrt(sum / kMoment)));
    sum = 0;
  }
  return moments;
}

double Peak(const Samples& sound) {
  float peak = 0;
  for (float value : sound) peak = std::max(peak, std::abs(value));
  return ToDecibel(peak);
}

void Report(const char* name, const Samples& sound) {
  double sum = 0, loudest = kSilence;
  int heard = 0;
  const auto moments = Loudness(sound);
  for (double moment : moments) {
    if (moment < kSilence) continue;
    sum += std::pow(10, moment / 10);
    loudest = std::max(loudest, moment);
    ++heard;
  }
  std::printf("%-10s%+8.1f dB%+12.1f dB%+12.1f dB%8.0f %%\n", name, Peak(sound),
              10 * std::log10(sum / std::max(heard, 1)), loudest, 100.0 * heard / double(moments.size()));
}

Samples Without(Samples sound, const Samples& part) {
  for (std::size_t i = 0; i < std::min(sound.size(), part.size()); ++i) sound[i] -= part[i];
  return sound;
}

Samples Mix(std::initializer_list<const Samples*> sounds) {
  Samples mix;
  for (auto* sound : sounds) {
    mix.resize(std::max(mix.size(), sound->size()));
    for (std::size_t i = 0; i < sound->size(); ++i) mix[i] += (*sound)[i];
  }
  return mix;
}

double ClearShare(const Samples& caller, const Samples& others) {
  const auto voice = Loudness(caller), noise = Loudness(others);
  int spoken = 0, clear = 0;
  for (std::size_t i = 0; i < std::min(voice.size(), noise.size()); ++i) {
    if (voice[i] < -40) continue;
    ++spoken;
    clear += voice[i] >= noise[i] + kClear;
  }
  return double(clear) / std::max(spoken, 1);
}

void Save(const std::filesystem::path& path, const Samples& sound) {
  SF_INFO info{0, engine::Mixer::kRate, 2, SF_FORMAT_WAV | SF_FORMAT_FLOAT, 0, 0};
  SNDFILE* file = sf_open(path.c_str(), SFM_WRITE, &info);
  if (!file) throw std::runtime_error("can't write " + path.string());
  sf_writef_float(file, sound.data(), sf_count_t(sound.size() / 2));
  sf_close(file);
}

}  // namespace

int main(int argc, char** argv) {
  engine::SetLogSink([](auto&) {});
  using enum SoundCategory;
  const Samples caller = PlayRound({BingoCaller}), effects = Without(PlayRound({BingoCaller, SFX}), caller),
                music = Without(PlayRound({BingoCaller, BGM}), caller), all = Mix({&effects, &music, &caller});
  std::printf("%.0f seconds      peak       loudness     loudest moment   heard\n",
              double(all.size()) / 2 / engine::Mixer::kRate);
  const std::pair<const char*, const Samples*> parts[]{
      {"all", &all}, {"effects", &effects}, {"music", &music}, {"caller", &caller}};
  for (auto& [name, sound] : parts) Report(name, *sound);
  std::printf("The caller is clear for %.0f %% of the time he speaks.\n",
              100 * ClearShare(caller, Mix({&effects, &music})));
  if (argc < 2) return 0;
  std::filesystem::create_directories(argv[1]);
  for (auto& [name, sound] : parts) Save(std::filesystem::path(argv[1]) / (std::string(name) + ".wav"), *sound);
}
