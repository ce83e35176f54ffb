// What messages carry, by the kind that names it.
#pragma once
#include <string>
#include <vector>

#include "engine/base/OrderedMap.h"
#include "engine/base/Record.h"

// So many of an item, to the player's own inbox: a prize, or what support gives.
struct InboxRewardMessageData {
  static constexpr const char* dataType = "inbox_reward_message";
  int qty = 0;
  std::string item;
  std::string src;  // what it is for
  JSON_RECORD(InboxRewardMessageData, qty, item, src)
};

// The same for a rank on a board, which `src` names.
struct BoardPrizeMessageData : InboxRewardMessageData {
  std::string id;  // by which it is known again in the inbox
  int rank = 0;    // none in letters of older games, and where more than a rank has decided
  JSON_RECORD_FROM(BoardPrizeMessageData, InboxRewardMessageData, id, rank)
};

struct GiftMessageData {
  static constexpr const char* dataType = "p2p_gift_message";
  std::string giftReference;
  JSON_RECORD(GiftMessageData, giftReference)
};

struct ClubInviteMessageData {
  static constexpr const char* dataType = "club_invite_message";
  std::string clubId;
  JSON_RECORD(ClubInviteMessageData, clubId)
};

// The older form of a prize; only the service still sends it.
struct InboxRewardData {
  static constexpr const char* data_type = "reward_data";
  struct LegacyReward {
    std::string itemReference;
    int quantity = 0;
    JSON_RECORD(LegacyReward, itemReference, quantity)
  };
  std::vector<std::string> rewardGroups;
  std::vector<LegacyReward> legacyRewards;
  JSON_RECORD(InboxRewardData, rewardGroups, legacyRewards)
};

// Many items at once. Nobody sends or grants these: one lies in the inbox as plain words.
struct MultipleRewardMessageData {
  static constexpr const char* dataType = "multiple_reward_message_data";
  std::string eventName, source;
  engine::OrderedMap<std::string, int> rewards;  // by their items
  JSON_RECORD(MultipleRewardMessageData, eventName, source, rewards)
};
