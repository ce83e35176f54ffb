// Everything that moves by tweens, speaks the player's language, sounds, or comes from the network, on one screen.
#pragma once
#include "assets/VexoImageCacher.h"
#include "engine/draw/Image.h"
#include "engine/scene/SceneFile.h"
#include "engine/ui/Slider.h"
#include "ui/texts/CountDownTimer.h"
#include "ui/texts/LMText.h"
#include "ui/tweens/VexoAnim.h"

class MediaGallery : public engine::Component {
  COMPONENT(MediaGallery, engine::Component)
  HANDLERS(MediaGallery, NextLanguage, LobbyMusic, RoundMusic, BonusMusic, CallBalls, MuteMusic, MuteCaller, FetchAgain,
           FetchVoices, ShowPicture)
 public:
  void NextLanguage();
  void LobbyMusic();
  void RoundMusic();
  void BonusMusic();
  void CallBalls();  // all 75, one after the other
  void MuteMusic();
  void MuteCaller();
  void FetchVoices();
  void FetchAgain();  // what the device has kept is thrown away first
  void ShowPicture();

 protected:
  void OnStart() override;
  void OnFrame(float seconds) override;
  void OnDestroy() override;

 private:
  void AddCurves();
  void MoveAlong(engine::Object& place, VexoAnimTraversalType way);
  void StopMusic();
  void CallNextBall();

  engine::Linked<engine::Object> m_curves, m_curve;  // the second is copied for each
  engine::Linked<engine::Object> m_straight, m_bent;
  engine::Linked<LMText> m_counter, m_countdown, m_language;
  engine::Linked<engine::Slider> m_bar;
  engine::Linked<LMText> m_bundles;
  engine::Linked<engine::Image> m_picture;
  std::unique_ptr<CountDownTimer> m_timer;
  std::unique_ptr<VexoImageCacher> m_images;  // from the start on
  float m_sinceCount = 0;
  int m_count = 0, m_ball = 75, m_startCount = 0;
};
