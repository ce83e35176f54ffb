/*
 * Plays the game until a timer kills the process or, when no death is planned, collects what is
 * waiting and exits in order. A hook on the player's frames attaches the journal to the game
 * object, and from then on the journal hears the inventory signals. For a changed quantity it
 * writes a line to the file and then puts the number on the item "life". The plan is shared static
 * state: the journal counts its numbers up and the changes left to live down.
 */
#include "lives/Life.h"

#include <fcntl.h>
#include <fmt/format.h>
#include <sys/time.h>
#include <unistd.h>

#include "economy/inventory/InventoryController.h"
#include "economy/signals/SignalsAndStorageController.h"
#include "engine/platform/SaveLater.h"
#include "screens/play/Player.h"

namespace {

class Journal : public engine::Component, public ISignalsAndStorageListener {
  COMPONENT_HERE(Journal, engine::Component)
 public:
  static inline LifePlan plan;

  std::vector<BatchableOperation> SignalBroadcasted(const Signal& signal) override {
    const auto* change = dynamic_cast<const InventoryUpdatedSignal*>(&signal);
    if (change && change->m_currentQuantity != change->m_previousQuantity) Note(*change);
    return {};
  }

 protected:
  void OnWake() override { Player::Game().m_signalsAndStorageController->RegisterListener(this); }
  void OnEarlyFrame(float) override { ++s_frame; }

 private:
  static void Note(const InventoryUpdatedSignal& change) {
    // Opened at the first change and kept open. Appending keeps the lines of earlier lives, to
    // which this one adds.
    static const int file = open(plan.journal.c_str(), O_WRONLY | O_APPEND | O_CREAT, 0600);
    const auto carrier = Player::Game().m_inventory->GetItem("life");
    const int number = plan.firstChange++;
    const std::string line =
        fmt::format("{} {} {}.{} {} {} {}\n", number, carrier->GetTraitInt("change"), plan.life, s_frame,
                    change.m_itemName, change.m_currentQuantity, change.m_currentQuantity - change.m_previousQuantity);
    // The line goes to the system at once, without a buffer that a kill would empty, and before
    // the item carries its number. So no saved item can bear a number that the journal lacks.
    if (write(file, line.data(), line.size()) != ssize_t(line.size())) std::abort();
    carrier->SetItemTrait("change", number);
    if (plan.changesToLive && --plan.changesToLive == 0) DieIn(plan.millisecondsToLive);
  }
  // The system ends the process then, whatever its threads are doing.
  static void DieIn(int milliseconds) {
    // The added microsecond keeps 0 ms from being a zero time, which would switch the timer off:
    // 1500 ms become 1 s and 500'001 µs.
    const itimerval alarm{.it_interval = {}, .it_value = {milliseconds / 1000, milliseconds % 1000 * 1000 + 1}};
    setitimer(ITIMER_REAL, &alarm, nullptr);
  }
  static inline int s_frame = 0;
};

class Life {
 public:
  explicit Life(const LifePlan& plan) : m_player(plan.services) {
    Journal::plan = plan;
    m_player.frameTime = 0.15f;
    m_player.onFrame = [] {
      const auto game = LumoraGame::Get();
      if (game && game->m_signalsAndStorageController && !game->GetObject().Get<Journal>())
        game->GetObject().Add<Journal>();
    };
  }
  void Play() {
    if (Journal::plan.life == 1) Connect();  // for a place on the boards
    m_player.ComeToLobby();
    while (true) {
      CollectAt("Inbox");
      m_player.ChooseStage("Coconut Cove");
      m_player.StartRound(Cards::Fifteen);
      m_player.PlayRound();
      m_player.FindWayToLobby();
      CollectAt("Goals");
    }
  }
  void End() {
    m_player.ComeToLobby();
    for (int visit = 0; visit < 3; ++visit) CollectAt("Inbox");
    m_player.Pass(10);  // all that he has done reaches the services
    engine::FinishSaving();
  }

 private:
  void Connect() {
    m_player.Tap("Buttons/Connect");
    m_player.WaitFor("the lobby", [this] { return m_player.Scene() == "Lobby"; });
  }
  void CollectAt(const std::string& button) {
    m_player.Tap("Bottom/" + button);
    m_player.Pass(3);
    for (int taken = 0; taken < 30 && m_player.Find("Collect"); ++taken) {
      m_player.Tap("Collect");
      m_player.Pass(1);
      m_player.ClosePopups();
    }
    m_player.FindWayToLobby();
  }
  Player m_player;
};

}  // namespace

int Live(const LifePlan& plan) try {
  Life life(plan);
  plan.changesToLive ? life.Play() : life.End();
  // Leaves without running destructors, not even that of life, so End has to finish the saving
  // itself.
  _exit(0);
} catch (const std::exception& error) {
  fmt::print(stderr, "{}\n", error.what());
  return 1;
}
