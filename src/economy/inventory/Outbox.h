// What must arrive at a service, and count once, whatever the network does and whenever the game ends. One of the
// game's own services has it, such as ClubPoints: a screen would be gone before the answer comes.
//
//   struct Score {
//     std::string id;   // the outbox gives it; by this the service knows a parcel that comes again
//     std::string board;
//     int value = 0;
//     bool Join(const Score& more) { return more.board == board && (value += more.value, true); }
//     JSON_RECORD(Score, id, board, value)
//   };
//   Inventory::Outbox<Score> m_scores{{inventory, "open_scores", "scores"}, [this](const Score& score, auto tell) {
//     Post(score, [tell](const WebResponse& response) { tell(ReadDelivery(response)); });   // with score.id as its key
//   }};
//   m_scores.Add({.board = "castle", .value = 5});
//   m_scores.Update(deltaTime);   // in every frame
//
// Parcels are kept with the player's items, here and at the inventory service, before they leave, and until they have
// arrived. What is added before that joins a parcel that waits for the same place: a day without a network makes few.
#pragma once
#include <algorithm>
#include <functional>
#include <set>
#include <string>
#include <vector>

#include "core/GrowingPause.h"
#include "core/web/WebAnswer.h"
#include "economy/inventory/KeptNotes.h"
#include "engine/base/Guid.h"
#include "engine/base/Living.h"

namespace Inventory {

template <class Parcel>
class Outbox : public engine::Living {
 public:
  using Notes = KeptNotes<std::vector<Parcel>>;
  using Tell = std::function<void(Delivery delivery)>;
  using Send = std::function<void(const Parcel& parcel, Tell tell)>;
  // Once for each, in the frame in which it is forgotten here: what this changes is saved together with that.
  using OnGone = std::function<void(const Parcel& parcel, bool hasArrived)>;  // if not, the service has refused it

  Outbox(Notes notes, Send send, OnGone onGone = {})
      : m_notes(notes), m_send(std::move(send)), m_onGone(std::move(onGone)) {}

  // Is saved with all else that changes in this frame.
  void Add(Parcel parcel) {
    auto parcels = m_notes.Read();
    const auto takes = [&](Parcel& other) { return m_unsent.contains(other.id) && other.Join(parcel); };
    if (std::ranges::none_of(parcels, takes)) {
      parcel.id = *m_unsent.insert(engine::NewGuid()).first;
      parcels.push_back(std::move(parcel));
    }
    m_notes.Write(parcels);
    m_isNew = true;
    m_pause.Skip();
  }

  void Update(float seconds) {
    if (std::exchange(m_isNew, false)) m_notes.inventory.SendInventory();
    m_pause.Pass(seconds);
    if (!m_pause.IsOver() || !m_notes.IsSafe()) return;
    const auto parcels = m_notes.Read();
    if (parcels.empty()) m_pause.Reset();
    m_pause.Begin();
    for (auto& parcel : parcels) {
      m_unsent.erase(parcel.id);
      if (m_underWay.insert(parcel.id).second)
        m_send(parcel, engine::Bind(this, [this, parcel](Delivery delivery) { OnAnswer(parcel, delivery); }));
    }
  }

  // Whether something is here that hasn't been answered yet in this run.
  bool IsBusy() const {
    return std::ranges::any_of(m_notes.Read(), [&](auto& parcel) { return !m_tried.contains(parcel.id); });
  }

 private:
  void OnAnswer(const Parcel& parcel, Delivery delivery) {
    m_underWay.erase(parcel.id);
    m_tried.insert(parcel.id);
    if (delivery == Delivery::Unknown) return;
    auto parcels = m_notes.Read();
    if (!std::erase_if(parcels, [&](auto& other) { return other.id == parcel.id; })) return;  // of another player
    m_notes.Write(parcels);
    m_pause.Reset();
    if (m_onGone) m_onGone(parcel, delivery == Delivery::Arrived);
  }

  const Notes m_notes;
  const Send m_send;
  const OnGone m_onGone;
  std::set<std::string> m_unsent, m_underWay, m_tried;  // in this run: an earlier one may have sent what it left here
  bool m_isNew = false;
  GrowingPause m_pause{10, 60};  // until the next look
};

}  // namespace Inventory
