/*
 * Loads a sprite by path and then fits the image to it. The size can only be taken once the
 * picture is there, so this happens in the callback, and a failed load leaves the path and size
 * alone.
 */
#include "spare/LMDynamicImage.h"

#include "core/CasualGame.h"
#include "engine/base/Log.h"
#include "engine/ui/Layout.h"
#include "ui/widgets/Picture.h"

COMPONENT_FIELDS(LMDynamicImage, resourcePath, envelopeParent)

void LMDynamicImage::SetBaseSprite(const std::string& path, bool autoResize) {
  ShowPicture(this, path, [this, path, autoResize](bool success) {
    if (!success) return;
    resourcePath = path;
    SizeSprite(autoResize);
  });
}

void LMDynamicImage::SizeSprite(bool autoResize) {
  const engine::ImageKind kind = GetKind();
  // Filled images are always sized, simple ones only on request, other kinds never.
  if (!(kind == engine::ImageKind::simple && autoResize) && kind != engine::ImageKind::filled) return;
  SetNativeSize();
  if (!envelopeParent) return;
  auto* fitter = GetObject().Get<engine::AspectFitter>();
  if (!fitter) fitter = GetObject().Add<engine::AspectFitter>();
  fitter->SetMode(engine::AspectMode::envelopeParent);
  const engine::Vec2 size = GetPreferredSize();
  // A sprite of 200 by 100 gives 2; a height of 0 would divide by zero.
  if (size.y > 0) fitter->SetRatio(size.x / size.y);
}

std::string LMDynamicImage::GetResourceName() const { return GetSprite() ? GetSprite()->name : ""; }
