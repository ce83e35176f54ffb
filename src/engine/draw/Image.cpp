/*
 * Turns a sprite, or a part of a texture, into triangles within the object's rectangle.
 * Image::OnFillMesh settles the place first, then goes by the kind to nine slices, a straight or
 * radial share, or a plain quad, while RawImage draws one quad. Places and colours are worked out
 * in shares from the lower left corner, and v is flipped because textures count from the top.
 */
#include "engine/draw/Image.h"

#include "engine/draw/Canvas.h"

namespace engine {

COMPONENT_FIELDS(Image, m_sprite, m_kind, m_corner, m_fill, m_way, m_arc, m_start, m_center, m_preserveAspect)
COMPONENT_FIELDS(RawImage, m_sprite, m_part)

namespace {

// The part of a rectangle between two shares of each side; y grows upwards in places and downwards in textures.
Rect PlacePart(Rect place, float x0, float y0, float x1, float y1) {
  return {place.x + place.width * x0, place.y + place.height * y0, place.width * (x1 - x0), place.height * (y1 - y0)};
}
// The upper share y1 gives the start in the texture: y0 = 0 and y1 = 0.25 of a whole one give y =
// 0.75 and a height of 0.25, its lowest quarter.
Rect UvPart(Rect uv, float x0, float y0, float x1, float y1) {
  return {uv.x + uv.width * x0, uv.y + uv.height * (1 - y1), uv.width * (x1 - x0), uv.height * (y1 - y0)};
}

}  // namespace

void Image::SetSprite(Sprite sprite) {
  if (sprite == m_sprite) return;
  m_sprite = std::move(sprite);
  MarkForRebuilding();
  // The preferred size comes from the sprite, so the layout has to follow, too.
  GetObject().MarkForArranging();
}

ImageKind Image::GetKind() const {
  if (m_kind != ImageKind::automatic) return m_kind;
  return m_sprite && m_sprite->HasBorder() ? ImageKind::sliced : ImageKind::simple;
}

void Image::SetFill(float fill) {
  fill = std::clamp(fill, 0.f, 1.f);
  if (fill == m_fill) return;
  m_fill = fill;
  MarkForRebuilding();
}

Vec2 Image::GetPreferredSize() const {
  if (!m_sprite) return {};
  auto* canvas = GetObject().GetInParents<Canvas>();
  return m_sprite->size * (canvas ? canvas->GetUnitPixels() / 100 : 1);
}

void Image::SetNativeSize() {
  auto& rect = GetObject().MakeRect();
  if (!m_sprite) return;
  rect.SetAnchors(rect.GetAnchorMin(), rect.GetAnchorMin());
  rect.SetSizeDelta(GetPreferredSize());
}

// ---------- its mesh

Rect Image::GetPlace() const {
  Rect place = GetRect();
  if (!m_preserveAspect || !m_sprite || m_sprite->size.x <= 0 || m_sprite->size.y <= 0) return place;
  // The smaller ratio fits both sides: a sprite of 50 by 50 in 200 by 100 takes min(4, 2) = 2 and
  // becomes 100 by 100, centred.
  Vec2 size = m_sprite->size * std::min(place.width / m_sprite->size.x, place.height / m_sprite->size.y);
  Vec2 corner = place.Center() - size * 0.5f;
  return {corner.x, corner.y, size.x, size.y};
}

void Image::OnFillMesh(Mesh& mesh) {
  if (m_preserveAspect && !m_sprite) return;  // it waits for a picture, which there may not be
  Rect place = GetPlace();
  if (place.width <= 0 || place.height <= 0) return;
  switch (GetKind()) {
    case ImageKind::sliced:
      return FillSliced(mesh, place);
    case ImageKind::filled:
      return m_way == FillWay::radial ? FillRadial(mesh, place) : FillPart(mesh, place);
    default: {
      // Software takes its time for each pixel, also where there is nothing. What scrolls goes round as a whole.
      const Rect seen = m_sprite && m_material.GetKind() != Material::Scroll ? m_sprite->seen : Rect{0, 0, 1, 1};
      AddPart(mesh, place, seen.x, seen.y, seen.Right(), seen.Top());
    }
  }
}

void Image::FillSliced(Mesh& mesh, Rect place) const {
  if (!m_sprite) return mesh.AddQuad(place, {}, GetColorAt(1), GetColorAt(0));
  Vec2 low = m_sprite->borderLow, high = m_sprite->borderHigh, size = m_sprite->size;
  // With m_corner set, the largest border is drawn that large and the others in proportion. The 1
  // keeps a sprite without borders from a division by zero.
  float scale = m_corner > 0 ? m_corner / std::max({low.x, low.y, high.x, high.y, 1.f}) : 1;
  Vec2 borders = (low + high) * scale;
  // Borders that do not fit shrink together: 20 and 20 in a width of 30 give 0.75, so 15 each and
  // no middle.
  scale *= std::min({1.f, place.width / std::max(borders.x, 0.01f), place.height / std::max(borders.y, 0.01f)});

  float x[4] = {0, low.x * scale / place.width, 1 - high.x * scale / place.width, 1};
  float y[4] = {0, low.y * scale / place.height, 1 - high.y * scale / place.height, 1};
  // The texture is cut at its true borders, whatever their scale in the rectangle.
  float u[4] = {0, low.x / size.x, 1 - high.x / size.x, 1}, v[4] = {0, low.y / size.y, 1 - high.y / size.y, 1};
  int first = int(mesh.vertices.size());
  for (int row = 0; row < 4; ++row) {
    for (int column = 0; column < 4; ++column) {
      mesh.AddVertex(
          {place.x + place.width * x[column], place.y + place.height * y[row]},
          {m_sprite->uv.x + m_sprite->uv.width * u[column], m_sprite->uv.y + m_sprite->uv.height * (1 - v[row])},
          GetColorAt(y[row]));
    }
  }
  constexpr float kNothing = 1e-4f;
  for (int row = 0; row < 3; ++row) {
    for (int column = 0; column < 3; ++column) {
      if (x[column + 1] - x[column] < kNothing || y[row + 1] - y[row] < kNothing) continue;
      int corner = first + row * 4 + column;
      mesh.AddTriangle(corner, corner + 4, corner + 5);
      mesh.AddTriangle(corner, corner + 5, corner + 1);
    }
  }
}

void Image::FillPart(Mesh& mesh, Rect place) const {
  if (m_fill <= 0) return;
  // The way is where the fill grows to: left with 0.3 shows x from 0.7 to 1. The picture is cut,
  // not squeezed.
  float x0 = m_way == FillWay::left ? 1 - m_fill : 0, x1 = m_way == FillWay::right ? m_fill : 1;
  float y0 = m_way == FillWay::down ? 1 - m_fill : 0, y1 = m_way == FillWay::up ? m_fill : 1;
  AddPart(mesh, place, x0, y0, x1, y1);
}

void Image::AddPart(Mesh& mesh, Rect place, float x0, float y0, float x1, float y1) const {
  mesh.AddQuad(PlacePart(place, x0, y0, x1, y1), m_sprite ? UvPart(m_sprite->uv, x0, y0, x1, y1) : Rect(),
               GetColorAt(y1), GetColorAt(y0));
}

// A fan around the middle, or around the corner that a quarter turn starts from.
void Image::FillRadial(Mesh& mesh, Rect place) const {
  const float start = m_start, arc = m_arc * m_fill;
  if (arc <= 0) return;
  Vec2 center = m_center;
  auto add = [&](Vec2 share) {
    Rect uv = m_sprite ? m_sprite->uv : Rect();
    return mesh.AddVertex({place.x + place.width * share.x, place.y + place.height * share.y},
                          {uv.x + uv.width * share.x, uv.y + uv.height * (1 - share.y)}, GetColorAt(share.y));
  };
  // Where a ray leaves the unit square.
  auto edge = [&](float degrees) -> Vec2 {
    // 0 degrees points up and angles grow clockwise, hence the sine for x. The nearest side ahead
    // ends the ray: at 45 degrees from the middle both are 0.5 / 0.707 away, which gives the
    // corner (1, 1). A ray nearly along an axis skips the sides it runs beside, as it would divide
    // by almost nothing.
    float angle = degrees * float(M_PI) / 180, x = std::sin(angle), y = std::cos(angle);
    float far = 10;
    if (std::abs(x) > 1e-6f) far = std::min(far, ((x > 0 ? 1 : 0) - center.x) / x);
    if (std::abs(y) > 1e-6f) far = std::min(far, ((y > 0 ? 1 : 0) - center.y) / y);
    return center + Vec2{x, y} * std::max(far, 0.f);
  };
  std::vector<float> angles{start, start + arc};
  // Corners within the arc become points of the fan, or its triangles would cut them off.
  for (Vec2 corner : {Vec2{0, 0}, Vec2{0, 1}, Vec2{1, 0}, Vec2{1, 1}}) {
    Vec2 way = corner - center;
    if (way == Vec2()) continue;
    float degrees = std::atan2(way.x, way.y) * 180 / float(M_PI);
    // Brings the angle to the first turn from start onwards: with start = 90, the upper left
    // corner goes from -45 to 315.
    degrees += std::ceil((start - degrees) / 360) * 360;
    if (degrees > start && degrees < start + arc) angles.push_back(degrees);
  }
  // Half a turn from 0 around the middle gives 0, 45, 135 and 180, and so three triangles.
  std::ranges::sort(angles);
  int middle = add(center), last = add(edge(angles.front()));
  for (std::size_t i = 1; i < angles.size(); ++i) {
    int next = add(edge(angles[i]));
    mesh.AddTriangle(middle, last, next);
    last = next;
  }
}

// ---------- a part of a texture

const Texture* RawImage::GetTexture() const {
  return m_texture ? m_texture.get() : m_sprite ? m_sprite->texture.get() : nullptr;
}

void RawImage::SetTexture(std::shared_ptr<Texture> texture) {
  m_texture = std::move(texture);
  // The sprite would otherwise lend its uv to the new texture.
  m_sprite = {};
  MarkForRebuilding();
}

void RawImage::SetPart(Rect part) {
  m_part = {part.x, part.y, part.width, part.height};
  MarkForRebuilding();
}

void RawImage::OnFillMesh(Mesh& mesh) {
  Rect whole = m_sprite ? m_sprite->uv : Rect{0, 0, 1, 1}, part = GetPart();
  // Shares are not clamped: without a sprite, a part from 0 with a height of 2 gives v from -1 to
  // 1.
  mesh.AddQuad(GetRect(), UvPart(whole, part.x, part.y, part.Right(), part.Top()), GetColorAt(1), GetColorAt(0));
}

}  // namespace engine
