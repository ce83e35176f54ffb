// When a box was last opened, and so when it is free again. The times are traits of one item of the player's.
#include <algorithm>
#include <cmath>

#include "core/CasualGame.h"
#include "core/web/VexoTimeController.h"
#include "economy/inventory/InventoryController.h"
#include "economy/inventory/MetadataItem.h"
#include "engine/base/Numbers.h"
#include "store/boxes/GachaBox.h"
#include "store/videos/AdsController.h"

using engine::DateTime;

// Older games kept the time under another name and as a text. Both are written, so that either game finds it.
static std::string PullKey(const GachaBox& box) { return box.reference() + "_lastpull"; }
static std::string ObsoleteFormattedLastPullKey(const GachaBox& box) { return box.reference() + "_next_pull_time"; }

// Looked for each time: the item that a download brings takes the place of the one before.
std::shared_ptr<MetadataItem> GachaBox::FreePulls() const {
  return m_gachaBox->usesFreePulls ? m_game.m_inventory->GetItem<MetadataItem>("gacha_free_pulls") : nullptr;
}

int GachaBox::GetLastPullEpochSeconds() const {
  const auto pulls = FreePulls();
  if (!pulls) return 0;
  const int time = pulls->GetTraitInt(PullKey(*this));
  return time != 0 ? time : engine::TruncateToInt(pulls->GetTraitDouble(ObsoleteFormattedLastPullKey(*this)));
}

void GachaBox::UpdateLastPullTime(int epochSeconds) {
  const auto pulls = FreePulls();
  if (!pulls) return;
  pulls->SetItemTrait(PullKey(*this), epochSeconds);
  pulls->SetTraitValue(ObsoleteFormattedLastPullKey(*this), std::to_string(epochSeconds));
}

int GachaBox::GetNextPullEpochSeconds() const {
  if (!m_gachaBox->usesFreePulls) return 0;
  const int last = GetLastPullEpochSeconds();
  return last < 1 || m_game.m_time->LiesAhead(last) ? m_game.GetTime() : last + m_gachaBox->freePullCooldown;
}

DateTime GachaBox::GetNextPullDate() const {
  return m_gachaBox->usesFreePulls ? DateTime::FromUnix(GetNextPullEpochSeconds()) : DateTime::Max();
}

bool GachaBox::IsFreePullAvailable() const { return GetNextPullDate() <= m_game.GetCurrentTime(); }

engine::TimeSpan GachaBox::CooldownTimeRemaining() const {
  if (!m_gachaBox->usesFreePulls || IsFreePullAvailable()) return {};
  return GetNextPullDate() - m_game.GetCurrentTime();
}

int GachaBox::GetBuyoutCost() const {
  const auto minutes = float(std::max(CooldownTimeRemaining().TotalSeconds() / 60, 1.0));
  return engine::TruncateToInt(std::ceil(minutes * m_gachaBox->freePullBuyoutCostPerMin));
}

bool GachaBox::HasAdViews() const {
  auto& ads = *m_game.m_adController;
  return m_gachaBox->m_adCooldownReductionMinutes >= 1 && ads.CanDisplayAds() &&
         ads.VideoAdCherryViewsRemaining(m_gachaBox->m_adConfigGroup) > 0;
}

void GachaBox::ReducePullCooldown() {
  if (!m_gachaBox->usesFreePulls) return;
  m_game.m_adController->RecordVideoAdView(m_gachaBox->m_adConfigGroup);
  UpdateLastPullTime(GetLastPullEpochSeconds() - m_gachaBox->m_adCooldownReductionMinutes * 60);
}
