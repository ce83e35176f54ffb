#include "refdata/records/SettingRecords.h"

JSON_FIELDS(RDFeature, comment)
JSON_FIELDS(RDGameSetting, value)
JSON_FIELDS(RDLocalization, translationData)
JSON_FIELDS(RDRemoteBundle, name, bundleVersion, appVersion, isGlobal, isRecommended, isShippedWithBuild)
