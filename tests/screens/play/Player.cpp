/*
 * Plays the real game as a person would, with eyes, a finger and a clock of his own. Game time
 * moves only in Step; Frame adds the wait for open web requests, and Pass and WaitFor repeat
 * Frame. Finding, tapping and closing popups build on these, and the ways from screen to screen
 * build on those in turn. The clock, the input and the address of the services belong to the whole
 * process, so one player has to be gone before the next is made.
 */
#include "screens/play/Player.h"

#include <chrono>
#include <cmath>
#include <cstdlib>
#include <stdexcept>
#include <thread>

#include "bingo/round/LMGameLogicConfig.h"
#include "bingo/rules/CardData.h"
#include "core/web/VexoWebController.h"
#include "economy/inventory/InventoryController.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Text.h"
#include "engine/platform/Application.h"
#include "engine/platform/Device.h"
#include "engine/scene/SceneFile.h"
#include "engine/ui/Dispatch.h"
#include "engine/ui/Selectable.h"
#include "kit/Tap.h"
#include "screens/league/SeasonResultPopup.h"
#include "screens/lobby/StageView.h"
#include "screens/round/LMClickableBonus.h"
#include "screens/round/cards/LMBingoCellView.h"
#include "screens/store/FullStorePopup.h"
#include "screens/store/LocalStoreWindow.h"
#include "ui/popups/PopupView.h"

using engine::Object;

namespace {

constexpr auto kPatience = std::chrono::seconds(90);  // until he thinks that it hangs, also on a busy machine

// Things come and go; only what takes a tap right now is worth one.
bool TakesTaps(const Object& object) {
  // An object without a Selectable counts as ready as soon as it is in sight.
  const auto* button = object.Get<engine::Selectable>();
  return Player::IsInSight(object) && (!button || button->IsInteractable());
}

}  // namespace

// Only a player made this way can ask CoinsAtServices, which reads the database of this server.
Player::Player(services::Server& services) : Player(services.Url()) { m_services = &services; }

// The address and the held clock are set before Bootstrap loads, so that whatever starts there
// finds them. The input is shared by the process and may still hold a touch of the last player.
Player::Player(const std::string& services) {
  setenv("LUMORA_SERVICES", services.c_str(), 1);
  engine::HoldRealTime(m_now);
  engine::Input::Get().Reset();
  engine::AddDrawing(world);
  engine::AddInput(world);
  world.LoadScene("Bootstrap");
}

Player::~Player() {
  unsetenv("LUMORA_SERVICES");
  engine::HoldRealTime({});
  engine::HoldNetworkReachable({});
  engine::ForgetQuitRequest();
}

// ---------- time

void Player::Step(float seconds) {
  // The clock goes first, so that the world's step already sees the new time. Requests are watched
  // last, because this very step may have made a new web layer.
  engine::HoldRealTime(m_now += seconds);
  world.Step(seconds);
  engine::RunCallsAfterFrame();
  WatchRequests();
}

// A restart makes a new web layer, and nobody waits for the requests of the old one.
void Player::WatchRequests() {
  auto game = LumoraGame::Get();
  auto* web = game ? game->m_vexoWebController : nullptr;
  if (!web || web == m_web) return;
  m_web = web;
  m_openRequests.clear();
  web->AddBeforeRequestHandler([this](VexoRequest& request) {
    // What is sent while offline isn't counted, so Frame doesn't spend its patience on it.
    if (Game().IsOnline()) m_openRequests.insert(&request);
  });
  web->AddAfterResponseHandler([this](VexoRequest& request) { m_openRequests.erase(&request); });
}

// Time moves once; then up to 300 steps of zero seconds let answers come in, with a real
// millisecond of sleep before each. To the game, a quick answer thus takes no time. The call of
// onFrame comes once per frame, not per step.
void Player::Frame(float seconds) {
  Step(seconds);
  for (int patience = 300; !m_openRequests.empty() && patience > 0; --patience) {
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
    Step(0);
  }
  m_openRequests.clear();  // for those that are left, the game has to wait
  if (onFrame) onFrame();
}

// Rounds up to whole frames: if a frame is 0.05 long, 0.12 takes three of them.
void Player::Pass(float seconds) {
  for (; seconds > 0; seconds -= frameTime) Frame();
}

// Asks before the first frame, so nothing moves if it is there already. The limit is in real time
// and is checked only between two questions. A question may itself tap and pass time, as
// CloseLastPopup and FindWayToLobby do.
void Player::WaitFor(const std::string& what, const std::function<bool()>& isThere) {
  using Clock = std::chrono::steady_clock;  // others load, and have to get there in real time
  for (const auto end = Clock::now() + kPatience; !isThere();) {
    if (Clock::now() > end) {
      throw std::runtime_error(what + " doesn't come, on the screen " + Scene() + WordsInSight());
    }
    Frame();
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
}

// ---------- what he sees

Object* Player::Find(const std::string& path) {
  for (auto& root : world.GetActiveScene().GetRoots())
    if (Object* object = engine::FindInScope(*root, path); object && object->IsRunning()) return object;
  return nullptr;
}

// Only the one point that PlaceOf gives counts, not the whole area: on a screen 1920 wide, x =
// 1919 is in sight and 1920 is not. Whether something else covers it isn't asked.
bool Player::IsInSight(const Object& object) {
  if (!object.IsRunning() || !object.GetRect() || !object.GetInParents<engine::Canvas>()) return false;
  const auto place = PlaceOf(object);
  const auto& screen = engine::TheScreen();
  return place.x >= 0 && place.y >= 0 && place.x < float(screen.width) && place.y < float(screen.height);
}

std::string Player::WordsInSight() {
  std::string words;
  for (auto* text : FindAll<engine::Text>())
    if (!text->GetText().empty()) words += " | " + text->GetText();
  return words;
}

PopupView* Player::FindPopup() {
  if (auto payments = FindAll<LocalStoreWindow>(); !payments.empty()) return payments.back();  // over all else
  auto popups = FindAll<PopupView>();
  return popups.empty() ? nullptr : popups.back();
}

int Player::Coins() { return Game().m_inventory->QuantityOfItem("coins"); }

// Waits up to 60 seconds of game time until both sides agree, then returns what the services have,
// equal or not. It is -1 if they have no row for his coins.
int Player::CoinsAtServices() {
  const auto read = [&] {
    auto rows = m_services->GetDatabase().Run(
        "SELECT traits ->> 'quantity' FROM items WHERE player = ? AND reference = 'coins'", {Game().GetUserID()});
    return rows.empty() ? -1 : int(rows[0].Int(0));
  };
  // Changes are collected for some seconds, and what couldn't be sent is sent again.
  for (int second = 0; second < 60 && read() != Coins(); ++second) Pass(1);
  return read();
}

// ---------- his finger

void Player::Tap(Object& object) {
  ::Tap(object, [this] { Frame(); });
}

void Player::Tap(const std::string& path) {
  WaitFor(path, [&] {
    auto* object = Find(path);
    return object && TakesTaps(*object);
  });
  // Finding it again is sound, as WaitFor runs no frame after the answer was yes.
  Tap(*Find(path));
}

void Player::PressBack() {
  engine::Input::Get().KeyDown(engine::Key::Back);
  Frame();
}

void Player::CloseLastPopup() {
  // A handle, since the popup may vanish during any frame below; an empty handle is the sign that
  // it is closed.
  const engine::Handle popup = FindPopup();
  if (!popup) return;
  Pass(0.6f);  // it arrives
  if (!popup) return;
  WaitFor("the end of " + popup->GetObject().GetName(), [&] {
    if (!popup) return true;
    // These two are left by the Back key instead of a button.
    if (dynamic_cast<FullStorePopup*>(popup.Get()) || dynamic_cast<SeasonResultPopup*>(popup.Get())) {
      PressBack();
      Pass(1);
      return !popup;
    }
    // The order matters: the first of these that takes a tap is used, one per try. The topmost
    // popup is looked up anew, so one that has come over ours is dealt with first.
    for (auto* name : {"Close", "Continue", "Collect", "Ok", "Cancel", "Skip"}) {
      auto* button = FindPopup()->GetObject().FindChild(name);
      if (!button || !TakesTaps(*button)) continue;
      Tap(*button);
      Pass(0.6f);
      break;
    }
    return !popup;
  });
}

void Player::Connect() {
  Tap("Bottom/Top");
  WaitFor("the question to connect", [&] { return Find("Connect/Join"); });
  Pass(1.5f);  // it slides in
  Tap("Connect/Join");
  WaitFor("the board", [&] { return !Find("Connect/Join"); });
}

// The half second gives a following popup time to show up, so a whole chain of them is closed.
void Player::ClosePopups() {
  while (FindPopup()) {
    CloseLastPopup();
    Pass(0.5f);
  }
}

void Player::Buy(const std::string& button, const std::string& answer) {
  Tap(button);
  WaitFor("the question whether to pay", [this] { return Find("Payment/Window/Panel") != nullptr; });
  Pass(1);
  Tap("Payment/Window/Panel/" + answer);
}

// ---------- his way

void Player::WaitForScene(const std::string& name, const std::string& object) {
  // Ends with a second for things to settle and with the popups closed, so the caller can tap at
  // once.
  WaitFor("the screen " + name, [&] {
    // Who is quick hears of his new level before he gets on.
    if (Scene() == "GameSummary" && name != "GameSummary") ClosePopups();
    return Scene() == name && Find(object);
  });
  Pass(1);
  ClosePopups();
}

void Player::ComeToLobby() {
  WaitFor("the splash screen", [&] { return Scene() == "Lobby" || Find("Buttons/Play"); });
  if (Scene() != "Lobby") {
    Pass(0.5f);
    Tap("Buttons/Play");
  }
  WaitForScene("Lobby", "Stages/View/Things/Stage");
}

void Player::ChooseStage(const std::string& name) {
  auto isMeant = [&](StageView* tile) { return tile->GetObject().GetInChildren<engine::Text>()->GetText() == name; };
  for (auto* tile : FindAll<StageView>()) {
    if (!isMeant(tile)) continue;
    auto& picture = *tile->GetObject().FindChild("Tile");
    auto& input = engine::Input::Get();
    // Tiles that are off the screen come by a pull.
    auto isOff = [&] { return std::abs(PlaceOf(picture).x - 960) > 840; };
    // A tile is off if it is more than 840 from the middle at 960, so outside 120 to 1800. For one
    // at 2200 the finger goes left from 960 to 460 in ten steps, and it is measured again after
    // two seconds.
    for (int pulls = 0; pulls < 10 && isOff(); ++pulls) {
      const float way = PlaceOf(picture).x > 960 ? -50 : 50;
      input.PointerDown({960, 540});
      Frame();
      for (int step = 1; step <= 10; ++step) {
        input.PointerMove({960 + way * float(step), 540});
        Frame();
      }
      input.PointerUp({960 + way * 10, 540});
      Pass(2);
    }
    for (int taps = 0; taps < 3 && Scene() == "Lobby"; ++taps) {  // an open menu takes the first one
      Tap(picture);
      Pass(1.5f);
    }
    WaitForScene("GameSetup", "Play");
    Pass(1.5f);
    if (!Find("Window/Panel/Close")) return;  // the help comes only once
    Tap("Window/Panel/Close");
    return Pass(1);
  }
  throw std::runtime_error("There is no stage " + name);
}

void Player::StartRound(Cards cards) {
  static constexpr const char* kOptions[] = {"Manual", "Auto", "Many"};
  // The value of Cards is the index, so kOptions has to keep the order of that enum. Where a lock
  // is shown, no option is tapped and the round starts with what is set.
  if (!Find("Cards/Lock")) Tap(kOptions[int(cards)]);
  Tap("Play");
  WaitFor("the round", [&] { return Scene() == "Game" && Find("Cards"); });
}

void Player::PlayRound() {
  std::vector<engine::Handle<LMBingoCellView>> cells;  // that want his finger
  // Without auto daub he has to mark the numbers himself. The cells are gathered once, and the
  // handles tell which of them are gone.
  if (!Game().m_gameLogicConfig->m_bEnableAutoDaub)
    for (auto* cell : FindAll<LMBingoCellView>()) cells.push_back(cell);
  // This limit is 400 seconds of game time, unlike the real time in WaitFor.
  for (const double end = m_now + 400; Scene() == "Game";) {
    if (m_now > end) throw std::runtime_error("the round has no end");
    Frame();
    for (auto& cell : cells) {
      if (!cell || !cell->GetObject().IsRunning()) continue;
      auto& data = cell->GetCell();
      if (!data.m_numberCalled || data.IsDaubed() || data.m_cardData.IsCardLocked()) continue;
      Tap(cell->GetObject());
      // One cell per frame at most; the others get their turn in the next ones.
      break;
    }
    // Looks for balloons only in the first moments of each second: with frames of 0.05, at 12.03
    // but not at 12.30.
    if (std::fmod(m_now, 1) > frameTime) continue;
    for (auto* balloon : FindAll<LMClickableBonus>()) {
      auto* body = balloon->GetObject().FindChild("Body");
      if (TakesTaps(*body) && PlaceOf(*body).y > 100) Tap(*body);
    }
  }
  // Does nothing if the round led straight to the summary.
  PlayBonusGame();
  WaitForScene("GameSummary", "Replay");
}

void Player::PlayBonusGame() {
  // Tries once per second of game time, for 200 at most. The wheel is spun; in the other game he
  // takes the blue one on the left.
  for (const double end = m_now + 200; Scene() == "PrizeWheel" || Scene() == "FiftyFifty"; Pass(1)) {
    if (m_now > end) throw std::runtime_error("the bonus game has no end");
    auto* button = Find(Scene() == "PrizeWheel" ? "Side/Spin" : "Left/Blue");
    if (button && TakesTaps(*button) && button->Get<engine::Button>()->IsInteractable()) Tap(*button);
  }
}

void Player::LeaveRound() {
  Tap("TopBar/Menu");
  Pass(0.5f);
  Tap("Entries/Exit");
  WaitFor("the question whether to leave", [&] { return FindPopup(); });
  // Closing the question is also the answer to it, by the first button in CloseLastPopup's list
  // that takes a tap.
  CloseLastPopup();
  WaitForScene("Lobby", "Stages/View/Things/Stage");
}

void Player::GoToLobby() {
  ClosePopups();
  Tap("TopBar/Menu");
  Pass(0.5f);
  Tap("Entries/Back");
  WaitForScene("Lobby", "Stages/View/Things/Stage");
}

void Player::Replay() {
  Tap("Replay");
  WaitForScene("Game", "Cards");
}

// Each try takes one step from wherever he is: popups first, as they cover the rest, then open
// bonuses, and Back on an unknown screen. The lobby counts only if it is still there, without a
// popup, two seconds later.
void Player::FindWayToLobby() {
  WaitFor("the way to the lobby", [&] {
    if (FindPopup()) {
      CloseLastPopup();
    } else if (Scene() == "Lobby" && Find("Bonuses")) {
      PressBack();
    } else if (Scene() == "Lobby" && Find("Stages/View/Things/Stage")) {
      Pass(2);  // something may still lead away
      return Scene() == "Lobby" && !FindPopup();
    } else if (Scene() == "Splash") {
      if (auto* play = Find("Buttons/Play"); play && TakesTaps(*play)) Tap(*play);
    } else {
      PressBack();
    }
    Pass(1);
    return false;
  });
}
