// Switches, settings, texts, bundles and tests: what tunes the game without a new build.
#pragma once
#include <optional>

#include "engine/base/OrderedMap.h"
#include "refdata/records/BaseEntityDocument.h"

// The feature is on as long as its record can be seen.
struct RDFeature : BaseEntityDocument {
  std::string comment;
  JSON_LISTED_FROM(BaseEntityDocument)
};

struct RDGameSetting : BaseEntityDocument {
  std::optional<std::string> value = "";
  JSON_LISTED_FROM(BaseEntityDocument)
};

struct RDLocalization : BaseEntityDocument {
  enum class LanguageKey : std::int32_t {
    English,
    German,
    Spanish,
    French,
    Italian,
    Japanese,
    Korean,
    PT,
    Russian,
    TR,
    TraditionalChinese,
    SimplifiedChinese
  };
  engine::OrderedMap<LanguageKey, std::string> translationData;
  JSON_LISTED_FROM(BaseEntityDocument)
};
JSON_ENUM(RDLocalization::LanguageKey, English, German, Spanish, French, Italian, Japanese, Korean, PT, Russian, TR,
          TraditionalChinese, SimplifiedChinese)

struct RDRemoteBundle : BaseEntityDocument {
  std::string name;
  int bundleVersion = 0;
  std::string appVersion;           // the lowest one that may load it
  bool isGlobal = false;            // stays loaded
  bool isRecommended = false;       // always downloaded
  bool isShippedWithBuild = false;  // may come from the device
  JSON_LISTED_FROM(BaseEntityDocument)
};
