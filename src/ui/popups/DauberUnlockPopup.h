// Presents what has become of a dauber: a new one, a new level, or its last one. It can be put to use at once when
// it is stronger than the one in use, or new and as strong.
//
//   if (auto* popup = DauberUnlockPopup::Announce(controller, parent, reward, [] { ... })) popup->Show();
#pragma once
#include "economy/daubers/Dauber.h"
#include "engine/draw/Image.h"
#include "engine/motion/ParticleSystem.h"
#include "refdata/rewards/Reward.h"
#include "ui/colors/LMColorPallettes.h"
#include "ui/popups/PopupView.h"
#include "ui/texts/LMText.h"

class LMSoundController;

class DauberUnlockPopup : public PopupView {
  COMPONENT(DauberUnlockPopup, PopupView)
  HANDLERS(DauberUnlockPopup, OnCloseClicked, OnEquipButtonClicked, ClosePopup)
 public:
  static DauberUnlockPopup* Create(CasualViewController* controller, engine::Object* parent,
                                   const std::string& dauberRef, LMSoundController* audio, Done continueCallback);
  // For pieces that the player has just got; not shown yet. None when they have brought neither dauber nor level.
  static DauberUnlockPopup* Announce(CasualViewController* controller, engine::Object* parent, const Reward& pieces,
                                     Done continueCallback);
  void OnCloseClicked() { Hide(m_continueCallback); }
  void ClosePopup() override { OnCloseClicked(); }
  void OnEquipButtonClicked();

 protected:
  void OnShowStart(Done onShowComplete) override;
  void OnShowFinished(Done onShowComplete) override;

 private:
  enum class News { None, Dauber, Level, LastLevel };
  static News FindNews(const Dauber& dauber, int newPieces);
  void Setup(const std::string& dauberRef, News news, LMSoundController* audio, Done continueCallback);
  void ShowStars(int count);
  void PaintLight(LMColorPallettes palette);  // of what has happened
  void PaintTier(LMColorPallettes palette);   // how rare it is

  engine::Handle<engine::Image> m_dauberImage, m_dauberEchoImage;
  engine::Handle<LMText> m_titleText, m_nameText, m_tierText, m_effectText;
  std::vector<engine::Handle<engine::Graphic>> m_rays;
  engine::Handle<engine::Image> m_warmth, m_tierGround;
  std::vector<engine::Handle<engine::Object>> m_equipButtons;  // and what belongs to them; else there is only OK
  engine::Handle<engine::Object> m_okButton;
  engine::Handle<engine::Object> m_star;  // for one level; the others are copies in an arc
  engine::Handle<engine::ParticleSystem> m_confetti;
  std::vector<engine::Handle<engine::Object>> m_stars;
  std::string m_dauberRef;
  engine::Handle<LMSoundController> m_audio;
  Done m_continueCallback;
};
