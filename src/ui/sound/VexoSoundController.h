// Plays sound events by name, each category with its own loudness and mute switch, which the device remembers.
//
// Every sound is an object below "Vexo_AudioObjects", which survives the change of scenes.
#pragma once
#include <functional>
#include <map>

#include "core/Routine.h"
#include "core/VexoController.h"
#include "engine/scene/Object.h"
#include "ui/sound/VexoAudioClip.h"
#include "ui/sound/VexoSoundData.h"
#include "ui/sound/VexoSoundModifier.h"

class VexoResourceManager;

struct CategoryInitData {
  float m_fVolume = 1;
  int m_nPriority = 128;
  bool m_bSpeaks = false;  // all other sounds give way to it
};

class VexoSoundController : public VexoController {
 public:
  using Callback = std::function<void()>;
  static constexpr float DefaultCrossfadeDuration = 2;
  static constexpr int DefaultSourcePriority = 128, BGMSourcePriority = 200;

  explicit VexoSoundController(std::map<int, CategoryInitData> soundCategories);

  void Initialize() override;
  virtual void Initialize(VexoResourceManager* resourceLoader);  // from then on sounds can be loaded
  virtual void Deinitialize();
  void Update(float deltaTime) override;
  virtual std::string GetCategoryName(int nCategory) const;

  void SetCategoryMuted(int category, bool muted);  // what is heard once plays on
  bool CategoryMuted(int category) const;
  void SetCategoryVolume(int category, float volume);  // not that of events, which have their own

  // ---------- events
  // The callback comes when the sound is over, or at once when there is nothing to hear; never for one that loops.
  void FireSoundEvent(const std::string& eventKey, int nValue, int category, float fadeIn = -1, Callback callback = {});
  void FireRemoteSoundEvent(const std::string& bundleReference, const std::string& eventKey, int nValue, int category,
                            float fadeIn = -1, Callback callback = {});
  void AddRemoteSounds(const std::string& bundleReference, std::shared_ptr<VexoSoundData> data);
  template <class T>
  std::shared_ptr<T> BuildRemoteSoundData(const VexoSoundData::Sounds& dictEvents) {
    return m_data ? m_data->BuildFromDictionary<T>(dictEvents) : nullptr;
  }
  // Stops the newest sound of that name, and the newest that is still being loaded.
  void StopAudio(const std::string& soundKey, int category, float fadeout = 0);

  // ---------- single sounds
  void PlaySound(const std::string& resourcePath, int category, const VexoSoundModifier* randomizer = nullptr);
  void PlaySound(const engine::AudioClip& clip, int category, const VexoSoundModifier* randomizer = nullptr);
  void PlayRandomSound(const std::vector<std::string>& resourcePaths, int category,
                       const VexoSoundModifier* randomizer = nullptr);
  // Goes on until the category gets another one.
  void PlayLoopingAudioSource(const std::string& resourcePath, int category, bool crossfade = true,
                              float fadeDuration = DefaultCrossfadeDuration);

 protected:
  virtual std::shared_ptr<VexoSoundData> CreateSoundData() const { return std::make_shared<VexoSoundData>(); }

 private:
  struct SoundCategoryData {
    float m_fVolume = 1;
    int m_nPriority = DefaultSourcePriority;
    bool m_bSpeaks = false;
    bool m_bMute = false;
    engine::Handle<engine::AudioSource> m_oSource;
    std::vector<engine::Handle<engine::AudioSource>> loopingSoundEvents;
  };
  struct PendingEvent {
    std::string key;
    bool isStopped = false;
  };
  void MakeHolder();
  void Mute(int category, bool muted);
  engine::AudioSource* GetSource(SoundCategoryData& data, int category);  // made again when it is gone
  engine::AudioSource* CopySource(const engine::AudioSource& source, const std::string& name);
  void FireSoundEventInternal(const std::string& eventKey, VexoSoundData* data, int nValue, int category, float fadeIn,
                              Callback callback);
  bool PlaySoundEvent(VexoSoundEvent& soundEvent, int category, int nValue, float fadeIn, const Callback& onComplete);
  void StartEvent(const VexoSoundEvent& soundEvent, const VexoSound& sound, const engine::AudioClip& clip, int category,
                  float fadeIn, const Callback& onComplete);
  static Routine FadeInSound(engine::Handle<engine::AudioSource> src, float fadeInTime);
  static Routine StopAndFadeOut(engine::Handle<VexoSoundController> self, engine::Handle<engine::Object> obj,
                                int category, float fadeout);
  void StopAndDestroy(engine::Object* obj, int category);

  float globalVolume = 1;
  bool globalMute = false;
  std::map<int, SoundCategoryData> m_dictCategories;
  std::vector<std::shared_ptr<PendingEvent>> m_pending;  // oldest first
  std::vector<VexoAudioClip> fadingAudio;
  engine::Handle<engine::Object> audioParent;
  VexoResourceManager* m_resourceLoader = nullptr;
  std::shared_ptr<VexoSoundData> m_data;
  std::map<std::string, std::shared_ptr<VexoSoundData>> m_downloadedData;
};
