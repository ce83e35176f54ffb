#include "ui/sound/LMSoundController.h"

#include "ui/sound/LMSoundData.h"

namespace {
std::string NameOf(LMSoundEvents::EventKey key) {
  auto name = engine::EnumName(key);
  return name.empty() ? std::to_string(int(key)) : std::string(name);  // a number names no event
}
}  // namespace

LMSoundController::LMSoundController()
    : VexoSoundController({{int(SoundCategory::SFX), {}},
                           {int(SoundCategory::BGM), {}},
                           {int(SoundCategory::BingoCaller), {.m_bSpeaks = true}}}) {}

std::shared_ptr<VexoSoundData> LMSoundController::CreateSoundData() const { return std::make_shared<LMSoundData>(); }

std::string LMSoundController::GetCategoryName(int nCategory) const {
  auto name = engine::EnumName(SoundCategory(nCategory));
  return name.empty() ? VexoSoundController::GetCategoryName(nCategory) : std::string(name);
}

void LMSoundController::FireSoundEvent(EventKey eventKey, int value, SoundCategory category, float fadeIn,
                                       Callback callback) {
  FireSoundEvent(NameOf(eventKey), value, int(category), fadeIn, std::move(callback));
}

void LMSoundController::FireRemoteSoundEvent(const std::string& sBundleReference, EventKey eventKey, int value,
                                             SoundCategory category, float fadeIn, Callback callback) {
  FireRemoteSoundEvent(sBundleReference, NameOf(eventKey), value, int(category), fadeIn, std::move(callback));
}

void LMSoundController::StopSoundEvent(EventKey eventKey, SoundCategory category, float fadeout) {
  StopAudio(std::string(engine::EnumName(eventKey)), int(category), fadeout);
}

// ---------- music

void LMSoundController::StartLobbyMusic() {
  if (std::exchange(m_bLobbyMusicActive, true)) return;
  FireSoundEvent(EventKey::OnEnterLobby, -1, SoundCategory::BGM, mc_fMusicFadeout);
}
void LMSoundController::StartGameMusic(const std::string& sStageKey) {
  if (std::exchange(m_bGameMusicActive, true)) return;
  FireRemoteSoundEvent(sStageKey, EventKey::OnEnterGame, -1, SoundCategory::BGM, mc_fMusicFadeout);
}
void LMSoundController::StartBonusMusic() {
  if (std::exchange(m_bBonusMusicActive, true)) return;
  FireSoundEvent(EventKey::OnEnterBonus, -1, SoundCategory::BGM, mc_fMusicFadeout);
}
void LMSoundController::StartBonusMusic(const std::string& sStageKey) {
  if (std::exchange(m_bBonusMusicActive, true)) return;
  FireRemoteSoundEvent(sStageKey, EventKey::OnEnterBonus, -1, SoundCategory::BGM, mc_fMusicFadeout);
}

void LMSoundController::StopMusic(EventKey eventKey, bool& isActive) {
  StopSoundEvent(eventKey, SoundCategory::BGM, mc_fMusicFadeout);
  isActive = false;
}
void LMSoundController::StopLobbyMusic() { StopMusic(EventKey::OnEnterLobby, m_bLobbyMusicActive); }
void LMSoundController::StopGameMusic() { StopMusic(EventKey::OnEnterGame, m_bGameMusicActive); }
void LMSoundController::StopBonusMusic() { StopMusic(EventKey::OnEnterBonus, m_bBonusMusicActive); }
