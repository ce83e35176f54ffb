// A sound that can be played. Its file is read when it is first played.
#pragma once
#include <filesystem>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Record.h"

namespace engine {

struct AudioClipData {
  std::string name;
  std::filesystem::path path;
  float length = 0;   // in seconds
  std::string bytes;  // of the file, where there is no path
};

// Cheap to copy; none plays nothing.
class AudioClip {
 public:
  AudioClip() = default;
  AudioClip(std::shared_ptr<const AudioClipData> data) : m_data(std::move(data)) {}
  explicit operator bool() const { return m_data != nullptr; }
  const AudioClipData* operator->() const { return m_data.get(); }
  friend auto operator<=>(const AudioClip&, const AudioClip&) = default;

 private:
  std::shared_ptr<const AudioClipData> m_data;
};

// A shipped clip such as "effects/daub", without regard to case or a file ending; none when there is none.
AudioClip FindClip(const std::string& name);
// Any sound file; none when it is missing or no sound, which is logged.
AudioClip LoadClip(const std::filesystem::path& path);
// One from the bytes of such a file. The same name gives the same clip for as long as somebody has it.
AudioClip MakeClip(const std::string& name, std::string bytes);

struct Samples {
  int rate = 0;
  std::vector<short> values;  // left and right in turn
};
Samples DecodeClip(const AudioClipData& clip);  // may run on any thread; silence when the file can't be read

// The same piece by piece, for sounds that are too long to be kept whole.
struct SoundFile;
class ClipReader {
 public:
  explicit ClipReader(AudioClip clip);
  ~ClipReader();
  Samples Read(int count, bool isLooping);  // as many for each side; fewer at the end, then none

 private:
  AudioClip m_clip;
  std::unique_ptr<SoundFile> m_file;
};

template <>
struct JsonCodec<AudioClip> {
  static void Read(JsonIn& in, AudioClip& out);  // by its name; fails when there is none
};

}  // namespace engine
