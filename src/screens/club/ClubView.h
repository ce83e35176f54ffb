// The player's club, or the way to one. Others decide about him while he looks, and answers get lost: so after all that
// he has wanted, and from time to time, the service is asked whether he has a club, and the page shows that.
#pragma once
#include "screens/club/ClubFinder.h"
#include "screens/club/OwnClub.h"
#include "ui/views/CasualView.h"

class ClubView : public CasualView {
  COMPONENT(ClubView, CasualView)
  HANDLERS(ClubView, OnRetryClicked)
 public:
  void Setup(LumoraGame& game, std::function<void()> onInventoryChanged, std::function<void()> onLeague);
  bool CloseInvitations() { return m_home->CloseInvitations(); }
  void OnRetryClicked() { Ask(ClubResponseCode::OK); }

 protected:
  void OnShowStart(Done onShowComplete) override;
  void OnFrame(float seconds) override;

 private:
  void Ask(std::optional<ClubResponseCode> answer);  // to what he wanted; none: he only looks on
  void ShowClub(bool isNewQuestion);
  void TellLostClub();
  void Welcome();
  bool HasClub() const;
  bool IsShowingClubs() const;  // his own, or those that he can join

  engine::Linked<OwnClub> m_home;
  engine::Linked<ClubFinder> m_finder;
  engine::Linked<engine::Object> m_waiting, m_retry;
  engine::Handle<LumoraGame> m_game;
  float m_untilNextVisit = 0;  // seconds
};
