// What the social network tells of people, and how it is asked.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Record.h"
#include "engine/draw/Sprite.h"

struct FacebookAccessToken {
  std::string TokenString;
  std::string FacebookId;
};

namespace Casual {
struct FacebookUserData {
  std::string id;
  std::string first_name;
  std::string last_name;
  bool installed = false;  // plays this game
  std::string GetFullName() const { return first_name + " " + last_name; }
  JSON_RECORD(FacebookUserData, id, first_name, last_name, installed)
};
}  // namespace Casual

struct FacebookFriendsQueryResult {
  std::vector<Casual::FacebookUserData> data;
  JSON_RECORD(FacebookFriendsQueryResult, data)
};

struct FacebookAgeRange {
  int min = 0, max = 0;
  JSON_RECORD(FacebookAgeRange, min, max)
};

struct FacebookSelfData : Casual::FacebookUserData {
  FacebookAgeRange age_range;
  std::string gender, email, locale, timezone;
  FacebookFriendsQueryResult friends;
  JSON_RECORD_FROM(FacebookSelfData, Casual::FacebookUserData, age_range, gender, email, locale, timezone, friends)
};

namespace FacebookPaths {
// A person's place in the graph. Ids come from other players, so they are one step of the path and nothing else: none
// for one that can't be.
std::optional<std::string> Person(const std::string& facebookId, const std::string& rest);
inline constexpr const char* kNames = "?fields=first_name,last_name,installed";
inline constexpr const char* kPicture = "/picture?type=square&width=128&height=128";

engine::Sprite WholePicture(const std::shared_ptr<engine::Texture>& texture);  // none without a texture
}  // namespace FacebookPaths
