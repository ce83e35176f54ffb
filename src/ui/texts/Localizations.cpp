/*
 * Finds texts by reference in the downloaded table and keeps the player's language. LoadContent
 * settles the language, OnFreshTables builds the index of old references from the table, and
 * TranslateString uses both. SetCurrentLanguage stores a choice and, if it is a new one, passes it
 * on to the fonts, the texts on the screen and the caller's voice.
 */
#include "ui/texts/Localizations.h"

#include <algorithm>
#include <array>

#include "competition/clubs/ClubRecords.h"
#include "core/CasualGame.h"
#include "engine/base/Log.h"
#include "engine/letters/Font.h"
#include "engine/platform/Device.h"
#include "engine/platform/Settings.h"
#include "refdata/Features.h"
#include "ui/texts/LMLocalization.h"
#include "ui/texts/LMText.h"

namespace {

// Holds the number of a LanguageKey, whereas the older setting below holds a code such as "de".
constexpr std::string_view kLanguageSetting = "com.vexo.framework.selected_culture_i";
constexpr std::string_view kOldLanguageSetting = "com.vexo.framework.selected_culture";  // read, never written
// In the order of LanguageKey.
constexpr auto kCodes =
    std::to_array<std::string_view>({"en", "de", "es", "fr", "it", "ja", "ko", "pt", "ru", "tr", "zh-TW", "zh-CN"});
// Compares only the counts. A new language must also stand at the same place in both lists, as its
// number is the index here.
static_assert(kCodes.size() == engine::JsonEnumNames<RDLocalization::LanguageKey>::values.size());

}  // namespace

Localizations::Localizations(CasualDataStoreController* controller)
    : DepotController(controller, kRecordName<RDLocalization>) {}

bool Localizations::LoadContent() {
  // Writes back what it reads, so an old setting or the device's language becomes a stored number,
  // which comes first from then on.
  SetCurrentLanguage(GetCurrentLanguage());
  return DepotController::LoadContent();
}

void Localizations::OnFreshTables() {
  // Emptied before the check, so nothing from an earlier table stays when there is none now.
  legacyToReferenceMap.clear();
  auto table = Data().Localizations();
  if (!table) return;
  // Old references were "QL#" and the English text: "QL#Play" leads to the record whose English is
  // "Play". If two records share their English, the later one wins.
  for (auto& record : table->GetDocuments())
    if (auto* english = record->translationData.Find(LanguageKey::English))
      legacyToReferenceMap["QL#" + *english] = record->reference;
  // SetCurrentLanguage asks for the voice only when the language changes, so it is asked for here
  // too.
  LMLocalization::DownloadCulture(GetCultureCode());
}

// ---------- the language

Localizations::LanguageKey Localizations::GetCurrentLanguage() const {
  auto& settings = engine::DeviceSettings();
  if (settings.Has(kLanguageSetting)) return LanguageKey(settings.GetInt(kLanguageSetting));
  if (settings.Has(kOldLanguageSetting)) return GetLanguageFromCode(settings.GetText(kOldLanguageSetting));
  return GetLanguageFromCode(GetSystemLanguage());
}

void Localizations::SetCurrentLanguage(LanguageKey langKey) {
  // Stored before the comparison, so that a choice equal to the active language is remembered as
  // well.
  engine::DeviceSettings().SetInt(kLanguageSetting, int(langKey));
  // The new language has to be active before the calls below, because GetCultureCode and
  // TranslateString read it.
  if (std::exchange(activeLanguage, langKey) == langKey) return;
  engine::SetTextLanguage(GetCultureCode());
  LMText::UpdateAll();
  LMLocalization::DownloadCulture(GetCultureCode());
}

std::string Localizations::GetCultureCode() const {
  // The number may come straight from the settings. One outside the list, also a negative one,
  // gives "en".
  auto index = std::size_t(activeLanguage);
  return std::string(kCodes[index < kCodes.size() ? index : 0]);
}

Localizations::LanguageKey Localizations::GetLanguageFromCode(std::string_view cultureCode) {
  // Only a whole code matches: "pt" is found, but "pt-BR" would give English.
  auto found = std::ranges::find(kCodes, cultureCode);
  return found == kCodes.end() ? LanguageKey::English : LanguageKey(found - kCodes.begin());
}

std::string Localizations::GetSystemLanguage() {
  const auto& facts = engine::GetDeviceFacts();
  const std::string &language = facts.language, &country = facts.country;
  // The list has no plain "zh", so the country decides between the two ways of writing Chinese.
  if (language == "zh") return country == "TW" || country == "HK" || country == "MO" ? "zh-TW" : "zh-CN";
  if (!language.empty()) return language;
  engine::LogWarning("Localizationmanager: The system language of this application is Unknown");
  return "Unknown";
}

// ---------- the texts

std::string Localizations::TranslateString(const std::string& reference, const std::string& fallback,
                                           bool isAudioClip) const {
  auto table = Data().Localizations();
  if (!table) return fallback;
  auto record = table->Get(reference);
  if (!record) {
    // Tried only after the direct search, so a real reference goes before an old one.
    auto legacy = legacyToReferenceMap.find(reference);
    if (legacy != legacyToReferenceMap.end()) record = table->Get(legacy->second);
    if (!record) return fallback;
  }
  auto game = CasualGame::Get();
  // The english_only feature holds for written texts; audio clips keep the player's language.
  bool englishOnly = !isAudioClip && game && game->m_features && game->m_features->GetValue("english_only");
  // English comes second for a record that lacks the first language. A record with neither ends at
  // the fallback or, if that is empty, at the reference.
  for (auto language : {englishOnly ? LanguageKey::English : activeLanguage, LanguageKey::English})
    if (auto* text = record->translationData.Find(language)) return *text;
  return fallback.empty() ? reference : fallback;
}

// Several codes share a text where the player needs no difference, and a code without a case gets
// the generic one. No fallback is passed, so a text that the table lacks comes back empty.
std::string Localizations::MapClubResponseCodeToString(int code) const {
  using enum ClubResponseCode;
  switch (ClubResponseCode(code)) {
    case MaxClubNumberReached:
    case MaxClubCountReached:
      return TranslateString("club_AlreadyInClub");
    case AlreadyExistingMember:
      return TranslateString("club_AlreadyExistingMember");
    case MaxClubMemberReached:
      return TranslateString("club_ClubIsFull");
    case ExecutorNotOwner:
    case ExecutorNotAdminOwner:
    case ExecurtorInvalid:
    case InvalidSelfOperation:
    case InvalidOwnerOperation:
      return TranslateString("club_InvalidPermissions");
    case OwnerCannotLeaveClub:
      return TranslateString("club_OwnerCannotLeave");
    case ClubNotFound:
      return TranslateString("club_ClubNotFound");
    case CreationCriteriaNotMet:
      return TranslateString("club_CreationCriteriaNotMet");
    case ClubNameAlreadyExists:
      return TranslateString("club_ClubNameAlreadyExists");
    case ProfanityCheckFailed:
      return TranslateString("club_ProfanityCheckFailed");
    case UserBanned:
      return TranslateString("club_UserBanned");
    case UserBlockedByClub:
      return TranslateString("club_UserBlockedFromApplying");
    default:
      return TranslateString("club_GenericErrorMessage");
  }
}
