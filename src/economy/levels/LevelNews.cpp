#include "economy/levels/LevelNews.h"

#include "core/JSONHelper.h"
#include "engine/platform/Settings.h"

static constexpr const char* kSetting = "level_news";

std::optional<LevelNews> LevelNews::Get(const std::string& player) {
  auto news = JSONHelper::Parse<std::optional<LevelNews>>(engine::DeviceSettings().GetText(kSetting));
  if (news && news->player != player) news.reset();
  return news;
}

void LevelNews::Add(const LevelNews& news) {
  auto all = news;
  if (const auto older = Get(news.player)) {
    all.levelBefore = older->levelBefore;
    for (auto& [item, quantity] : older->paid) all.paid[item] += quantity;
  }
  engine::DeviceSettings().SetText(kSetting, JSONHelper::ToJson(all));
}

void LevelNews::Forget() { engine::DeviceSettings().SetText(kSetting, ""); }
