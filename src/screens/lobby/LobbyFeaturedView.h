// The strip of banners in the lobby. It shows one at a time, and goes on to the next by itself, with the mouse wheel or
// with a finger.
#pragma once
#include "ui/widgets/LMScrollPanel.h"

class LobbyFeaturedView : public LMScrollPanel {
  COMPONENT(LobbyFeaturedView, LMScrollPanel)
 public:
  void OnFeatureItemUpdated(int activeItems) { m_itemCount = activeItems; }
  int GetCurrentItemIndex() const;
  void ScrollToNext();  // after the last comes the first
  void ScrollToPrev();

  void OnDrag(const engine::PointerEvent& event) override;
  bool OnWheel(const engine::PointerEvent& event) override;

 protected:
  void OnStart() override { m_remainingInterval = m_autoScrollInterval; }
  void OnFrame(float seconds) override;

 private:
  void ScrollTo(int item);

  float m_autoScrollInterval = 0;  // seconds; 0: only the player moves it
  float m_remainingInterval = 0;
  int m_itemCount = 0;
};
