/*
 * Answers questions about the player by asking the inventory, the device settings, the purchase
 * record and the sources in m_playerFacts at the time of the call. It holds little itself: the
 * IAPRecord made in Initialize and the stack of locations. Where an optional controller or source
 * isn't there, the answer is a neutral one such as 0, -1, false or none. LMUserProfiler gives real
 * answers to some questions that the core can only log as missing.
 */
#include "economy/player/UserProfiler.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "core/CasualGame.h"
#include "core/VexoMath.h"
#include "economy/inventory/InventoryController.h"
#include "economy/vip/VIPController.h"
#include "engine/base/Log.h"
#include "engine/platform/Settings.h"
#include "refdata/Features.h"

static const std::string kRoundsPlayed = "TotalRoundsPlayed", kSpentOnRounds = "TotalHardCurrencySpentOnRounds";

// Halves go to the even neighbour.
static float ToTwoPlaces(float value) { return float(std::nearbyint(double(value) * 100) / 100); }

void UserProfiler::Initialize() {
  // Until this has run, the purchase figures read as 0 or empty. The two Record methods,
  // MinutesSinceLastPurchase and MinutesSinceLastLogin use the record without a test, so they must
  // come after it.
  m_iapRecord = std::make_unique<IAPRecord>(m_game);
  VexoController::Initialize();
}

// ---------- the player and the build

std::optional<Version> UserProfiler::BuildVersion() {
  auto version = Version::Parse(m_game.GetVersion());
  // A version that can't be parsed is logged and returned as none, so callers must be ready for
  // that.
  if (!version) engine::LogInfo("Error parsing VexoSettings.BuildVersion: {}", m_game.GetVersion());
  return version;
}

std::string UserProfiler::Platform() { return m_game.GetPlatform(); }
int UserProfiler::Level() { return m_game.m_inventory->GetUserLevel(); }
std::string UserProfiler::UserID() { return m_game.GetUserID(); }
bool UserProfiler::IsNewUser() { return m_game.IsNewUser(); }
std::string UserProfiler::GetUserRegion() { return m_game.GetUserRegion(); }
bool UserProfiler::IsFeatureEnabled(const std::string& feature) { return m_game.m_features->GetValue(feature); }

std::optional<std::string> UserProfiler::AdjustAttribute(const std::string& key) {
  // The sources are functions that others may set; one that is unset counts as having no answer.
  auto& ask = m_game.m_playerFacts->GetAdjustAttribute;
  return ask ? ask(key) : std::nullopt;
}

// ---------- the wallet

bool UserProfiler::HasItem(const std::string& itemName) { return m_game.m_inventory->QuantityOfItem(itemName) > 0; }
std::string UserProfiler::HardCurrencyReference() { return m_game.HardCurrencyName(); }
std::string UserProfiler::SoftCurrencyReference() { return m_game.SoftCurrencyName(); }
int UserProfiler::HardCurrency() { return m_game.m_inventory->QuantityOfItem(HardCurrencyReference()); }
int UserProfiler::SoftCurrency() { return m_game.m_inventory->QuantityOfItem(SoftCurrencyReference()); }

int UserProfiler::SessionStartHardCurrency() {
  // Without a stored start the present balance stands in for it, so the percentage below comes out
  // as 100 unless the balance is 0.
  return engine::DeviceSettings().GetInt("SessionStartHardCurrency", HardCurrency());
}
int UserProfiler::SessionStartSoftCurrency() {
  return engine::DeviceSettings().GetInt("SessionStartSoftCurrency", SoftCurrency());
}

static float Percent(int now, int start) {
  // A start of 0 gives the largest float instead of a division by zero, so it passes as more than
  // any ordinary threshold. Otherwise 1 of 3 gives 33.33. The multiplication is done in float,
  // since now * 100 could overflow an int.
  return start == 0 ? std::numeric_limits<float>::max() : ToTwoPlaces(float(now) * 100 / float(start));
}
float UserProfiler::PercentOfSessionStartHardCurrency() { return Percent(HardCurrency(), SessionStartHardCurrency()); }
float UserProfiler::PercentOfSessionStartSoftCurrency() { return Percent(SoftCurrency(), SessionStartSoftCurrency()); }

// ---------- purchases

float UserProfiler::IAPMaximum() { return m_iapRecord ? ToTwoPlaces(m_iapRecord->IAPMax()) : 0; }
float UserProfiler::IAPAverage() { return m_iapRecord ? ToTwoPlaces(m_iapRecord->IAPAverage()) : 0; }
float UserProfiler::IAPTotal() { return m_iapRecord ? ToTwoPlaces(m_iapRecord->IAPTotal()) : 0; }
float UserProfiler::LastIAPValue() { return m_iapRecord ? ToTwoPlaces(m_iapRecord->LastIAPValue()) : 0; }
std::string UserProfiler::LastIAPName() { return m_iapRecord ? m_iapRecord->LastIAPName() : ""; }
// The figures by currency are passed on unrounded, unlike those above.
float UserProfiler::HardCurrencyIAPMaximum() { return m_iapRecord ? m_iapRecord->HardCurrencyIAPMax() : 0; }
float UserProfiler::HardCurrencyIAPAverage() { return m_iapRecord ? m_iapRecord->HardCurrencyIAPAverage() : 0; }
float UserProfiler::HardCurrencyIAPTotal() { return m_iapRecord ? m_iapRecord->HardCurrencyIAPTotal() : 0; }
float UserProfiler::SoftCurrencyIAPMaximum() { return m_iapRecord ? m_iapRecord->SoftCurrencyIAPMax() : 0; }
float UserProfiler::SoftCurrencyIAPAverage() { return m_iapRecord ? m_iapRecord->SoftCurrencyIAPAverage() : 0; }
float UserProfiler::SoftCurrencyIAPTotal() { return m_iapRecord ? m_iapRecord->SoftCurrencyIAPTotal() : 0; }

void UserProfiler::RecordLoginTimestamp() { m_iapRecord->RecordLoginTimestamp(); }
void UserProfiler::RecordIAP(const std::string& saleName, const std::string& itemName, float price) {
  m_iapRecord->RecordIAP(saleName, itemName, price);
}

// ---------- progress

int UserProfiler::TotalRoundsPlayed() { return m_game.m_inventory->QuantityOfItem(kRoundsPlayed); }
int UserProfiler::TotalHardCurrencySpentOnRounds() { return m_game.m_inventory->QuantityOfItem(kSpentOnRounds); }
float UserProfiler::AverageHardCurrencySpentPerRound() {
  const int rounds = TotalRoundsPlayed();
  // No rounds yet means an average of 0, not a division by zero.
  return rounds ? float(TotalHardCurrencySpentOnRounds()) / float(rounds) : 0;
}

int UserProfiler::VIPTier() {
  auto tier = m_game.m_vipController ? m_game.m_vipController->GetCurrentVIPTier(true) : nullptr;
  // Tier 0 stands both for no VIP controller and for no current tier.
  return tier ? tier->Tier : 0;
}

// When the counters are full, the past becomes one average round.
void UserProfiler::RecordHardCurrencySpentOnRound(int amount) {
  const int rounds = TotalRoundsPlayed(), spent = TotalHardCurrencySpentOnRounds();
  int spentDelta = amount, roundsDelta = 1;
  const char* source = "round_start";
  // The sum is made in 64 bits, as it could overflow an int in the very case that is tested for.
  if (rounds == INT32_MAX || std::int64_t(spent) + amount > INT32_MAX) {
    const int average = engine::RoundToInt(AverageHardCurrencySpentPerRound());
    // Transactions take changes, not new values, so these are the differences that leave the
    // average as spent and 1 as rounds. With 2,000,000,000 spent in 1,000,000 rounds and an amount
    // of 200,000,000, the average is 2,000 and the changes are -1,999,998,000 and -999,999. The
    // amount of the present round isn't part of it.
    spentDelta = VexoMath::ToInt(std::int64_t(average) - spent);
    roundsDelta = VexoMath::ToInt(std::int64_t(1) - rounds);
    source = "int_max_rollover";
  }
  m_game.m_inventory->Transaction(kSpentOnRounds, spentDelta, "lifetime_cherries_spent_on_rounds", source);
  m_game.m_inventory->Transaction(kRoundsPlayed, roundsDelta, "lifetime_rounds_played", source);
}

// ---------- clubs, leagues and user analytics

std::optional<PlayerFactSources::Club> UserProfiler::GetClub() const {
  auto& ask = m_game.m_playerFacts->GetClub;
  return ask ? ask() : std::nullopt;
}
int UserProfiler::ClubLeagueTierIndex() {
  auto& ask = m_game.m_playerFacts->GetClubLeagueTierIndex;
  // A missing source and a source without an answer both give -1, which can't be confused with
  // index 0.
  return (ask ? ask() : std::nullopt).value_or(-1);
}
const UserAnalyticsData& UserProfiler::Analytics() const {
  // Static, because the method returns a reference and needs something lasting to refer to when
  // there is no controller.
  static const UserAnalyticsData kUnknown;
  return m_game.m_userAnalyticsController ? m_game.m_userAnalyticsController->Data() : kUnknown;
}

// ---------- times

static constexpr double kMillisecondsPerMinute = 60'000;

float UserProfiler::MinutesSince(engine::DateTime time) {
  // Negative when the time lies ahead of the game's clock.
  return float((m_game.GetCurrentTime() - time).TotalSeconds() / 60);
}

float UserProfiler::MinutesSinceInstall() {
  const auto installed = InstallDateMillisecondsSinceEpoch();
  // A negative install date means unknown and gives -1. The subtraction is done in double and only
  // the result becomes a float: the minutes since 1970 exceed 16,777,216, beyond which a float
  // can't hold every whole number. An install at 120,000 ms, asked about 600 seconds after the
  // epoch, gives 10 - 2 = 8.
  return installed < 0 ? -1
                       : float((m_game.GetCurrentTime() - engine::DateTime::FromUnix(0)).TotalSeconds() / 60 -
                               double(installed) / kMillisecondsPerMinute);
}
float UserProfiler::MinutesSinceLastPurchase() {
  // The timestamp is 0 for a player who has never bought, so the result is then the minutes since
  // 1970: a very long time, not -1.
  return MinutesSince(engine::DateTime::FromUnix(m_iapRecord->GetLastIAPTimestamp()));
}
float UserProfiler::MinutesSinceLastLogin() {
  const int login = m_iapRecord->GetLastLoginTimestamp();
  // Only a missing record item gives -1. A login that was never recorded is 0 and counts from
  // 1970.
  return login < 0 ? -1 : MinutesSince(engine::DateTime::FromUnix(login));
}
engine::DateTime UserProfiler::LastLoginTime() {
  const auto login = LastLogin();
  // With no known login, the present time is given, as if the player had just logged in.
  if (login <= 0) return m_game.GetCurrentTime();
  constexpr std::int64_t kLatest = 300'000'000'000'000;  // beyond the last date there is
  // The cap comes before the multiplication, since a huge number of milliseconds turned into ticks
  // could overflow 64 bits.
  return engine::DateTime::FromUnix(0) +
         engine::TimeSpan{std::min(login, kLatest) * (engine::TimeSpan::kPerSecond / 1000)};
}

// ---------- where the player is

void UserProfiler::UpdateUserLocation(int newState, bool replace, bool reset) {
  // With 1, 2 on the stack and 3 as the new state, a plain call leaves 1, 2, 3, replace leaves 1,
  // 3 and reset leaves just 3, whatever replace says. The new state is pushed in each case, so the
  // stack isn't empty afterwards.
  if (replace && !m_locationStack.empty()) m_locationStack.pop_back();
  if (reset) m_locationStack.clear();
  m_locationStack.push_back(newState);
}

// ---------- what only a game knows

static void IsMissing(const char* fact, const char* level) {
  engine::LogError("Error {} doesn't exist at the core {}", fact, level);
}
// The comma operator logs the error first and then yields the neutral value, here and in the
// methods below.
int UserProfiler::XP() { return IsMissing("XP", "user profile level"), 0; }
int UserProfiler::DailyBonusAmount() { return IsMissing("DailyBonusAmount", "level"), 0; }
int UserProfiler::DailyBonusMaximum() { return IsMissing("DailyBonusMaximum", "level"), 0; }
std::string UserProfiler::LastCompletedStage() { return IsMissing("LastCompletedStage", "user profile level"), ""; }
int UserProfiler::StageMinimumBet() { return IsMissing("StageMinimumBet", "user profile level"), 0; }
bool UserProfiler::UnlockedStage(const std::string&) { return IsMissing("UnlockedStage", "user profile level"), false; }
bool UserProfiler::PlayedFirstGame() { return IsMissing("PlayedFirstGame", "user profile level"), false; }
int UserProfiler::BalanceScore() {
  engine::LogError("Error: BalanceScore doesn't exist at the core user profile level");
  return 0;
}

// Experience is held as the quantity of an inventory item.
int LMUserProfiler::XP() { return m_game.m_inventory->QuantityOfItem("xp"); }
int LMUserProfiler::DailyBonusAmount() {
  auto& ask = m_game.m_playerFacts->GetDailyBonusAmount;
  return ask ? ask() : 0;
}
bool LMUserProfiler::UnlockedStage(const std::string& stageRef) {
  auto& ask = m_game.m_playerFacts->IsStageUnlocked;
  // Without a source, each stage counts as locked.
  return ask && ask(stageRef);
}
