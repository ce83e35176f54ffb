// Clubs and the leagues that they play in.
#pragma once
#include "analytics/records/CasualTallixData.h"

// Puts club_id first. The records built on it add their keys after that, and since Add keeps an
// existing value, none of them can replace club_id.
struct CLogClubContext : CasualTallixData {
  explicit CLogClubContext(const Text& clubId) : CasualTallixData({{"club_id", clubId}}) {}
};

struct CLogClubAcceptJoin : CLogClubContext {
  CLogClubAcceptJoin(const Text& clubId, const Text& newMemberId) : CLogClubContext(clubId) {
    Add("new_member_user_id", newMemberId);
  }
};

// The member's id has a different key in each of these records, such as blocked_user_id here and
// kicked_user_id in CLogClubKickMember, so the key must change when one record is modelled on
// another.
struct CLogClubBanMember : CLogClubContext {
  CLogClubBanMember(const Text& clubId, const Text& memberId) : CLogClubContext(clubId) {
    Add("blocked_user_id", memberId);
  }
};

struct CLogClubChange : CLogClubContext {
  CLogClubChange(const Text& clubId, const Text& name) : CLogClubContext(clubId) { Add("club_name", name); }
};

struct CLogClubChangeRole : CLogClubContext {
  // newRole is an EventValue and not a Text, so the caller decides in which form it is given.
  CLogClubChangeRole(const Text& clubId, const Text& memberId, const EventValue& newRole) : CLogClubContext(clubId) {
    Add("changed_user_id", memberId);
    Add("new_role", newRole);
  }
};

struct CLogClubKickMember : CLogClubContext {
  CLogClubKickMember(const Text& clubId, const Text& memberId) : CLogClubContext(clubId) {
    Add("kicked_user_id", memberId);
  }
};

struct CLogClubCreate : CLogClubContext {
  // Several parameters of the same type stand side by side: if description and icon change places
  // in a call, it still compiles and the values go out under the wrong keys.
  CLogClubCreate(const Text& clubId, const Text& creatorUserId, const Text& description, const Text& icon,
                 const Text& language, int maxMemberCount, const Text& name, bool isPrivate, const Text& region,
                 int minimumMemberLevel)
      : CLogClubContext(clubId) {
    Add("creator_user_id", creatorUserId);
    Add("description", description);
    Add("icon", icon);
    Add("language", language);
    Add("max_member_count", maxMemberCount);
    Add("name", name);
    Add("is_private", isPrivate);
    Add("region", region);
    Add("minimum_member_level", minimumMemberLevel);
  }
};

// Built on CasualTallixData directly, so it carries no club_id.
struct CLogClubXPSubmit : CasualTallixData {
  CLogClubXPSubmit(int xpQuantity, int clubXP, int clubLevel)
      : CasualTallixData({{"amount_collected", xpQuantity}, {"club_xp", clubXP}, {"club_level", clubLevel}}) {}
};

// The league records are long, so their facts are filled in by name, in the order in which they are sent.
struct CLogLeaguePost : CasualTallixData {
  // A field has to be in the JSON_RECORD list as well to be sent, and that list sets the key and
  // the order. Numbers start at 0, so a fact that was forgotten looks like a real 0.
  struct Facts {
    int amount_collected = 0;
    Text source, entity_type, entity_id;
    bool success = false;
    Text league_ref, league_id;
    int tier_index = 0;
    engine::DateTime season_end_time;
    int league_season_end_time = 0;  // the same in Unix seconds; the service knows it by another spelling
    int current_score = 0;
    Text division;
    int tier_display_number = 0;
    JSON_RECORD(Facts, amount_collected, source, entity_type, entity_id, success, league_ref, league_id, tier_index,
                season_end_time, (league_season_end_time, "leauge_season_end_time"), current_score, division,
                tier_display_number)
  };
  // The facts are written to JSON and read back once, here, so later changes to them don't reach
  // the record.
  explicit CLogLeaguePost(const Facts& facts) : CasualTallixData(facts) {}
};

struct CLogLeagueScoreboardPost : CasualTallixData {
  struct Facts {
    int amount_collected = 0;
    Text source, entity_type, entity_id;
    bool success = false;
    Text league_ref, league_id, scoreboard_name;
    // Plain numbers, unlike season_end_time in the other two league records, which is a DateTime.
    double scoreboard_start_time = 0, scoreboard_end_time = 0, scoreboard_expires_at = 0;
    Text status;
    JSON_RECORD(Facts, amount_collected, source, entity_type, entity_id, success, league_ref, league_id,
                scoreboard_name, scoreboard_start_time, scoreboard_end_time, scoreboard_expires_at, status)
  };
  explicit CLogLeagueScoreboardPost(const Facts& facts) : CasualTallixData(facts) {}
};

struct CLogLeagueResult : CasualTallixData {
  struct Facts {
    Text status;
    bool success = false;
    Text entity_id, league_ref, league_id;
    int rank = 0, score = 0, tier_index = 0;
    engine::DateTime season_end_time;
    // Sent under its own name, unlike league_season_end_time in CLogLeaguePost.
    int result_season_end_time = 0, internal_leaderboard_rank = 0, internal_leaderboard_score = 0;
    // Three numbered slots, each a name and a quantity; a further item needs two new fields and
    // their entries in the list.
    Text item_0_name;
    int item_0_quantity = 0;
    Text item_1_name;
    int item_1_quantity = 0;
    Text item_2_name;
    int item_2_quantity = 0;
    Text division;
    int tier_display_number = 0;
    Text saved_previous_league_id;
    JSON_RECORD(Facts, status, success, entity_id, league_ref, league_id, rank, score, tier_index, season_end_time,
                result_season_end_time, internal_leaderboard_rank, internal_leaderboard_score, item_0_name,
                item_0_quantity, item_1_name, item_1_quantity, item_2_name, item_2_quantity, division,
                tier_display_number, saved_previous_league_id)
  };
  explicit CLogLeagueResult(const Facts& facts) : CasualTallixData(facts) {}
};
