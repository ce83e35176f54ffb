// What can be heard: banks of named events, each with its sounds. Ships as the resource "VexoSoundData"; stages bring
// more while the game runs.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Record.h"

enum class VexoSoundPlaybackType : int { Basic, Sequential, Random };
JSON_ENUM(VexoSoundPlaybackType, Basic, Sequential, Random)

struct VexoSound {
  std::string audioPath;  // or the reference of a text that holds it
  float volume = 1;
  bool useRandomPitch = false;
  float pitchMin = 1, pitchMax = 1;
  bool localized = false;
  JSON_RECORD(VexoSound, audioPath, volume, useRandomPitch, pitchMin, pitchMax, localized)

  std::string LocalizedAudioPath() const;
};

struct VexoSoundEvent {
  std::string soundEventName;
  std::vector<VexoSound> sounds;
  float volume = 1;
  float delay = 0;  // seconds before it is heard
  bool loops = false;
  VexoSoundPlaybackType playbackType = VexoSoundPlaybackType::Basic;
  bool fireByValue = false;  // the caller's value picks the sound
  JSON_RECORD(VexoSoundEvent, sounds, volume, delay, loops, playbackType, fireByValue)

  const VexoSound* GetCurrentSound();  // moves on, when its sounds come in turn: the second one first
  int m_nIndex = 0;
};

struct VexoSoundBank {
  engine::OrderedMap<std::string, VexoSoundEvent> soundEvents;
  JSON_RECORD(VexoSoundBank, soundEvents)
};
using SoundBankDictionary = engine::OrderedMap<std::string, VexoSoundBank>;

// Which banks and events a game expects, in the order in which they are searched.
class VexoSoundBankData {
 public:
  using Info = engine::OrderedMap<std::string, std::vector<std::string>>;
  virtual ~VexoSoundBankData() = default;
  virtual Info GetSoundBankInfo() const;
  // False when nothing new came in. A bank that is there already gets the missing names.
  static bool AddSoundBankInfo(Info& info, const std::string& bank, const std::vector<std::string>& names);
};

class VexoSoundData {
 public:
  static constexpr const char* mc_sDefaultBank = "Generic";
  static constexpr const char* VexoSoundAssetName = "VexoSoundData";
  using Sounds = engine::OrderedMap<std::string, std::vector<std::string>>;  // events, and the paths of their sounds

  virtual ~VexoSoundData() = default;
  void Read(std::string json);  // throws JsonError
  VexoSoundEvent* GetSoundEvent(const std::string& sKey);

  // Sound data of the given kind. Volume, delay and looping are those that the event has here.
  template <class T>
  std::shared_ptr<T> BuildFromDictionary(const Sounds& sounds) {
    auto data = std::make_shared<T>();
    data->soundBanks[mc_sDefaultBank] = BuildBank(sounds);
    return data;
  }

  SoundBankDictionary soundBanks;

 protected:
  virtual std::unique_ptr<VexoSoundBankData> InitializeSoundBankData() const;

 private:
  VexoSoundBank BuildBank(const Sounds& sounds);
  std::unique_ptr<VexoSoundBankData> bankInfo;
};
