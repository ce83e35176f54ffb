// Asks players who come back again and again whether they want to rate the game in its store.
#pragma once
#include "ui/popups/PopupView.h"

class LMCasualViewController;

class StoreRatingPrompt : public PopupView {
  COMPONENT(StoreRatingPrompt, PopupView)
  HANDLERS(StoreRatingPrompt, RateNow, AskLater, NeverAsk)
 public:
  struct Thresholds {
    float daysUntilPrompt = 3;
    int usesUntilPrompt = 10;
  };
  static void CountUse();  // once a run
  static void TryPromptForRating(CasualViewController& controller, const Thresholds& thresholds);

  void RateNow();
  void AskLater();  // after as many days and uses as the first time
  void NeverAsk();
  void ClosePopup() override { AskLater(); }

 private:
  static bool ShouldPrompt(const Thresholds& thresholds);
};
