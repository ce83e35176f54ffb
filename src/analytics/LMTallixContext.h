// Who plays and on what, as it is at the moment of each event. Nothing here can be set.
#pragma once
#include <functional>

#include "analytics/events/RuntimeContext.h"
#include "core/CasualGame.h"
#include "core/device/Device.h"

class LMTallixContext : public Tallix::RuntimeContext {
 public:
  using Text = Tallix::Text;
  struct Player {
    std::string userId;
    int level = 0;
    std::int64_t xp = 0, coins = 0, gems = 0;
  };
  // The player is asked for only while there is a game.
  LMTallixContext(engine::Handle<CasualGame> game, std::function<Player()> getPlayer, Facts facts);

  // Each call hands out the same object, made along with this context, so callers get an empty
  // JSON object and not a null pointer.
  Context GetContext() const override { return m_contextOverride; }
  void SetContext(const std::string&, const Tallix::EventValue&) override {}
  Text GetAdid() const override { return GetDeviceIdentifier("adid"); }
  Text GetIdfa() const override { return GetDeviceIdentifier("idfa"); }
  Text GetIfv() const override { return GetDeviceIdentifier("ifv"); }
  Text GetAndroidId() const override { return GetDeviceIdentifier("android_id"); }
  Text GetAdjustId() const override;
  Text GetKova() const override { return m_game ? m_game->GetKova() : ""; }
  // Each of these getters runs the callback again and keeps one member of the result. Level and
  // coins read one after the other therefore come from two separate snapshots of the player.
  Text GetUserId() const override { return GetPlayer().userId; }
  void SetUserId(Text) override {}
  int GetLevel() const override { return GetPlayer().level; }
  void SetLevel(int) override {}
  std::int64_t GetXP() const override { return GetPlayer().xp; }
  void SetXP(std::int64_t) override {}
  std::int64_t GetSoftCurrency() const override { return GetPlayer().coins; }
  void SetSoftCurrency(std::int64_t) override {}
  std::int64_t GetHardCurrency() const override { return GetPlayer().gems; }
  void SetHardCurrency(std::int64_t) override {}
  // Without a game the answer is false, and the game itself isn't asked.
  bool IsOnline() const override { return m_game && m_game->IsOnlineAndTimeValid(); }
  void SetOnline(bool) override {}
  std::map<std::string, std::string> GetABTests() const override { return {}; }
  void SetABTests(std::map<std::string, std::string>) override {}

 private:
  // Without a game or a callback this gives a default Player: an empty user id, and 0 for level,
  // xp, coins and gems. An empty std::function throws when called, so m_getPlayer has to be tested
  // before the call.
  Player GetPlayer() const { return m_game && m_getPlayer ? m_getPlayer() : Player(); }
  Text GetDeviceIdentifier(const std::string& name) const;

  const engine::Handle<CasualGame> m_game;
  const std::function<Player()> m_getPlayer;
  const Device m_vexoDevice;
  const Context m_contextOverride = std::make_shared<engine::JsonValue>(engine::JsonValue::object());
};
