#include "refdata/records/BaseEntityDocument.h"

JSON_FIELDS(VersionRecord, Version, Platform)
JSON_FIELDS(BaseEntityDocument, reference, enabled, minimum_version, maximum_version)
