// The game's text. It shows the translation of its tag, or the tag itself, and can bounce when it changes.
//
//   + LMText localizedTag=play_button size=60          in a scene file
//   m_title->SetText("stage_unlocked", true);          a reference
//   m_name->ShowWords(player.name);                    as they stand
//   m_amount->ShowNumber(1250);                        "1,250"
//   m_amount->SetText("1,250", false, true);           with a bounce
#pragma once
#include "engine/draw/Text.h"
#include "ui/tweens/VexoAnimChain.h"

class LocalizedText : public engine::Text {
  COMPONENT(LocalizedText, engine::Text)
  std::string m_key;  // translates nothing by itself
};

class LMText : public LocalizedText {
  COMPONENT(LMText, LocalizedText)
 public:
  void SetText(const std::string& newLocalizationTag, bool bNeedsLocalization, bool bounceTextOnUpdate = false);
  void ShowWords(const std::string& words) { SetText(words, false); }
  void ShowNumber(std::int64_t number);
  const std::string& GetLocalizedTag() const { return m_LocalizedTag; }
  void UpdateText();
  void ApplyBounceAnimation();
  static void UpdateAll();  // after the language has changed

 protected:
  void OnStart() override;

 private:
  void FixBadAnimationCurves();

  std::string m_LocalizedTag;  // empty: the text stays as it is
  bool isLocalized = true;
  bool bounceTextOnUpdate = false;
  bool bDirtyText = true;
  engine::Vec2 textScaleFactor{1.1f, 1.1f};
  float durationOfAnimIntro = 0.1f;
  VexoAnimEaseType easeOfAnimIntro = VexoAnimEaseType::Linear;
  float durationOfAnimOutro = 0.2f;
  VexoAnimEaseType easeOfAnimOutro = VexoAnimEaseType::BounceOut;
  std::shared_ptr<VexoAnimChain> m_chain;  // the running bounce
};
