// Fills the strip of banners with the events that have one.
#pragma once
#include "screens/lobby/LMHudIconViewController.h"
#include "screens/lobby/LobbyFeaturedView.h"

class LobbyFeaturedViewController : public LMHudIconViewController {
  COMPONENT(LobbyFeaturedViewController, LMHudIconViewController)
 protected:
  void OnViewRefreshed(int activeHudIcons) override { m_featuredView->OnFeatureItemUpdated(activeHudIcons); }
  bool ShouldShow(const GameEvent& gameEvent) const override;
  int GetEventPriority(const GameEvent& gameEvent) const override;

 private:
  engine::Linked<LobbyFeaturedView> m_featuredView;
};
