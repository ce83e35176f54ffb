// Coins and gems in the top bar. What is shown rolls to what the player owns as soon as it is told.
#pragma once
#include <cstdint>

#include "engine/draw/Canvas.h"
#include "engine/scene/SceneFile.h"
#include "ui/sound/IHudMenuViewAudio.h"
#include "ui/widgets/NumberSpinner.h"

class Wallet : public engine::Component {
  COMPONENT(Wallet, engine::Component)
 public:
  void Configure(IHudMenuViewAudio* audio, bool hasGems);
  void SetAudio(IHudMenuViewAudio* audio) { m_audio = audio; }
  void Set(std::int64_t coins, int gems);
  void Refresh(bool animate);  // otherwise the next frame does it, animated

 protected:
  void OnFrame(float seconds) override;
  void OnDisable() override { StopRolling(); }

 private:
  void OnCoinRollUpStart();
  void OnCoinRollUpEnd();
  void ShowRolling(bool rolling);
  void StopRolling();

  engine::Handle<NumberSpinner> m_coinView, m_gemView;
  engine::Handle<engine::CanvasGroup> m_StaticCoin, m_SpinningCoin;
  engine::Handle<engine::Object> m_gemContainer;

  std::int64_t m_coins = 0;
  int m_gems = 0;
  IHudMenuViewAudio* m_audio = nullptr;
  bool m_isRolling = false;  // the sound of rolling coins goes on until it is stopped
};
