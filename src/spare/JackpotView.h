// Jackpots side by side, each with its amount and its last winner.
#pragma once
#include <memory>
#include <optional>
#include <vector>

#include "engine/scene/SceneFile.h"
#include "spare/JackpotEventData.h"
#include "ui/texts/LMText.h"

// One jackpot of the row. Initialize has to come first, as the other methods use the data
// unchecked.
class JackpotTimer : public engine::Component {
  COMPONENT(JackpotTimer, engine::Component)
 public:
  void Initialize(std::shared_ptr<JackpotEventData> jackpotData);
  void UpdatePayoutText();
  bool IsPayoutValid() const { return m_jackpotData->IsPayoutValid(); }

 private:
  // Must be linked; the two texts below may be missing.
  engine::Linked<LMText> m_jackpotAmountText;
  engine::Handle<LMText> m_jackpotType, m_jackpotWinnerName;
  std::shared_ptr<JackpotEventData> m_jackpotData;
  // The interval is at most 1 second, and -2 + 1 lies before any clock time from 0 on.
  double m_lastTextUpdateTime = -2;  // of engine::RealTime; the first is due at once
};

// Owns the order of a frame: network state, validity, then the amounts.
class JackpotView : public engine::Component {
  COMPONENT(JackpotView, engine::Component)
 public:
  void Initialize(std::vector<std::shared_ptr<JackpotEventData>> jackpots);
  bool IsJackpotDataValid() const;  // else the amounts stand still

 protected:
  void OnFrame(float seconds) override;

 private:
  void UpdateOnlineStatus();

  engine::Linked<engine::Object> m_jackpotContainer, m_jackpotTimersParent;
  // Copied under m_jackpotTimersParent once for each jackpot; it has to carry a JackpotTimer.
  engine::Template m_jackpotTimerTemplate;
  engine::Handle<engine::Object> m_jackpotOfflineIcon;
  bool m_hideJackpotWhenOffline = false;
  std::vector<engine::Handle<JackpotTimer>> m_jackpotTimerViews;
  // Empty until the first frame has looked.
  std::optional<bool> m_lastIsNetworkAvailable;
};
