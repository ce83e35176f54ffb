// Parcels on their way to a service that a test plays itself.
#include "economy/inventory/InventoryController.h"
#include "economy/inventory/Outbox.h"
#include "economy/inventory/TestStore.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// The smallest parcel an outbox can carry. Join adds the value if the place is the same and tells
// whether it did; the id of the parcel already waiting stays.
struct Parcel {
  std::string id, place;
  int value = 0;
  bool Join(const Parcel& more) {
    if (more.place == place) value += more.value;
    return more.place == place;
  }
  JSON_RECORD(Parcel, id, place, value)
};

// Puts an outbox on top of the store and keeps each parcel that leaves along with its tell, so a
// test decides when and how the answer comes.
class OutboxTest : public StoreTest<Inventory::InventoryController> {
 protected:
  using Outbox = Inventory::Outbox<Parcel>;
  struct Sent {
    Parcel parcel;
    Outbox::Tell tell;
  };
  std::unique_ptr<Store> Make() override {
    auto made = std::make_unique<Store>(
        "coins", "tokens", [this] { return m_player; }, [this] { return m_time; },
        Inventory::InventoryController::LogItemTransaction(), [this](auto request) { m_requests.push_back(request); },
        Inventory::InventoryController::IncrementCounter());
    // Indexes into sent start at 0 again with each new store, while gone keeps growing.
    sent.clear();
    outbox = std::make_unique<Outbox>(
        Outbox::Notes{*made, "box", "parcels"},
        [this](const Parcel& parcel, Outbox::Tell tell) {
          sent.push_back({parcel, std::move(tell)});
        },
        [this](const Parcel& parcel, bool hasArrived) { gone += parcel.place + (hasArrived ? "+ " : "- "); });
    return made;
  }
  // What has left after so many seconds, in which the inventory service takes all that it is sent.
  std::vector<std::string> Pass(int seconds, bool isInventoryAway = false) {
    const std::size_t before = sent.size();
    for (; seconds > 0; --seconds) {
      // The order matters: the outbox moves first, then the store sends its batch and gets the
      // reply, and Update(0) lets the outbox act on that reply without time passing.
      outbox->Update(1);
      store->Update(1);
      FinishSending();
      while (!isInventoryAway && !m_requests.empty()) Answer("");
      outbox->Update(0);
    }
    std::vector<std::string> parcels;
    for (std::size_t i = before; i < sent.size(); ++i)
      parcels.push_back(fmt::format("{} {}", sent[i].parcel.place, sent[i].parcel.value));
    return parcels;
  }

  std::vector<Sent> sent;
  std::string gone;
  std::unique_ptr<Outbox> outbox;
};

}  // namespace

TEST_F(OutboxTest, SendsWhatIsSafeUntilItHasArrivedOrIsRefused) {
  outbox->Add({.place = "castle", .value = 5});
  EXPECT_THAT(Pass(100), IsEmpty()) << "there is no service yet that would keep it";
  Connect();
  EXPECT_THAT(Pass(2, true), IsEmpty()) << "another device could find what this one has sent, and send it anew";
  EXPECT_THAT(Pass(2), ElementsAre("castle 5"));
  EXPECT_THAT(Pass(100), IsEmpty()) << "its answer may still come";
  sent[0].tell(Delivery::Unknown);
  // Unknown leaves open whether it arrived, so it is sent again under the same id.
  EXPECT_THAT(Pass(60), ElementsAre("castle 5"));
  EXPECT_EQ(sent[1].parcel.id, sent[0].parcel.id) << "by which it is known again";
  EXPECT_EQ(gone, "");
  sent[1].tell(Delivery::Arrived);
  // A second answer for the same parcel must not report it twice.
  sent[1].tell(Delivery::Arrived);
  EXPECT_EQ(gone, "castle+ ");
  outbox->Add({.place = "cove", .value = 7});
  EXPECT_THAT(Pass(2), ElementsAre("cove 7"));
  sent[2].tell(Delivery::Refused);
  EXPECT_EQ(gone, "castle+ cove- ");
  EXPECT_THAT(Pass(100), IsEmpty());
}

TEST_F(OutboxTest, JoinsOnlyWhatNeverLeft) {
  Connect();
  // The places alternate, so joining has to look beyond the parcel added last: 100 * 1 and 100 *
  // 2.
  for (int round = 0; round < 100; ++round) {
    outbox->Add({.place = "castle", .value = 1});
    outbox->Add({.place = "cove", .value = 2});
  }
  EXPECT_THAT(Pass(2), ElementsAre("castle 100", "cove 200"));
  sent[0].tell(Delivery::Unknown);
  outbox->Add({.place = "castle", .value = 1});
  EXPECT_THAT(Pass(10), ElementsAre("castle 100", "castle 1")) << "the first may have arrived";

  Restart();
  // Makes the saved token valid without a question, so parcels may leave at once.
  store->SetServerToken(store->InventoryToken);
  outbox->Add({.place = "castle", .value = 4});
  // All four are unanswered. The 4 stays apart from the 1, because joining it would change the
  // value under an id that may already be known.
  EXPECT_THAT(Pass(2), ElementsAre("castle 100", "cove 200", "castle 1", "castle 4")) << "an earlier run has sent them";
}

TEST_F(OutboxTest, ForgetsNothingOfAnotherPlayer) {
  Connect();
  outbox->Add({.place = "castle", .value = 5});
  ASSERT_THAT(Pass(2), ElementsAre("castle 5"));
  m_player = "ben";
  Connect();
  // Ann's tell is called while ben plays: it must neither be reported to him nor remove anything.
  sent[0].tell(Delivery::Refused);
  EXPECT_EQ(gone, "") << "what comes back is for who has sent it";
}
