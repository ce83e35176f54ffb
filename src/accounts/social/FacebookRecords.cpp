/*
 * Builds the graph path for one person and makes a sprite of a whole texture; an id that UrlOf
 * refuses gives no path at all.
 */
#include "accounts/social/FacebookRecords.h"

#include "engine/platform/Url.h"

std::optional<std::string> FacebookPaths::Person(const std::string& facebookId, const std::string& rest) {
  const auto path = engine::UrlOf("", {facebookId});
  return path ? std::optional(*path + rest) : std::nullopt;
}

engine::Sprite FacebookPaths::WholePicture(const std::shared_ptr<engine::Texture>& texture) {
  if (!texture) return {};
  return engine::MakeSprite(texture, {0, 0, float(texture->GetWidth()), float(texture->GetHeight())});
}
