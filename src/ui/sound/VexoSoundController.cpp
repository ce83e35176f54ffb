/*
 * Plays named events, single sounds and looping music, all on sources below one parent object.
 * Each category has a source of its own: plain single sounds and music use it directly, while
 * events and varied sounds play on copies. Clips arrive through a callback, so the state is
 * checked again before anything starts. Initialize with a resource loader has to come before the
 * first sound that is given by path or event. Update has to keep running for crossfades to move;
 * the fades of events are coroutines instead.
 */
#include "ui/sound/VexoSoundController.h"

#include "assets/VexoResourceManager.h"
#include "core/ListHelper.h"
#include "core/VexoTimer.h"
#include "engine/base/Log.h"
#include "engine/platform/Files.h"
#include "engine/platform/Settings.h"
#include "engine/scene/World.h"

using engine::AudioClip;
using engine::AudioSource;
using engine::Object;

namespace {
std::string MuteSetting(int category) { return fmt::format("vexo_sound_category_{}mute", category); }
}  // namespace

// ---------- beginning and end

VexoSoundController::VexoSoundController(std::map<int, CategoryInitData> soundCategories) {
  for (auto& [category, data] : soundCategories)
    m_dictCategories[category] = {data.m_fVolume, data.m_nPriority, data.m_bSpeaks, {}, {}, {}};
}

void VexoSoundController::MakeHolder() {
  audioParent = Object::Make("Vexo_AudioObjects");
  engine::World::Get().Keep(*audioParent);
  // Comes after the parent is made, since GetSource hangs each source below it.
  for (auto& [category, data] : m_dictCategories) GetSource(data, category);
}

void VexoSoundController::Initialize() {
  if (m_data) return;
  if (!audioParent) MakeHolder();
  VexoController::Initialize();
  if (auto text = engine::ReadResource(VexoSoundData::VexoSoundAssetName, {".json"})) {
    auto data = CreateSoundData();
    // m_data stays null when the text can't be read, so a later Initialize tries again.
    if (engine::Guard(VexoSoundData::VexoSoundAssetName, [&] { data->Read(*text); })) m_data = data;
  }
  for (auto& [category, data] : m_dictCategories) {
    // Goes through Mute rather than SetCategoryMuted, which would write the setting back just
    // after reading it.
    Mute(category, engine::DeviceSettings().GetInt(MuteSetting(category)) == 1);
  }
}

void VexoSoundController::Initialize(VexoResourceManager* resourceLoader) {
  // Set ahead of Initialize(), which returns at once when the data is there; the new loader counts
  // all the same.
  m_resourceLoader = resourceLoader;
  Initialize();
}

void VexoSoundController::Deinitialize() {
  if (audioParent) audioParent->Destroy();
}

void VexoSoundController::Update(float deltaTime) {
  VexoController::Update(deltaTime);
  for (auto& fading : fadingAudio) fading.Update(deltaTime);
  // A clip is also complete when its source has gone, so fades cut short from outside leave the
  // list too.
  std::erase_if(fadingAudio, [](auto& fading) { return fading.IsComplete(); });
}

// ---------- categories

std::string VexoSoundController::GetCategoryName(int nCategory) const { return std::to_string(nCategory); }

AudioSource* VexoSoundController::GetSource(SoundCategoryData& data, int category) {
  if (data.m_oSource) return data.m_oSource.Get();
  auto* source = Object::Make("_source_" + GetCategoryName(category), audioParent.Get())->Add<AudioSource>();
  source->SetPriority(data.m_nPriority);
  source->SetSpeaking(data.m_bSpeaks);
  source->SetVolume(globalVolume * data.m_fVolume);
  // m_bMute outlives the source, so one that is made again starts with the right mute state.
  source->SetMuted(globalMute || data.m_bMute);
  data.m_oSource = source;
  return source;
}

// The name matters: StopAudio finds a running event by the name of its object.
AudioSource* VexoSoundController::CopySource(const AudioSource& source, const std::string& name) {
  auto* copy = Object::Copy(source, audioParent.Get());
  copy->GetObject().SetName(name);
  return copy;
}

void VexoSoundController::SetCategoryMuted(int category, bool muted) {
  engine::DeviceSettings().SetInt(MuteSetting(category), muted);
  engine::DeviceSettings().FlushLater();
  Mute(category, muted);
}

void VexoSoundController::Mute(int category, bool muted) {
  auto found = m_dictCategories.find(category);
  if (found == m_dictCategories.end()) return;
  auto& data = found->second;
  data.m_bMute = muted;
  if (data.m_oSource) data.m_oSource->SetMuted(muted);
  // A loop destroyed elsewhere leaves an empty handle here until the next loop of the category
  // starts, so each one is tested.
  for (auto& source : data.loopingSoundEvents)
    if (source) source->SetMuted(muted);
}

bool VexoSoundController::CategoryMuted(int category) const {
  auto found = m_dictCategories.find(category);
  // An unknown category counts as not muted, so whoever plays something has to look the category
  // up as well. A volume of 0 counts as muted.
  return found != m_dictCategories.end() && (globalMute || found->second.m_bMute || found->second.m_fVolume <= 0);
}

void VexoSoundController::SetCategoryVolume(int category, float volume) {
  auto found = m_dictCategories.find(category);
  if (found == m_dictCategories.end()) return;
  found->second.m_fVolume = volume;
  // Music plays on this very source and so follows the change; sources made later take the stored
  // volume.
  if (found->second.m_oSource) found->second.m_oSource->SetVolume(globalVolume * volume);
}

// ---------- events

void VexoSoundController::FireSoundEvent(const std::string& eventKey, int nValue, int category, float fadeIn,
                                         Callback callback) {
  FireSoundEventInternal(eventKey, m_data.get(), nValue, category, fadeIn, std::move(callback));
}

void VexoSoundController::FireRemoteSoundEvent(const std::string& bundleReference, const std::string& eventKey,
                                               int nValue, int category, float fadeIn, Callback callback) {
  auto found = m_downloadedData.find(bundleReference);
  // A shared_ptr of its own keeps this data alive through the call, even if a callback replaces
  // the entry. An entry that holds null is treated like a missing one.
  auto data = found == m_downloadedData.end() ? nullptr : found->second;
  if (!data) {
    engine::LogError("bundle not loaded, defaulting to default sound data");
    data = m_data;
  }
  FireSoundEventInternal(eventKey, data.get(), nValue, category, fadeIn, std::move(callback));
}

void VexoSoundController::AddRemoteSounds(const std::string& bundleReference, std::shared_ptr<VexoSoundData> data) {
  m_downloadedData[bundleReference] = std::move(data);
}

void VexoSoundController::FireSoundEventInternal(const std::string& eventKey, VexoSoundData* data, int nValue,
                                                 int category, float fadeIn, Callback callback) {
  // Calling an empty std::function throws; with this stand-by the paths below can call it without
  // a test.
  if (!callback) callback = [] {};
  if (!data) {
    engine::LogError("Invalid sound data");
    return callback();
  }
  for (auto& [name, bank] : data->soundBanks) {
    auto* event = bank.soundEvents.Find(eventKey);
    if (!event) continue;
    // Others wait for the end of this sound, such as the next ball's call, so they hear of every failure.
    if (!PlaySoundEvent(*event, category, nValue, fadeIn, callback)) callback();
    // The first bank that knows the event decides; a failure there doesn't move on to a later
    // bank.
    return;
  }
  callback();
}

// False means that onComplete hasn't been called and won't be, so the caller has to do it. True
// hands that duty to the load callback and StartEvent.
bool VexoSoundController::PlaySoundEvent(VexoSoundEvent& soundEvent, int category, int nValue, float fadeIn,
                                         const Callback& onComplete) {
  if (soundEvent.sounds.empty()) return false;
  // With three sounds, a value of 1 picks the second; -1 or 3 falls back to the playback type.
  // Only that fallback moves a sequential event on.
  bool isPicked = soundEvent.fireByValue && nValue >= 0 && nValue < int(soundEvent.sounds.size());
  const VexoSound* sound = isPicked ? &soundEvent.sounds[std::size_t(nValue)] : soundEvent.GetCurrentSound();
  if (!m_dictCategories.contains(category)) {
    engine::LogWarning("Invalid sound category: {}", category);
    return false;
  }
  if (!m_resourceLoader) {
    engine::LogError("Can't load files without resource loader");
    return false;
  }
  // Shared with the load callback, so that StopAudio can mark an event whose clip isn't here yet.
  // It is listed before the load begins, in case the callback comes at once.
  auto pending = std::make_shared<PendingEvent>(PendingEvent{soundEvent.soundEventName});
  m_pending.push_back(pending);
  std::string path = sound->LocalizedAudioPath();
  // Copies, since the data may be replaced before the clip arrives.
  auto start = [=, this, soundEvent = VexoSoundEvent(soundEvent), sound = *sound](bool, const AudioClip& clip) {
    // Compares pointers, so of several loads with the same key only this one leaves the list. It
    // happens first, as a failed or stopped load has to leave as well.
    std::erase(m_pending, pending);
    if (clip && audioParent && !pending->isStopped) {
      return StartEvent(soundEvent, sound, clip, category, fadeIn, onComplete);
    }
    if (!clip) engine::LogWarning("Could not load audio clip: {}", path);
    // Reached when the clip is missing, the parent is gone or the event was stopped; those who
    // wait are told in each case.
    onComplete();
  };
  m_resourceLoader->LoadAudioClip(path, engine::Bind(this, std::move(start)));
  return true;
}

void VexoSoundController::StartEvent(const VexoSoundEvent& soundEvent, const VexoSound& sound, const AudioClip& clip,
                                     int category, float fadeIn, const Callback& onComplete) {
  // PlaySoundEvent has checked the category and none is ever removed from the map, so at() finds
  // it.
  auto& data = m_dictCategories.at(category);
  // A copy lets several events of one category sound together, each with its own clip, loudness
  // and pitch.
  AudioSource* source = CopySource(*GetSource(data, category), soundEvent.soundEventName);
  source->SetClip(clip);
  source->SetLooping(soundEvent.loops);
  // A sound of 0.5 in an event of 0.8 gives 0.4. This has to come before the fade-in, which takes
  // the volume it finds as its target.
  source->SetVolume(sound.volume * soundEvent.volume);
  source->SetPitch(sound.useRandomPitch ? engine::TheRandom().Float(sound.pitchMin, sound.pitchMax) : 1);
  source->PlayAfter(soundEvent.delay);
  if (fadeIn > 0) VexoSubroutineController::StartCoroutine(FadeInSound(source, fadeIn));
  if (soundEvent.loops) {
    // Clears out loops that have gone, or the list would grow with each new one.
    std::erase_if(data.loopingSoundEvents, [](auto& own) { return !own; });
    data.loopingSoundEvents.push_back(source);
  } else {
    // With a delay of 0.5 and a clip of 2 seconds, the object goes after 3.5.
    source->GetObject().DestroyAfter(soundEvent.delay + clip->length + 1);
    VexoTimer::SetRealTimeTimeout(clip->length, onComplete);
  }
}

// Raises the volume from near silence to the one the source had at the start. The handle is tested
// after each wait, as the source may go between two frames.
Routine VexoSoundController::FadeInSound(engine::Handle<AudioSource> src, float fadeInTime) {
  if (!src) co_return;
  auto& world = engine::World::Get();
  double end = world.GetTime() + fadeInTime;
  float target = src->GetVolume(), volume = target, elapsed = 0;
  for (; world.GetTime() < end; co_await NextFrame{}) {
    if (!src || src->GetVolume() != volume) co_return;  // somebody lets it fade out already
    elapsed += world.GetFrameTime();
    // With a target of 0.8 and a fade of 2 seconds, 0.5 seconds in gives 0.2. The volume is
    // remembered, so that a change by someone else shows up in the next frame and ends this fade.
    src->SetVolume(volume = target * std::min(1.f, elapsed / fadeInTime));
  }
  // The loop may end a little short of the target, so the rest is made up here, unless someone
  // else has set the volume.
  if (src && src->GetVolume() == volume) src->SetVolume(target);
}

void VexoSoundController::StopAudio(const std::string& soundKey, int category, float fadeout) {
  if (soundKey.empty()) return;
  // Skips those already stopped, so two calls with the same key stop two loads.
  auto waits = [&](auto& pending) { return pending->key == soundKey && !pending->isStopped; };
  if (auto newest = std::ranges::find_if(m_pending.rbegin(), m_pending.rend(), waits); newest != m_pending.rend()) {
    (*newest)->isStopped = true;
  }
  // Counts down from the last child and ends at the first match, so one call stops at most one
  // running sound.
  for (int i = audioParent ? audioParent->GetChildCount() : 0; i-- > 0;) {
    Object* object = audioParent->GetChild(i);
    if (object->GetName() != soundKey) continue;
    object->SetName(soundKey + " (ending)");  // the next stop is for another one
    if (fadeout <= 0) return StopAndDestroy(object, category);
    return VexoSubroutineController::StartCoroutine(StopAndFadeOut(this, object, category, fadeout));
  }
}

// Static and built on handles, because the controller, the object and the source may each go while
// this waits.
Routine VexoSoundController::StopAndFadeOut(engine::Handle<VexoSoundController> self, engine::Handle<Object> obj,
                                            int category, float fadeout) {
  if (!obj) co_return;
  engine::Handle<AudioSource> source = obj->GetInChildren<AudioSource>();
  if (!source) {
    engine::LogError("No audio source on gameobject");
    obj->Destroy();
    co_return;
  }
  auto& world = engine::World::Get();
  double end = world.GetTime() + fadeout;
  float start = source->GetVolume(), elapsed = 0;
  for (; world.GetTime() < end && source; co_await NextFrame{}) {
    elapsed += world.GetFrameTime();
    // Starting at 0.8 with a fadeout of 2, the volume is 0.6 after 0.5 seconds. Writing it also
    // makes a running FadeInSound give up.
    source->SetVolume(start * std::max(0.f, 1 - elapsed / fadeout));
  }
  // Also reached when the source went early; StopAndDestroy then just destroys the object.
  if (self && obj) self->StopAndDestroy(obj.Get(), category);
}

// Ends a loop at once, but only silences a sound that plays once: StartEvent has already set the
// time for its object, and its callback still comes by timer.
void VexoSoundController::StopAndDestroy(Object* obj, int category) {
  auto* source = obj->GetInChildren<AudioSource>();
  if (!source) return obj->Destroy();
  source->Stop();
  if (!source->IsLooping()) return;  // it has its time to go
  if (auto found = m_dictCategories.find(category); found != m_dictCategories.end()) {
    std::erase_if(found->second.loopingSoundEvents, [&](auto& own) { return own == source; });
  }
  obj->Destroy();
}

// ---------- single sounds

void VexoSoundController::PlaySound(const std::string& resourcePath, int category,
                                    const VexoSoundModifier* randomizer) {
  // A muted sound isn't even loaded. The other PlaySound asks again, since the switch may have
  // changed by the time the clip is here.
  if (CategoryMuted(category)) return;
  if (!m_resourceLoader) return engine::LogError("Can't load files without resource loader");
  // The modifier is copied, as the caller's pointer may no longer hold when the clip arrives.
  auto play = [=, this, modifier = randomizer ? std::optional(*randomizer) : std::nullopt](bool,
                                                                                           const AudioClip& clip) {
    if (!clip) return engine::LogInfo("The sound {} could not be found", resourcePath);
    PlaySound(clip, category, modifier ? &*modifier : nullptr);
  };
  m_resourceLoader->LoadAudioClip(resourcePath, engine::Bind(this, std::move(play)));
}

void VexoSoundController::PlayRandomSound(const std::vector<std::string>& resourcePaths, int category,
                                          const VexoSoundModifier* randomizer) {
  if (auto* path = ListHelper::TrySelectRandom(resourcePaths)) PlaySound(*path, category, randomizer);
}

void VexoSoundController::PlaySound(const AudioClip& clip, int category, const VexoSoundModifier* randomizer) {
  auto found = m_dictCategories.find(category);
  if (found == m_dictCategories.end() || !audioParent || CategoryMuted(category)) return;
  AudioSource* source = GetSource(found->second, category);
  if (!randomizer) return source->PlayOnce(clip);
  float delay = engine::TheRandom().Float(0, randomizer->Delay());
  // The modifier changes volume, pitch and pan, which on the shared source would alter the
  // category's other sounds.
  source = CopySource(*source, source->GetObject().GetName());
  source->SetClip(clip);
  source->SetLooping(false);
  randomizer->ModifySource(*source);
  source->PlayAfter(delay);
  source->GetObject().DestroyAfter(delay + clip->length + 1);
}

void VexoSoundController::PlayLoopingAudioSource(const std::string& resourcePath, int category, bool crossfade,
                                                 float fadeDuration) {
  auto found = m_dictCategories.find(category);
  if (found == m_dictCategories.end() || !audioParent) return;
  if (!m_resourceLoader) return engine::LogError("Can't load files without resource loader");
  auto& data = found->second;
  // The new source serves the category from now on, silent until its clip is here.
  engine::Handle<AudioSource> old = data.m_oSource;
  // Emptied so that GetSource makes a new source instead of handing back the old one.
  data.m_oSource = nullptr;
  engine::Handle<AudioSource> source = GetSource(data, category);
  if (old && crossfade) {
    fadingAudio.emplace_back(old.Get()).FadeOut(fadeDuration);
  } else if (old) {
    old->GetObject().Destroy();
  }
  auto play = [=, this](bool, const AudioClip& clip) {
    if (!clip) {
      return engine::LogWarning("VexoSoundCOntroller::PlayLoopingAudioSource: couldn't find asset: {}", resourcePath);
    }
    // Looked up again when the clip comes, so a volume set during the load is the one used.
    auto& data = m_dictCategories.at(category);
    // If B is asked for while A still loads, B's source has replaced A's, and A's clip is dropped
    // here.
    if (!source || data.m_oSource != source) return;  // another one has taken its place
    source->SetPriority(BGMSourcePriority);
    source->SetVolume(data.m_fVolume * globalVolume);
    source->SetLooping(true);
    source->SetClip(clip);
    source->Play();
    if (crossfade) fadingAudio.emplace_back(source.Get()).FadeIn(fadeDuration);
  };
  m_resourceLoader->LoadAudioClip(resourcePath, engine::Bind(this, std::move(play)));
}
