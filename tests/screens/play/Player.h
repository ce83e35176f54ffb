// A player before the real game, with a finger and with eyes, over the local services.
//
//   Player player(m_server);
//   player.ComeToLobby();
//   player.ChooseStage("Castle Dream");
//   player.StartRound(Cards::Fifteen);
//   player.PlayRound();                   // until the summary
//   player.GoToLobby();
//
// Frames come as fast as the machine makes them. Services answer in no time of the game's, unless they are in trouble.
// What doesn't come, or can't be touched, throws: a player would be stuck there.
#pragma once
#include <functional>
#include <set>
#include <string>
#include <vector>

#include "core/LumoraGame.h"
#include "engine/scene/World.h"
#include "kit/CapturedLog.h"
#include "services/Server.h"

class PopupView;

enum class Cards { ByHand, Two, Fifteen };

class Player {
 public:
  explicit Player(services::Server& services);
  explicit Player(const std::string& services);  // their address, when they run elsewhere
  ~Player();

  // ---------- time
  void Step(float seconds);   // a frame, whatever is asked of services meanwhile
  void Frame(float seconds);  // and then their answers
  void Frame() { Frame(frameTime); }
  void Pass(float seconds);
  void WaitFor(const std::string& what, const std::function<bool()>& isThere);
  std::function<void()> onFrame;  // whoever watches
  float frameTime = 0.05f;        // seconds; with longer frames less is drawn, and he gets on sooner
  double Now() const { return m_now; }

  // ---------- what he sees; none when it isn't there or switched off
  std::string Scene() { return world.GetActiveScene().GetName(); }
  engine::Object* Find(const std::string& path);
  std::string WordsInSight();
  static bool IsInSight(const engine::Object& object);
  PopupView* FindPopup();
  template <class T>
  std::vector<T*> FindAll() {
    std::vector<T*> all;
    for (engine::Object* object : world.GetAllObjects())
      if (T* found = object->IsRunning() ? object->Get<T>() : nullptr) all.push_back(found);
    return all;
  }

  // ---------- his finger
  void Tap(engine::Object& object);
  void Tap(const std::string& path);
  void PressBack();
  void CloseLastPopup();                                                   // by the button that a player would press
  void Connect();                                                          // on the boards' page, from the lobby
  void ClosePopups();                                                      // also those that follow each other
  void Buy(const std::string& button, const std::string& answer = "Buy");  // and answers the question whether to pay

  // ---------- his way
  void ComeToLobby();  // from the start of the game
  void ChooseStage(const std::string& name);
  void StartRound(Cards cards);  // on the setup screen
  void PlayRound();              // with all that can be tapped
  void PlayBonusGame();          // if the round has won one
  void LeaveRound();
  void GoToLobby();  // from any screen of a round
  void Replay();
  void FindWayToLobby();  // from wherever he got to, with what a lost player would try

  static LumoraGame& Game() { return *LumoraGame::Get(); }
  int Coins();
  int CoinsAtServices();  // after the time that it takes to send them; -1 for none

  CapturedLog log;
  engine::World world;

 private:
  void WatchRequests();
  void WaitForScene(const std::string& name, const std::string& object);

  services::Server* m_services = nullptr;
  double m_now = 100;
  void* m_web = nullptr;  // the web layer whose requests are counted
  std::set<const void*> m_openRequests;
};
