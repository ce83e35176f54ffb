/*
 * Shows how far the player has come between two VIP tiers, in words and on a slider. It updates at
 * the start and then about once a second from OnFrame, asking the VIP controller anew each time.
 * Without a current tier the whole object is hidden.
 */
#include "screens/profile/VIPProgressBar.h"

#include <algorithm>

#include "core/CasualGame.h"
#include "economy/vip/VIPController.h"
#include "screens/store/VIPStoreView.h"
#include "ui/texts/TextHelper.h"
#include "ui/texts/Translate.h"

COMPONENT_FIELDS(VIPProgressBar, progressBar, currentTier, nextTier, currentProgress, gift)

static std::string NameOf(const RDVIPTier& tier) {
  return Translate(tier.TierName.empty() ? "TIER {0}" : tier.TierName, {std::to_string(tier.Tier)});
}

void VIPProgressBar::OnFrame(float seconds) {
  m_fTimeSinceUpdate -= seconds;
  if (m_fTimeSinceUpdate <= 0) UpdateProgress();
}

void VIPProgressBar::UpdateProgress() {
  // Reset before the early return, so that calls from elsewhere also restart the wait.
  m_fTimeSinceUpdate = 1;
  const auto& vip = *CasualGame::Get()->m_vipController;
  const auto current = vip.GetCurrentVIPTier(true), next = vip.GetNextVIPTier(true);
  if (!current) return GetObject().SetActive(false);
  const int points = vip.GetVIPPoints();
  std::string progress = TextHelper::AddThousandsSeperators(points);
  if (next) progress += "/" + TextHelper::AddThousandsSeperators(next->RequiredVIPPoints);
  currentTier->SetText(NameOf(*current), true);
  nextTier->SetText(next ? NameOf(*next) : "", bool(next));
  currentProgress->SetText(progress, true);
  gift->ShowWords(TellVIPGift(*CasualGame::Get()));
  const float gained = float(points) - float(current->RequiredVIPPoints);
  const float way = next ? float(next->RequiredVIPPoints) - float(current->RequiredVIPPoints) : 0;
  // With 1000 points for this tier, 3000 for the next and 1500 owned, it is 500 / 2000 = 0.25. At
  // the top tier the way is 0 and the bar stands full, without a division by zero.
  progressBar->SetValue(way > 0 ? std::clamp(gained / way, 0.f, 1.f) : 1);
}
