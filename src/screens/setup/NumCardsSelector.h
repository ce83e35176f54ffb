// Chooses among the stage's card options: a knob with a place for each, which the player taps or drags.
#pragma once
#include "engine/scene/SceneFile.h"
#include "engine/ui/Slider.h"

class CardSelectView;
class LumoraGame;
class StageData;

class NumCardsSelector : public engine::Component {
  COMPONENT(NumCardsSelector, engine::Component)
  HANDLERS(NumCardsSelector, OnClick, OnToggleSliderChange, OnToggleSliderPointerUp)
 public:
  void Setup(CardSelectView& cardSelectView, const StageData& stageData, LumoraGame& game);
  void SetLocked(bool locked) { m_autoToggleSlider->SetInteractable(!locked); }
  int OptionCount() const { return m_optionCount; }
  float GetValueForIndex(int index) const;
  void SetSelectedIndex(int index);

  void OnClick();  // the next one, and the first one after the last
  void OnToggleSliderChange() { SetSelectedIndex(GetIndex()); }
  void OnToggleSliderPointerUp() { SetSelectedIndex(GetIndex()); }

 protected:
  void OnLateFrame(float seconds) override;

 private:
  int GetIndex() const;

  engine::Linked<engine::Object> TwoCardManual, TwoCardAuto, FifteenCardAuto;  // what each option is called
  engine::Linked<engine::Slider> m_autoToggleSlider;
  engine::Linked<engine::Object> m_knob;    // jumps to its place
  engine::Linked<engine::Object> m_marker;  // glides after it
  int m_optionCount = 0;
  engine::Handle<LumoraGame> m_game;
  engine::Handle<CardSelectView> m_cardSelectView;
  bool m_isPlaced = false;
};
