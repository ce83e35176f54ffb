#pragma once
#include "engine/draw/Image.h"
#include "engine/motion/Animator.h"
#include "engine/scene/SceneFile.h"
#include "screens/round/GameJackpot.h"
#include "ui/texts/LMText.h"
#include "ui/views/CasualViewBase.h"
#include "ui/widgets/NumberSpinner.h"

class GameSceneJackpotItem : public engine::Component {
  COMPONENT(GameSceneJackpotItem, engine::Component, LockAnimation, JackpotName, JackpotValue, BackgroundImage,
            JackpotIcon, CurrencyIcon, MaterialOnJackpotWon, OnWonAssets, m_wonValue, NextAvailableTierMarker,
            scaleOnWon, m_shades, m_icons)
 public:
  void Setup(const GameJackpot& jackpot, bool isFirstJackpot);
  void OnJackpotWon(const std::string& name);  // one of the round's, maybe another one
  void SetAsNextAvailableTier();
  const GameJackpot& GetJackpot() const { return *m_jackpot; }
  int GetShownValue() const { return jackpotIntValue; }

 protected:
  void OnFrame(float seconds) override;

 private:
  static constexpr float kRefreshInterval = 0.03f;
  void RefreshJackpot();
  void UpdateLockAnimationState();

  engine::Linked<engine::Animator> LockAnimation;
  engine::Linked<LMText> JackpotName;
  engine::Linked<engine::Text> JackpotValue;
  engine::Linked<engine::Image> BackgroundImage;
  engine::Handle<engine::Image> JackpotIcon, CurrencyIcon;
  engine::Material MaterialOnJackpotWon = engine::Material::Jackpot;
  std::vector<engine::Handle<engine::Object>> OnWonAssets;
  engine::Handle<engine::Text> m_wonValue;  // among them, what was won
  engine::Handle<engine::Object> NextAvailableTierMarker;
  float scaleOnWon = 1.3f;
  std::vector<engine::Handle<engine::Image>> m_shades;  // what is darker than the background
  std::vector<engine::Sprite> m_icons;                  // by the jackpot's index

  std::optional<GameJackpot> m_jackpot;
  int jackpotIntValue = -1;
  float timeSinceUpdate = 0;
  bool m_isWon = false;
};

// The round's jackpots. They are won in their order; the next one is marked.
class GameSceneJackpotView : public CasualViewItem {
  COMPONENT(GameSceneJackpotView, CasualViewItem, JackpotItemTemplate, JackpotItemParent, m_celebration,
            m_celebratedName, m_celebratedSum, m_celebratedColors)
 public:
  void Setup(const std::vector<GameJackpot>& jackpots);  // by their index
  void OnJackpotWon(int winningIndex, const std::vector<std::shared_ptr<Jackpot>>& jackpots);
  void EndCelebration() {
    if (m_celebration) m_celebration->SetTrigger("Hide");
  }
  GameSceneJackpotItem* GetActiveItem() const { return ActiveJackpotItem.Get(); }

 private:
  void Celebrate(const GameSceneJackpotItem& item);

  engine::Linked<GameSceneJackpotItem> JackpotItemTemplate;
  engine::Linked<engine::Object> JackpotItemParent;
  engine::Handle<engine::Animator> m_celebration;  // over the cards
  engine::Handle<LMText> m_celebratedName;
  engine::Handle<NumberSpinner> m_celebratedSum;
  std::vector<engine::Handle<engine::Image>> m_celebratedColors;
  engine::Handle<GameSceneJackpotItem> ActiveJackpotItem;  // none once all are won
  std::vector<engine::Handle<GameSceneJackpotItem>> jackpotItems;
};
