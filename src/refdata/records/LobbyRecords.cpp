/*
 * Ties the lobby records to JSON and registers them for the table reader. TABLE_RECORD lists a
 * class's own fields and also defines its RecordTypeOf, through which code that knows only
 * BaseEntityDocument can read and write it. AnnouncementPage lives inside an announcement and not
 * in a table, so it gets JSON_FIELDS alone.
 */
#include "refdata/records/LobbyRecords.h"

#include "refdata/records/RecordType.h"

// The list decides what is read and written, so a new member has to be added here as well as in
// the struct.
TABLE_RECORD(RDAlert, eventSchedule, userSegments, maxShowCount, newUserOnly, imageUrl, iconPath, titleText, middleText,
             bottomText, priority)
TABLE_RECORD(RDAlertEvent, eventSchedule, userSegments, alertReference, hudIconReference, lobbyBannerReference)
JSON_FIELDS(RDAnnouncement::AnnouncementPage, imagePath, textBlurb, secondsToWait)
TABLE_RECORD(RDAnnouncement, schedule, announcementPages, surfacePoint, userSegments)
TABLE_RECORD(RDHudIcon, IconType, IconPath, BannerType, BannerPath, IconText, IconLocations, AnimTrigger,
             DisplayPriority, IsOnlineOnly, ShowsTimer, ShowBackgroundStarburst)
TABLE_RECORD(RDLobbyBanner, prefabPath, imageType, imagePath, backgroundImagePath, themePath, sortOrder, maxShowCount,
             primaryText, secondaryText, tertiaryText, buttonText, bannerLocation, useCustomBackground, showTimer)
TABLE_RECORD(RDLevelGate, unlockLevel, announcementTicket)
TABLE_RECORD(RDLobbyFeature, featureType, hudIconReference, lobbyBanner, userSegments, schedule, parameters, parameter)
TABLE_RECORD(RDVIPTierBoostEvent, schedule, vipTierBoost, hudIconReference, lobbyBannerReference, userSegments)
