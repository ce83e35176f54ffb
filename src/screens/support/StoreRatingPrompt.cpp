#include "screens/support/StoreRatingPrompt.h"

#include "core/CasualGame.h"
#include "engine/base/DateTime.h"
#include "engine/base/Log.h"
#include "engine/platform/Settings.h"
#include "screens/base/LMCasualViewController.h"
#include "ui/views/CasualViewController.h"

COMPONENT_FIELDS(StoreRatingPrompt)

namespace {
constexpr const char *kSince = "rating_since", *kUses = "rating_uses", *kDone = "rating_done";
constexpr int kDay = 86400;

void StartCounting() {
  engine::DeviceSettings().SetInt(kSince, engine::DeviceUtcNow().ToUnix());
  engine::DeviceSettings().SetInt(kUses, 0);
}
}  // namespace

void StoreRatingPrompt::CountUse() {
  auto& settings = engine::DeviceSettings();
  if (!settings.Has(kSince)) StartCounting();
  settings.SetInt(kUses, settings.GetInt(kUses) + 1);
}

bool StoreRatingPrompt::ShouldPrompt(const Thresholds& thresholds) {
  auto& settings = engine::DeviceSettings();
  const float days = float(engine::DeviceUtcNow().ToUnix() - settings.GetInt(kSince, INT32_MAX)) / kDay;
  return !settings.GetInt(kDone) && days >= thresholds.daysUntilPrompt &&
         settings.GetInt(kUses) >= thresholds.usesUntilPrompt;
}

void StoreRatingPrompt::TryPromptForRating(CasualViewController& controller, const Thresholds& thresholds) {
  if (!ShouldPrompt(thresholds)) return;
  if (!CasualGame::Get()->IsGameReady())
    return engine::LogWarning("The game was not ready, so nobody is asked to rate it");
  if (auto* popup = PopupView::Create<StoreRatingPrompt>("StoreRatingPrompt", &controller, &controller.GetObject()))
    popup->Show();
}

void StoreRatingPrompt::RateNow() {
  LMCasualViewController::OpenStoreApp();
  NeverAsk();
}
void StoreRatingPrompt::AskLater() {
  StartCounting();
  Hide();
}
void StoreRatingPrompt::NeverAsk() {
  engine::DeviceSettings().SetInt(kDone, 1);
  Hide();
}
