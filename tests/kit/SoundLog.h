// Notes what a screen plays, by the names of the events: "OnCellDaubbed", "stop OnSlotReelSpin".
#pragma once
#include <algorithm>
#include <string>
#include <utility>
#include <vector>

#include "ui/sound/IHudMenuViewAudio.h"

class SoundLog : public IHudMenuViewAudio {
 public:
  void FireSoundEvent(EventKey key, int, SoundCategory, float, Callback) override { m_sounds.push_back(Name(key)); }
  void StopSoundEvent(EventKey key, SoundCategory, float) override { m_sounds.push_back("stop " + Name(key)); }
  void FireRemoteSoundEvent(const std::string&, EventKey key, int, SoundCategory, float, Callback) override {
    m_sounds.push_back(Name(key));
  }

  std::vector<std::string> Take() { return std::exchange(m_sounds, {}); }
  long Count(const std::string& sound) const { return std::ranges::count(m_sounds, sound); }

 private:
  static std::string Name(EventKey key) { return std::string(engine::EnumName(key)); }
  std::vector<std::string> m_sounds;
};
