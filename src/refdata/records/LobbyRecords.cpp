#include "refdata/records/LobbyRecords.h"

JSON_FIELDS(RDAlert, eventSchedule, userSegments, maxShowCount, newUserOnly, imageUrl, iconPath, titleText, middleText,
            bottomText, priority)
JSON_FIELDS(RDAlertEvent, eventSchedule, userSegments, alertReference, hudIconReference, lobbyBannerReference)
JSON_FIELDS(RDAnnouncement::AnnouncementPage, imagePath, textBlurb, secondsToWait)
JSON_FIELDS(RDAnnouncement, schedule, announcementPages, surfacePoint, userSegments)
JSON_FIELDS(RDHudIcon, IconType, IconPath, BannerType, BannerPath, IconText, IconLocations, AnimTrigger,
            DisplayPriority, IsOnlineOnly, ShowsTimer, ShowBackgroundStarburst)
JSON_FIELDS(RDLobbyBanner, prefabPath, imageType, imagePath, backgroundImagePath, themePath, sortOrder, maxShowCount,
            primaryText, secondaryText, tertiaryText, buttonText, bannerLocation, useCustomBackground, showTimer)
JSON_FIELDS(RDLevelGate, unlockLevel, announcementTicket)
JSON_FIELDS(RDLobbyFeature, featureType, hudIconReference, lobbyBanner, userSegments, schedule, parameters, parameter)
JSON_FIELDS(RDVIPTierBoostEvent, schedule, vipTierBoost, hudIconReference, lobbyBannerReference, userSegments)
