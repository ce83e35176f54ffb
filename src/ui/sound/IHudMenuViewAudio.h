// What the top bar and the screens of a round play their sounds through: the sound controller, or a scene that notes
// what it has started.
#pragma once
#include <functional>
#include <string>

#include "ui/sound/LMSoundEvents.h"

class IHudMenuViewAudio {
 public:
  using EventKey = LMSoundEvents::EventKey;
  using Callback = std::function<void()>;

  // The value picks one of the event's sounds, such as a ball's number. The callback comes when the sound is over, or
  // at once when there is none.
  virtual void FireSoundEvent(EventKey eventKey, int value = -1, SoundCategory category = SoundCategory::SFX,
                              float fadeIn = -1, Callback callback = {}) = 0;
  virtual void StopSoundEvent(EventKey eventKey, SoundCategory category = SoundCategory::SFX, float fadeout = -1) = 0;
  // From the sounds that a stage brings.
  virtual void FireRemoteSoundEvent(const std::string& sBundleReference, EventKey eventKey, int value = -1,
                                    SoundCategory category = SoundCategory::SFX, float fadeIn = -1,
                                    Callback callback = {}) = 0;

 protected:
  ~IHudMenuViewAudio() = default;
};
