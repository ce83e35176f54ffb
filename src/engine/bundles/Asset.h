// Anything that is loaded by its path.
#pragma once
#include <variant>

#include "engine/draw/Sprite.h"
#include "engine/scene/SceneFile.h"
#include "engine/sound/AudioClip.h"

namespace engine {

enum class AssetKind { any, sprite, texture, audioClip, gameObject };

}  // namespace engine
JSON_ENUM(engine::AssetKind, any, sprite, texture, audioClip, gameObject)
namespace engine {

using Asset = std::variant<std::monostate, Sprite, std::shared_ptr<Texture>, AudioClip, Template>;  // the first: none

inline bool IsPresent(const Asset& asset) { return asset.index() != 0; }

// What ships with the game, without a file ending; none when there is none of that kind.
Asset LoadShippedAsset(const std::string& name, AssetKind kind);

}  // namespace engine
