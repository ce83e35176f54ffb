// A sprite in a rectangle.
#pragma once
#include "engine/draw/Graphic.h"

namespace engine {

enum class ImageKind {
  automatic,  // sliced when the sprite has borders
  simple,
  sliced,  // keeps its borders, stretches its middle
  filled,  // shows the share `fill`
};
enum class FillWay { right, left, up, down, radial };  // radial: clockwise within `arc` degrees from `start`

}  // namespace engine
JSON_ENUM(engine::ImageKind, automatic, simple, sliced, filled)
JSON_ENUM(engine::FillWay, right, left, up, down, radial)
namespace engine {

class Image : public Graphic {
  COMPONENT(Image, Graphic)
 public:
  const Sprite& GetSprite() const { return m_sprite; }
  void SetSprite(Sprite sprite);
  ImageKind GetKind() const;  // never automatic
  float GetFill() const { return m_fill; }
  void SetFill(float fill);  // held within 0 to 1
  bool PreservesAspect() const { return m_preserveAspect; }

  void SetNativeSize();                    // its rectangle takes the sprite's size
  Vec2 GetPreferredSize() const override;  // the sprite's size

 protected:
  void OnFillMesh(Mesh& mesh) override;
  const Texture* GetTexture() const override { return m_sprite ? m_sprite->texture.get() : nullptr; }

 private:
  Rect GetPlace() const;
  void FillSliced(Mesh& mesh, Rect place) const;
  void FillPart(Mesh& mesh, Rect place) const;
  void AddPart(Mesh& mesh, Rect place, float x0, float y0, float x1, float y1) const;  // shares, from the lower left
  void FillRadial(Mesh& mesh, Rect place) const;

  Sprite m_sprite;
  ImageKind m_kind = ImageKind::automatic;
  float m_corner = 0;  // how large the borders are drawn; 0: as they are
  float m_fill = 1;
  FillWay m_way = FillWay::right;
  float m_arc = 360, m_start = 0;  // degrees, clockwise from the top
  Vec2 m_center{0.5f, 0.5f};       // a share of the image, around which it is filled
  bool m_preserveAspect = false;
};

// Any part of a texture, repeated beyond its edges by whoever sets the part.
class RawImage : public Graphic {
  COMPONENT(RawImage, Graphic)
 public:
  void SetTexture(std::shared_ptr<Texture> texture);
  Rect GetPart() const { return {m_part[0], m_part[1], m_part[2], m_part[3]}; }
  void SetPart(Rect part);  // shares of the picture, from its lower left corner

 protected:
  void OnFillMesh(Mesh& mesh) override;
  const Texture* GetTexture() const override;

 private:
  Sprite m_sprite;  // from a scene file
  std::shared_ptr<Texture> m_texture;
  std::vector<float> m_part{0, 0, 1, 1};
};

}  // namespace engine
