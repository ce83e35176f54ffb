#pragma once
#include "screens/jackpots/JackpotItem.h"
#include "ui/views/CasualViewBase.h"
#include "ui/widgets/NumberSpinner.h"

class GameSceneJackpotItem : public JackpotItem {
  COMPONENT(GameSceneJackpotItem, JackpotItem)
 public:
  void Setup(const GameJackpot& jackpot, bool isFirstJackpot);
  void OnJackpotWon(const std::string& name);  // one of the round's, maybe another one
  void SetAsNextAvailableTier();
  void Replace();                // a greater one is paid in its place: low and dark, without a sum
  void Grow(float height);       // into the room that the replaced ones have left
  float GetSpareHeight() const;  // that it leaves when it is replaced

 private:
  static constexpr float kReplacedHeight = 92;
  engine::Handle<engine::Image> CurrencyIcon;
  engine::Material MaterialOnJackpotWon = engine::Material::Jackpot;
  std::vector<engine::Handle<engine::Object>> OnWonAssets;
  engine::Handle<engine::Text> m_wonValue;                                 // among them, what was won
  std::vector<engine::Handle<engine::Object>> m_smallParts, m_largeParts;  // before and after it has grown
  engine::Handle<engine::Image> m_largeIcon;
  engine::Handle<LMText> m_largeName;
  engine::Handle<engine::Object> NextAvailableTierMarker;
  float scaleOnWon = 1.3f;
};

// The round's jackpots. They are won in their order; the next one is marked.
class GameSceneJackpotView : public CasualViewItem {
  COMPONENT(GameSceneJackpotView, CasualViewItem)
 public:
  void Setup(const std::vector<GameJackpot>& jackpots);  // by their index
  void OnJackpotWon(int winningIndex, const std::vector<std::shared_ptr<Jackpot>>& jackpots);
  void PlaceSignAbove(engine::Vec2 place, float scale);  // the cards, where the top bar makes room for it
  void EndCelebration() {
    for (auto& part : {m_celebration, m_night, m_above})
      if (part) part->SetTrigger("Hide");
  }
  GameSceneJackpotItem* GetActiveItem() const { return ActiveJackpotItem.Get(); }

 private:
  void Celebrate(const GameSceneJackpotItem& item);

  engine::Linked<GameSceneJackpotItem> JackpotItemTemplate;
  engine::Linked<engine::Object> JackpotItemParent;
  engine::Handle<engine::Animator> m_celebration;            // a sign over the cards
  engine::Handle<engine::Animator> m_night;                  // and what flies behind them
  engine::Handle<engine::Animator> m_above;                  // what else stands above the cards
  std::vector<engine::Handle<engine::Object>> m_grandParts;  // of both, for the greatest one
  engine::Handle<engine::Image> m_celebratedIcon;
  float m_signScale = 1;
  bool m_isSignAbove = false;
  std::vector<engine::Sprite> m_signIcons;  // by index
  engine::Handle<LMText> m_celebratedName;
  engine::Handle<NumberSpinner> m_celebratedSum;
  std::vector<engine::Handle<engine::Image>> m_celebratedColors;
  engine::Handle<GameSceneJackpotItem> ActiveJackpotItem;  // none once all are won
  std::vector<engine::Handle<GameSceneJackpotItem>> jackpotItems;
};
