// The scene of a round: from the first look at the cards to the payout.
//
// Every sound of the round screen goes through it, so that whatever still sounds can be stopped in the end.
#pragma once
#include <map>
#include <memory>

#include "screens/base/LMCasualSceneController.h"
#include "screens/round/LMGameViewController.h"
#include "ui/sound/IHudMenuViewAudio.h"

class LMSoundController;

class LMGameSceneController : public LMCasualSceneController, public IHudMenuViewAudio {
  COMPONENT(LMGameSceneController, LMCasualSceneController)
 public:
  void OnSceneLoaded() override;

  void StartGame(std::shared_ptr<LMGameLogicConfig> config);
  void QuitGame();  // the round is over: hides the screen, pays out, and goes on
  // The player leaves. Before the last ball he gives the round up, and nothing is paid or given back.
  void ExitToLobby();
  virtual void OnGameViewHideComplete();
  LMGameController* GetGameController() const { return m_gameController.get(); }
  const std::shared_ptr<LMGameSummaryData>& GetSummary() const { return m_gameSummaryData; }

  void FireSoundEvent(EventKey eventKey, int value = -1, SoundCategory category = SoundCategory::SFX, float fadeIn = -1,
                      Callback callback = {}) override;
  void StopSoundEvent(EventKey eventKey, SoundCategory category = SoundCategory::SFX, float fadeout = -1) override;
  void FireRemoteSoundEvent(const std::string& sBundleReference, EventKey eventKey, int value = -1,
                            SoundCategory category = SoundCategory::SFX, float fadeIn = -1,
                            Callback callback = {}) override;
  void FireStageSound(EventKey eventKey, float fadeIn = -1);  // one of those that the stage brings
  void StopAll(EventKey eventKey);                            // however often it was started
  void StopAllSounds();
  void EndSounds() { m_isSilent = true; }  // whoever is late with one has nobody left to hear it

  void SetupStageSoundData();
  void StartGameMusic();
  void StopGameMusic();
  void StopLobbyMusic();

 protected:
  void OnBackKey() override;
  void OnFrame(float seconds) override;
  void OnQuit() override;

 private:
  struct GarbageSoundEvent {
    SoundCategory m_soundCategory;  // of its first play
    int m_playing = 0;              // starts whose end wasn't told; one that loops never ends by itself
  };
  Callback NoteSound(EventKey eventKey, SoundCategory category, Callback callback);
  std::string FindBonusScene() const;  // where the round leads

  engine::Linked<LMGameViewController> m_gameViewController;
  std::shared_ptr<LMGameLogicConfig> m_gameConfig;
  std::shared_ptr<LMGameSummaryData> m_gameSummaryData;
  std::unique_ptr<LMGameController> m_gameController;
  LMSoundController* m_audioController = nullptr;
  std::map<EventKey, GarbageSoundEvent> m_activeAudioEvents;
  bool m_isSilent = false;
  enum class Way { Playing, Paid, GivenUp } m_way = Way::Playing;  // the first way out is the only one
  bool m_isLeaving = false;                                        // for the lobby, past the summary
};
