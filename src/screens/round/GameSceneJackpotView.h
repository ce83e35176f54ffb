#pragma once
#include "engine/draw/Image.h"
#include "engine/motion/Animator.h"
#include "engine/scene/SceneFile.h"
#include "screens/round/GameJackpot.h"
#include "ui/texts/LMText.h"
#include "ui/views/CasualViewBase.h"

class GameSceneJackpotItem : public engine::Component {
  COMPONENT(GameSceneJackpotItem, engine::Component, LockAnimation, JackpotName, JackpotValue, BackgroundImage,
            JackpotIcon, CurrencyIcon, MaterialOnJackpotWon, OnWonAssets, NextAvailableTierMarker, scaleOnWon, m_shades,
            m_icons)
 public:
  void Setup(const GameJackpot& jackpot, bool isFirstJackpot);
  void OnJackpotWon(const std::string& name);  // one of the round's, maybe another one
  void SetAsNextAvailableTier();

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
  engine::Handle<engine::Object> NextAvailableTierMarker;
  float scaleOnWon = 1.3f;
  std::vector<engine::Handle<engine::Image>> m_shades;  // what is darker than the background
  std::vector<engine::Sprite> m_icons;                  // by the jackpot's index

  std::optional<GameJackpot> m_jackpot;
  int jackpotIntValue = -1;
  float timeSinceUpdate = 0;
};

// The round's jackpots. They are won in their order; the next one is marked.
class GameSceneJackpotView : public CasualViewItem {
  COMPONENT(GameSceneJackpotView, CasualViewItem, JackpotItemTemplate, JackpotItemParent)
 public:
  void Setup(const std::vector<GameJackpot>& jackpots);  // by their index
  void OnJackpotWon(int winningIndex, const std::vector<std::shared_ptr<Jackpot>>& jackpots);
  GameSceneJackpotItem* GetActiveItem() const { return ActiveJackpotItem.Get(); }

 private:
  engine::Linked<GameSceneJackpotItem> JackpotItemTemplate;
  engine::Linked<engine::Object> JackpotItemParent;
  engine::Handle<GameSceneJackpotItem> ActiveJackpotItem;  // none once all are won
  std::vector<engine::Handle<GameSceneJackpotItem>> jackpotItems;
};
