// Who the players of this game are in the social network.
#pragma once
#include "accounts/social/FacebookGraph.h"
#include "analytics/UserAnalyticsController.h"

// By what the analytics service tells of a player. Without an id he plays without the network, or isn't known.
FacebookUserData FindPerson(const UserAnalyticsController::UserProfiles& profiles, const std::string& userId);
