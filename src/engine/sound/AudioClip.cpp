#include "engine/sound/AudioClip.h"

#include <map>
#include <sndfile.h>

#include "engine/base/Log.h"
#include "engine/platform/Files.h"

namespace engine {
namespace {

struct SoundFile {
  explicit SoundFile(const std::filesystem::path& path) : file(sf_open(path.c_str(), SFM_READ, &info)) {}
  ~SoundFile() { sf_close(file); }
  SoundFile(const SoundFile&) = delete;
  bool IsGood() const { return file && info.channels > 0 && info.samplerate > 0; }
  SF_INFO info{};
  SNDFILE* file;
};

}  // namespace

AudioClip LoadClip(const std::filesystem::path& path) {
  // Only names and lengths are kept, so none is ever thrown away.
  static std::map<std::filesystem::path, AudioClip> known;
  if (auto found = known.find(path); found != known.end()) return found->second;
  SoundFile sound(path);
  if (!sound.IsGood()) {
    LogWarning("{} is no sound: {}", path.string(), sf_strerror(sound.file));
    return {};
  }
  float length = float(double(sound.info.frames) / sound.info.samplerate);
  return known[path] = AudioClip(std::make_shared<AudioClipData>(AudioClipData{path.stem().string(), path, length}));
}

AudioClip FindClip(const std::string& name) {
  // Old tables name their clips with the ending of the format they once had.
  auto bare = name.ends_with(".mp3") || name.ends_with(".ogg") ? name.substr(0, name.size() - 4) : name;
  auto path = FindResource("sound/" + bare, {".ogg", ".wav"});
  return path ? LoadClip(*path) : AudioClip();
}

Samples DecodeClip(const AudioClipData& clip) {
  SoundFile sound(clip.path);
  if (!sound.IsGood()) return {44100, {0, 0}};
  int channels = sound.info.channels;
  std::vector<short> read(std::size_t(sound.info.frames) * channels);
  auto frames = std::size_t(std::max<sf_count_t>(sf_readf_short(sound.file, read.data(), sound.info.frames), 0));
  if (channels == 2) {
    read.resize(frames * 2);
    return {sound.info.samplerate, std::move(read)};
  }
  Samples samples{sound.info.samplerate, std::vector<short>(frames * 2)};
  for (std::size_t i = 0; i < frames; ++i)
    for (int side : {0, 1}) samples.values[i * 2 + side] = read[i * channels + std::min(side, channels - 1)];
  return samples;
}

void JsonCodec<AudioClip>::Read(JsonIn& in, AudioClip& out) {
  if (in.TakeNull()) return void(out = {});
  std::string name = in.Text();
  out = FindClip(name);
  if (!out) in.Fail("there is no sound \"" + name + "\"");
}

}  // namespace engine
