// An image that finds its sprite by path.
#pragma once
#include "engine/draw/Image.h"
#include "engine/scene/SceneFile.h"

class LMDynamicImage : public engine::Image {
  COMPONENT(LMDynamicImage, engine::Image)
 public:
  void SetBaseSprite(const std::string& path, bool autoResize = false);
  void SizeSprite(bool autoResize);  // takes the size of its sprite, and covers its parent if it should
  std::string GetResourceName() const;

 private:
  std::string resourcePath;  // of the sprite that was set last
  bool envelopeParent = false;
};
