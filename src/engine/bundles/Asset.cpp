/*
 * Looks a name up among shipped sprites, then clips, then templates, and returns the first hit, so
 * under `any` a sprite hides a clip of the same name.
 */
#include "engine/bundles/Asset.h"

namespace engine {

Asset LoadShippedAsset(const std::string& name, AssetKind kind) {
  auto wants = [kind](AssetKind one) { return kind == one || kind == AssetKind::any; };
  if (wants(AssetKind::sprite) || kind == AssetKind::texture) {
    if (Sprite sprite = FindSprite(name)) return kind == AssetKind::texture ? Asset(sprite->texture) : Asset(sprite);
  }
  if (wants(AssetKind::audioClip)) {
    if (AudioClip clip = FindClip(name)) return clip;
  }
  if (wants(AssetKind::gameObject) && TemplateExists(name)) return Template(LoadTemplate(name));
  return {};
}

}  // namespace engine
