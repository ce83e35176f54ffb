// The game's sounds: effects, music and the ball caller.
//
//   LumoraGame::Get()->audioController->FireSoundEvent(LMSoundEvents::EventKey::OnButtonClick);
//
// Starting one kind of music doesn't stop another; whoever changes the screen stops the old one first.
#pragma once
#include "ui/sound/IHudMenuViewAudio.h"
#include "ui/sound/VexoSoundController.h"

class LMSoundController : public VexoSoundController, public IHudMenuViewAudio {
 public:
  using Callback = VexoSoundController::Callback;
  LMSoundController();

  using VexoSoundController::FireRemoteSoundEvent;
  using VexoSoundController::FireSoundEvent;
  void FireSoundEvent(EventKey eventKey, int value = -1, SoundCategory category = SoundCategory::SFX, float fadeIn = -1,
                      Callback callback = {}) override;
  void StopSoundEvent(EventKey eventKey, SoundCategory category = SoundCategory::SFX, float fadeout = -1) override;
  void FireRemoteSoundEvent(const std::string& sBundleReference, EventKey eventKey, int value = -1,
                            SoundCategory category = SoundCategory::SFX, float fadeIn = -1,
                            Callback callback = {}) override;

  void StartLobbyMusic();
  void StopLobbyMusic();
  void StartGameMusic(const std::string& sStageKey);
  void StopGameMusic();
  void StartBonusMusic();
  void StartBonusMusic(const std::string& sStageKey);
  void StopBonusMusic();

  using VexoSoundController::CategoryMuted;
  using VexoSoundController::SetCategoryMuted;
  using VexoSoundController::SetCategoryVolume;
  void SetCategoryVolume(SoundCategory category, float volume) { SetCategoryVolume(int(category), volume); }
  bool CategoryMuted(SoundCategory category) const { return CategoryMuted(int(category)); }
  void SetCategoryMuted(SoundCategory category, bool muted) { SetCategoryMuted(int(category), muted); }
  std::string GetCategoryName(int nCategory) const override;

 protected:
  std::shared_ptr<VexoSoundData> CreateSoundData() const override;

 private:
  static constexpr float mc_fMusicFadeout = 2;
  void StopMusic(EventKey eventKey, bool& isActive);
  bool m_bLobbyMusicActive = false, m_bGameMusicActive = false, m_bBonusMusicActive = false;
};
