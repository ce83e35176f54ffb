#include "economy/player/IAPRecord.h"

#include <algorithm>
#include <charconv>
#include <fmt/format.h>

#include "core/CasualGame.h"
#include "core/web/VexoTimeController.h"
#include "economy/inventory/InventoryController.h"
#include "engine/base/DateTime.h"

// Asked for anew each time, since a download may put another item in its place.
std::shared_ptr<Item> IAPRecord::Record() const { return m_game.m_inventory->GetItem("iap_record"); }

int IAPRecord::GetInt(const std::string& trait) const {
  auto item = Record();
  return item ? item->GetTraitInt(trait) : 0;
}
float IAPRecord::GetFloat(const std::string& trait) const {
  auto item = Record();
  return item ? item->GetTraitFloat(trait) : 0;
}
std::string IAPRecord::LastIAPName() const {
  auto item = Record();
  return item ? item->GetTraitString("last_iap_name") : "";
}

float IAPRecord::Average(const std::string& prefix) const {
  const float total = GetFloat(prefix + "iap_total");
  const int count = GetInt(prefix + "iap_count");
  return total > 0 && count > 0 ? total / float(count) : 0;
}

void IAPRecord::RecordIAP(const std::string& saleName, const std::string& itemName, float price) {
  auto item = Record();
  if (!item) return;
  auto count = [&](const std::string& prefix) {
    item->SetItemTrait(prefix + "iap_count", std::to_string(std::int64_t(GetInt(prefix + "iap_count")) + 1));
    item->SetItemTrait(prefix + "iap_total", fmt::format("{}", GetFloat(prefix + "iap_total") + price));
    item->SetItemTrait(prefix + "iap_max", fmt::format("{}", std::max(GetFloat(prefix + "iap_max"), price)));
  };
  if (itemName == m_game.HardCurrencyName()) {
    count("hard_currency_");
  } else if (itemName == m_game.SoftCurrencyName()) {
    count("soft_currency_");
  }
  count("");
  item->SetItemTrait("last_iap_value", fmt::format("{}", price));
  item->SetItemTrait("last_iap_name", saleName);
  SetTime("last_iap", m_game.GetTime());
}

void IAPRecord::RecordLoginTimestamp() {
  if (!Record()) return;
  const int before = GetCurrentLoginTimestamp();
  int now = m_game.GetTime();
  // One login that lies ahead may come from a clock that was ahead then. Two tell that this one is behind.
  if (m_game.m_time->LiesAhead(before) && m_game.m_time->LiesAhead(GetLastLoginTimestamp()))
    m_game.m_time->NoteBehind();
  if (!m_game.m_time->IsTimeAccurate()) now = std::max(now, before);  // a device's own clock may stand anywhere
  SetTime("last_login", std::min(before, now));
  SetTime("current_login", now);
}

// Every time is kept twice: older clients read and write it as the ticks of a date.
int IAPRecord::GetTime(const std::string& name) const {
  auto item = Record();
  if (!item) return -1;
  const std::string unixTrait = name + "_unix_timestamp", legacy = item->GetTraitString(name + "_timestamp");
  std::int64_t ticks = 0;
  std::from_chars(legacy.data(), legacy.data() + legacy.size(), ticks);
  if (ticks >= INT32_MAX) {
    const int time = engine::DateTime(ticks, engine::DateTime::Kind::Utc).ToUnix();
    if (time != item->GetTraitInt(unixTrait, -1)) item->SetItemTrait(unixTrait, time);
  }
  return item->GetTraitInt(unixTrait);
}

void IAPRecord::SetTime(const std::string& name, int time) {
  auto item = Record();
  item->SetItemTrait(name + "_unix_timestamp", time);
  item->SetItemTrait(name + "_timestamp", std::to_string(engine::DateTime::FromUnix(time).Ticks()));
}
