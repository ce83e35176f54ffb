// The game's buttons: they click, and are painted from a palette, darker while they are pressed or off.
#pragma once
#include "engine/draw/Canvas.h"
#include "engine/draw/Effects.h"
#include "engine/ui/Selectable.h"
#include "ui/colors/LMColorPallettes.h"
#include "ui/sound/LMSoundEvents.h"
#include "ui/texts/LMText.h"
#include "ui/widgets/GradientImage.h"

class LMBaseButton : public engine::Button {
  COMPONENT(LMBaseButton, engine::Button)
 public:
  virtual void ClickButton() { GetClick().Raise(); }  // as a tap would
  virtual void ButtonClicked();

 protected:
  void OnWake() override;

 private:
  bool PlaySound = true;
  LMSoundEvents::EventKey soundEvent = LMSoundEvents::EventKey::OnButtonClick;
};

class LMButton : public LMBaseButton {
  COMPONENT(LMButton, LMBaseButton)
 public:
  void SetIcon(const std::string& path);
  void SetText(const std::string& text, bool localized);
  void SetBackgroundColor(LMColorPallettes newBackgroundColor);
  virtual void SetState(bool active, LMColorPallettes color);
  void Hold();  // takes no more taps, but keeps its colour: this is what the player has chosen

 protected:
  void OnStateChanged(State state) override;
  void ClearState() override;

 private:
  void SetBackgroundColorState(float multi);
  void Paint(const std::vector<engine::Color>& palette);

  engine::Handle<GradientImage> m_gradient;
  engine::Handle<engine::Image> m_background, m_tab, m_highlight, m_lowlight;
  engine::Handle<engine::Shadow> m_shadow;
  engine::Handle<LMText> m_text;
  engine::Handle<engine::Image> m_icon;
  LMColorPallettes backgroundColor = LMColorPallettes::Null;
  LMColorPallettes oldBackgroundColor = LMColorPallettes::PalletteCount;  // none was applied yet
};

// One of the tabs of a CasualTabbedView.
class LMTabButton : public LMBaseButton {
  COMPONENT(LMTabButton, LMBaseButton)
 public:
  void SetFocus(bool inFocus);
  bool HasFocus() const;

 private:
  engine::Handle<engine::CanvasGroup> m_UnFocusedTab, m_FocusedTab;
};
