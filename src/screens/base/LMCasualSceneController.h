// The base of this game's scenes. It remembers which screen is open, for whoever is told of a crash and for the way
// back. The back key closes what lies on top, one thing after the other, before it reaches the screen itself.
#pragma once
#include "core/scenes/CasualSceneController.h"

class LMCasualSceneController : public CasualSceneController {
  COMPONENT(LMCasualSceneController, CasualSceneController)
 public:
  void Initialize() override;
  void OnSceneLoaded() override;
  void HandleBackButtonPress() final;

  // A text that the scene was opened with; none without it.
  const std::string* FindParameter(const char* name) const;

 protected:
  virtual void OnBackKey();  // nothing lies over the screen: its views know the way back
  virtual std::string GetReportedName() const;
};
