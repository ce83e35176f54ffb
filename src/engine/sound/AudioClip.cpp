/*
 * Finds sounds, measures them and decodes them with libsndfile. An AudioClip shares a small record
 * with a path or the file's bytes; making one opens the file only for its length. The samples come
 * later, whole through DecodeClip or in pieces through ClipReader, and both read through
 * SoundFile. They are always left and right in turn, at the file's own rate.
 */
#include "engine/sound/AudioClip.h"

#include <algorithm>
#include <cstring>
#include <map>
#include <sndfile.h>

#include "engine/base/Log.h"
#include "engine/platform/Files.h"

namespace engine {

// Opens a sound by its path or, where it has none, from its bytes.
struct SoundFile {
  // Views the clip's bytes without copying them, so the clip data must outlive this.
  explicit SoundFile(const AudioClipData& clip) : bytes(clip.bytes) {
    // The calls stand in libsndfile's order: length, seek, read, write, tell. One table does for
    // all, as each call gets its SoundFile as `self`; that pointer is also why a SoundFile must
    // not be copied.
    static SF_VIRTUAL_IO memory{
        [](void* self) { return sf_count_t(static_cast<SoundFile*>(self)->bytes.size()); },
        [](sf_count_t to, int from, void* self) { return static_cast<SoundFile*>(self)->Seek(to, from); },
        [](void* out, sf_count_t count, void* self) { return static_cast<SoundFile*>(self)->Read(out, count); },
        [](const void*, sf_count_t, void*) { return sf_count_t(0); },
        [](void* self) { return static_cast<SoundFile*>(self)->at; }};
    file = clip.path.empty() ? sf_open_virtual(&memory, SFM_READ, &info, this)
                             : sf_open(clip.path.c_str(), SFM_READ, &info);
  }
  ~SoundFile() { sf_close(file); }
  SoundFile(const SoundFile&) = delete;
  bool IsGood() const { return file && info.channels > 0 && info.samplerate > 0; }
  float GetLength() const { return float(double(info.frames) / info.samplerate); }
  // Adds the next ones, at most so many for each side, and answers how many there were.
  int AddTo(Samples& samples, int count) {
    // One channel goes to both sides: 5, 7 becomes 5, 5, 7, 7. Of more than two channels the first
    // two are used. Needs IsGood, as no channels would make `channels - 1` wrap around.
    const auto channels = std::size_t(info.channels);
    std::vector<short> read(std::size_t(count) * channels);
    const auto frames = std::size_t(std::max<sf_count_t>(sf_readf_short(file, read.data(), count), 0));
    for (std::size_t at = 0; at < frames * channels; at += channels)
      for (std::size_t side : {0, 1}) samples.values.push_back(read[at + std::min(side, channels - 1)]);
    return int(frames);
  }

  SF_INFO info{};
  SNDFILE* file;

 private:
  sf_count_t Seek(sf_count_t to, int from) {
    auto size = sf_count_t(bytes.size());
    // Kept between 0 and the size, so that Read never finds less than nothing left. From 100, a
    // step of -30 leads to 70.
    return at = std::clamp<sf_count_t>(to + (from == SEEK_CUR ? at : from == SEEK_END ? size : 0), 0, size);
  }
  sf_count_t Read(void* out, sf_count_t count) {
    count = std::min(count, sf_count_t(bytes.size()) - at);
    std::memcpy(out, bytes.data() + at, std::size_t(count));
    at += count;
    return count;
  }
  std::string_view bytes;
  sf_count_t at = 0;
};

// The map has no lock, so calls must not overlap. A failure isn't remembered: the next call tries
// and logs again.
AudioClip LoadClip(const std::filesystem::path& path) {
  // Only names and lengths are kept, so none is ever thrown away.
  static std::map<std::filesystem::path, AudioClip> known;
  if (auto found = known.find(path); found != known.end()) return found->second;
  AudioClipData data{path.stem().string(), path};
  SoundFile sound(data);
  if (!sound.IsGood()) {
    LogWarning("{} is no sound: {}", path.string(), sf_strerror(sound.file));
    return {};
  }
  data.length = sound.GetLength();
  return known[path] = AudioClip(std::make_shared<AudioClipData>(std::move(data)));
}

AudioClip MakeClip(const std::string& name, std::string bytes) {
  // Weak, so that the map doesn't keep the bytes alive. While somebody holds the clip, new bytes
  // under its name are ignored; afterwards they make a new one.
  static std::map<std::string, std::weak_ptr<const AudioClipData>> known;
  auto& place = known[name];
  if (auto clip = place.lock()) return AudioClip(clip);
  // The bytes move to their final place before SoundFile takes its view of them.
  auto data = std::make_shared<AudioClipData>(AudioClipData{name, {}, 0, std::move(bytes)});
  SoundFile sound(*data);
  if (!sound.IsGood()) {
    LogWarning("{} is no sound: {}", name, sf_strerror(sound.file));
    return {};
  }
  data->length = sound.GetLength();
  place = data;
  return AudioClip(data);
}

AudioClip FindClip(const std::string& name) {
  // Old tables name their clips with the ending of the format they once had.
  auto bare = name.ends_with(".mp3") || name.ends_with(".ogg") ? name.substr(0, name.size() - 4) : name;
  // "effects/daub.mp3" is looked for as "sound/effects/daub" with .ogg or .wav.
  auto path = FindResource("sound/" + bare, {".ogg", ".wav"});
  return path ? LoadClip(*path) : AudioClip();
}

Samples DecodeClip(const AudioClipData& clip) {
  SoundFile sound(clip);
  // A single silent frame, so the caller gets a usable rate and some samples even then.
  if (!sound.IsGood()) return {44100, {0, 0}};
  // Piece by piece: how long it is, a file can only claim.
  Samples samples{sound.info.samplerate, {}};
  // 10000 frames come as 4096, 4096 and 1808; the 0 after them ends the loop.
  while (sound.AddTo(samples, 4096)) {
  }
  return samples;
}

// The clip must not be empty. m_clip is declared before m_file, so it is there first and goes
// last, as the view in SoundFile requires.
ClipReader::ClipReader(AudioClip clip) : m_clip(std::move(clip)), m_file(new SoundFile(*m_clip.operator->())) {}
// Stands here because the header doesn't know SoundFile whole, which unique_ptr needs for deleting
// it.
ClipReader::~ClipReader() = default;

Samples ClipReader::Read(int count, bool isLooping) {
  if (!m_file->IsGood()) return {};
  Samples samples{m_file->info.samplerate, {}};
  int left = count - m_file->AddTo(samples, count);
  // With 300 frames left of a sound of 400, a Read of 1000 gives 300, then 400, then 300 from the
  // start again.
  while (isLooping && left > 0) {
    sf_seek(m_file->file, 0, SEEK_SET);
    const int more = m_file->AddTo(samples, left);
    // A sound without frames would otherwise keep this going forever.
    if (more == 0) break;
    left -= more;
  }
  return samples;
}

void JsonCodec<AudioClip>::Read(JsonIn& in, AudioClip& out) {
  // Null means no sound and is no mistake, unlike a name that leads to none.
  if (in.TakeNull()) return void(out = {});
  std::string name = in.Text();
  out = FindClip(name);
  if (!out) in.Fail("there is no sound \"" + name + "\"");
}

}  // namespace engine
