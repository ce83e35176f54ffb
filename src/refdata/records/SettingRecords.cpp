/*
 * Lists the JSON fields of the records for features, settings, texts and bundles.
 */
#include "refdata/records/SettingRecords.h"

#include "refdata/records/RecordType.h"

TABLE_RECORD(RDFeature, comment)
TABLE_RECORD(RDGameSetting, value)
TABLE_RECORD(RDLocalization, translationData)
TABLE_RECORD(RDRemoteBundle, name, bundleVersion, appVersion, isGlobal, isRecommended, isShippedWithBuild)
