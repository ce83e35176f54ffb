/*
 * Keeps one JSON text per player in the device settings and folds later level-ups into news that
 * still waits.
 */
#include "economy/levels/LevelNews.h"

#include "core/JSONHelper.h"
#include "engine/platform/Settings.h"

// Another player may sign in on this device, and have news of his own.
static std::string SettingOf(const std::string& player) { return "level_news_" + player; }

std::optional<LevelNews> LevelNews::Get(const std::string& player) {
  return JSONHelper::Parse<std::optional<LevelNews>>(engine::DeviceSettings().GetText(SettingOf(player)));
}

void LevelNews::Add(const LevelNews& news) {
  // The newer news gives levelAfter, the older one levelBefore: 3 to 4 waiting and 4 to 6 added
  // become 3 to 6, with the payments summed by item.
  auto all = news;
  if (const auto older = Get(news.player)) {
    all.levelBefore = older->levelBefore;
    for (auto& [item, quantity] : older->paid) all.paid[item] += quantity;
  }
  engine::DeviceSettings().SetText(SettingOf(news.player), JSONHelper::ToJson(all));
}

void LevelNews::Forget(const std::string& player) { engine::DeviceSettings().SetText(SettingOf(player), ""); }
