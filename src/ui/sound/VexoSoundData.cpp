/*
 * Reads banks of events from JSON, finds events by name and picks which of their sounds comes
 * next. Events built from plain lists of paths borrow loudness, delay and looping from the event
 * of the same name here, so Read has to come before BuildFromDictionary.
 */
#include "ui/sound/VexoSoundData.h"

#include <set>

#include "core/CasualGame.h"
#include "core/ListHelper.h"
#include "engine/base/Log.h"
#include "ui/texts/Localizations.h"

std::string VexoSound::LocalizedAudioPath() const {
  auto game = localized ? CasualGame::Get() : nullptr;
  // Without a running game or its localization, the path is used as it stands.
  return game && game->m_localization ? game->m_localization->TranslateString(audioPath) : audioPath;
}

const VexoSound* VexoSoundEvent::GetCurrentSound() {
  if (sounds.empty()) return nullptr;
  if (playbackType == VexoSoundPlaybackType::Random) return ListHelper::TrySelectRandom(sounds);
  if (playbackType != VexoSoundPlaybackType::Sequential) return &sounds[0];
  // Three sounds give the indexes 1, 2, 0 and then 1 again.
  m_nIndex = (m_nIndex + 1) % int(sounds.size());
  return &sounds[std::size_t(m_nIndex)];
}

// ---------- the banks

VexoSoundBankData::Info VexoSoundBankData::GetSoundBankInfo() const { return {{VexoSoundData::mc_sDefaultBank, {}}}; }

bool VexoSoundBankData::AddSoundBankInfo(Info& info, const std::string& bank, const std::vector<std::string>& names) {
  auto* known = info.Find(bank);
  if (!known) {
    info[bank] = names;
    return true;
  }
  std::set<std::string> all(known->begin(), known->end());
  // The set drops duplicates and sorts: b, a joined by a, c becomes a, b, c, and the result is
  // true.
  all.insert(names.begin(), names.end());
  bool isLonger = all.size() != known->size();
  known->assign(all.begin(), all.end());
  return isLonger;
}

std::unique_ptr<VexoSoundBankData> VexoSoundData::InitializeSoundBankData() const {
  return std::make_unique<VexoSoundBankData>();
}

void VexoSoundData::Read(std::string json) {
  soundBanks = engine::FromJson<SoundBankDictionary>(std::move(json), engine::JsonIn::Strict);
  // The name isn't part of an event's JSON record, so it is filled in from the key.
  for (auto& [bank, events] : soundBanks)
    for (auto& [name, event] : events.soundEvents) event.soundEventName = name;
}

VexoSoundEvent* VexoSoundData::GetSoundEvent(const std::string& sKey) {
  // Made on first use, since a virtual call from the constructor wouldn't reach a subclass.
  if (!bankInfo) bankInfo = InitializeSoundBankData();
  for (auto& [bank, names] : bankInfo->GetSoundBankInfo()) {
    auto* found = soundBanks.Find(bank);
    if (!found) {
      engine::LogError("Soundbanks does not contain bank {}", bank);
    } else if (auto* event = found->soundEvents.Find(sKey)) {
      return event;
    }
  }
  return nullptr;
}

VexoSoundBank VexoSoundData::BuildBank(const Sounds& sounds) {
  VexoSoundBank bank;
  for (auto& [name, paths] : sounds) {
    VexoSoundEvent event{.soundEventName = name, .playbackType = VexoSoundPlaybackType::Random};
    // An event without a model is still built, with volume 1, no delay and no looping.
    if (auto* model = GetSoundEvent(name)) {
      event.loops = model->loops;
      event.volume = model->volume;
      event.delay = model->delay;
    } else {
      engine::LogError("null sound event: {}", name);
    }
    for (auto& path : paths)
      if (!path.empty()) event.sounds.push_back({.audioPath = path});
    // An event left without a usable path is dropped.
    if (!event.sounds.empty()) bank.soundEvents[name] = std::move(event);
  }
  return bank;
}
