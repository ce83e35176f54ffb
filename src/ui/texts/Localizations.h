// All texts that players read, by reference, in the player's language.
//
//   CasualGame::Get()->m_localization->TranslateString("play_button", "Play")
#pragma once
#include <string>
#include <unordered_map>

#include "refdata/DepotController.h"
#include "refdata/records/SettingRecords.h"

class Localizations : public DepotController {
 public:
  using LanguageKey = RDLocalization::LanguageKey;
  explicit Localizations(CasualDataStoreController* controller);

  bool LoadContent() override;
  void OnFreshTables() override;

  LanguageKey GetCurrentLanguage() const;        // what the player chose, else what the device speaks
  void SetCurrentLanguage(LanguageKey langKey);  // is remembered; texts on the screen follow at once
  LanguageKey GetActiveLanguage() const { return activeLanguage; }

  // An unknown reference gives the fallback, also an empty one. A text that lacks the language comes in English, then
  // as the fallback, then as the reference itself.
  std::string TranslateString(const std::string& reference, const std::string& fallback = "",
                              bool isAudioClip = false) const;
  std::string MapClubResponseCodeToString(int code) const;

  std::string GetCultureCode() const;                                    // "zh-TW"
  static LanguageKey GetLanguageFromCode(std::string_view cultureCode);  // English for all that it doesn't know
  static std::string GetSystemLanguage();

 private:
  LanguageKey activeLanguage = LanguageKey::English;
  std::unordered_map<std::string, std::string> legacyToReferenceMap;  // "QL#" and the English text, to the reference
};
