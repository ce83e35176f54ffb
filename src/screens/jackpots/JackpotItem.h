// A jackpot in its own colour, with what it has grown to. A lock says that the bet is too low for it.
#pragma once
#include <optional>
#include <vector>

#include "engine/draw/Image.h"
#include "engine/motion/Animator.h"
#include "engine/scene/SceneFile.h"
#include "screens/jackpots/GameJackpot.h"
#include "ui/texts/LMText.h"

class JackpotItem : public engine::Component {
  COMPONENT(JackpotItem, engine::Component)
 public:
  void Setup(const GameJackpot& jackpot);
  void SetLocked(bool isLocked);
  void Hold();  // once it is won it grows on for others, but here what was won stays
  const GameJackpot& GetJackpot() const { return *m_jackpot; }
  int GetShownValue() const { return jackpotIntValue; }
  const std::string& GetName() const { return m_jackpot->Name(); }

 protected:
  void OnFrame(float seconds) override;

  engine::Linked<engine::Animator> LockAnimation;
  engine::Linked<LMText> JackpotName;
  engine::Linked<engine::Text> JackpotValue;
  engine::Linked<engine::Image> JackpotIcon, BackgroundImage;

 private:
  static constexpr float kRefreshInterval = 0.03f;
  void RefreshJackpot();

  std::vector<engine::Handle<engine::Image>> m_shades;  // what is darker than the background
  std::vector<engine::Sprite> m_icons;                  // from the lowest jackpot to the highest
  std::optional<GameJackpot> m_jackpot;
  int jackpotIntValue = -1;
  float timeSinceUpdate = 0;
  bool m_bIsLocked = false, m_isHeld = false;
};
