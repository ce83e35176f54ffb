#include "engine/draw/CanvasItems.h"

#include "engine/base/Log.h"
#include "engine/draw/Clipping.h"
#include "engine/draw/Effects.h"
#include "engine/draw/Sheet.h"
#include "engine/scene/World.h"

namespace engine {
namespace {

float Area(Vec2 a, Vec2 b, Vec2 c) { return std::abs((b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x)); }

// How often a texture's size is to be halved before it is about as large as it is drawn.
int FindLevel(const Mesh& mesh, float texelArea, const Matrix& place, float scale) {
  float pixelArea = scale * scale * Area({}, place.right.Flat(), place.up.Flat());
  // The first triangle tells, unless each four corners are a particle of its own size: then the large ones do.
  const bool areParticles = mesh.vertices.size() * 6 >= mesh.indices.size() * 4;
  const std::size_t count = areParticles ? mesh.indices.size() : 3;
  float halvings = 0, weights = 0;
  for (std::size_t i = 0; i + 2 < count; i += 3) {
    auto corner = [&](std::size_t at) -> const Vertex& { return mesh.vertices[std::size_t(mesh.indices[i + at])]; };
    float texels = Area(corner(0).uv, corner(1).uv, corner(2).uv) * texelArea;
    float pixels = Area(corner(0).position, corner(1).position, corner(2).position) * pixelArea;
    if (texels <= 0 || pixels <= 0) continue;
    halvings += pixels * std::log2(texels / pixels) / 2;
    weights += pixels;
  }
  return weights > 0 ? std::clamp(int(halvings / weights + 0.3f), 0, 3) : 0;
}

bool IsUprightRectangle(const Shape& shape) {
  if (shape.vertices.size() != 4 || shape.indices.size() != 6) return false;
  const auto &a = shape.vertices[0], &b = shape.vertices[1], &c = shape.vertices[2], &d = shape.vertices[3];
  return (a.x == b.x && b.y == c.y && c.x == d.x && d.y == a.y) ||
         (a.y == b.y && b.x == c.x && c.y == d.y && d.x == a.x);
}

// The largest upright part of a shape that nothing can be seen through, of those that stand below each other: the
// middle of what is sliced. `picture` is the copy of the texture that is drawn, of half the size for each level.
Box FindSolid(const Shape& shape, const OpaqueTexels& opaque, const Place::Level& picture, int level) {
  constexpr std::size_t kMost = 2 * 9 * 6;  // what is sliced, with its shadow
  std::vector<Box> found;
  if (shape.indices.size() > kMost) return {};
  for (std::size_t i = 0; i + 5 < shape.indices.size(); i += 6) {
    const ScreenVertex* corners[6];
    for (std::size_t k = 0; k < 6; ++k) corners[k] = &shape.vertices[std::size_t(shape.indices[i + k])];
    const auto [low, high] = std::ranges::minmax(corners, {}, [](auto* v) { return v->x + v->y; });
    const Box box{low->x, low->y, high->x, high->y};
    const bool isSolid = std::ranges::all_of(corners, [&](auto* v) {
      return v->a == 255 && (v->x == box.left || v->x == box.right) && (v->y == box.top || v->y == box.bottom);
    });
    if (!isSolid || box.GetSize() <= 0 || low->v >= high->v || low->u > high->u) continue;
    const auto texel = [](float at, float origin, float size, int texels) {
      return (at - origin) / size * float(texels);
    };
    const float left = texel(low->u, picture.uvOrigin.x, picture.uvSize.x, opaque.GetWidth());
    const float right = texel(high->u, picture.uvOrigin.x, picture.uvSize.x, opaque.GetWidth());
    const float top = texel(low->v, picture.uvOrigin.y, picture.uvSize.y, opaque.GetHeight());
    const float bottom = texel(high->v, picture.uvOrigin.y, picture.uvSize.y, opaque.GetHeight());
    const auto [first, end] = opaque.FindRows(left, right, top, bottom, 2 << level);
    const float pixels = (box.bottom - box.top) / (bottom - top);  // of a texel
    const Box solid{box.left, box.top + (first - top) * pixels, box.right, box.bottom - (bottom - end) * pixels};
    if (solid.bottom <= solid.top) continue;
    const auto isNext = [&](const Box& other) {
      return other.left == solid.left && other.right == solid.right && other.top <= solid.bottom &&
             other.bottom >= solid.top;
    };
    auto next = std::ranges::find_if(found, isNext);
    if (next == found.end()) {
      found.push_back(solid);
    } else {
      next->top = std::min(next->top, solid.top), next->bottom = std::max(next->bottom, solid.bottom);
    }
  }
  return found.empty() ? Box() : std::ranges::max(found, {}, &Box::GetSize);
}

}  // namespace

void CanvasItem::Measure() {
  const auto [farLeft, farRight] = std::ranges::minmax(shape.vertices, {}, &ScreenVertex::x);
  const auto [highest, lowest] = std::ranges::minmax(shape.vertices, {}, &ScreenVertex::y);
  left = farLeft.x, right = farRight.x, top = highest.y, bottom = lowest.y;
}

void CanvasItem::Move(Vec2 way) {
  for (auto& vertex : shape.vertices) vertex.x += way.x, vertex.y += way.y;
  solid = {solid.left + way.x, solid.top + way.y, solid.right + way.x, solid.bottom + way.y};
  left += way.x, right += way.x, top += way.y, bottom += way.y;
}

// ---------- the tree as a list

bool CanvasItems::FindItems(Canvas& canvas) {
  if (m_treeChanges == World::GetTreeChangeCount()) return false;
  m_treeChanges = World::GetTreeChangeCount();
  m_changes = -1;
  auto itemsBefore = std::exchange(items, {});
  auto clipsBefore = std::exchange(clips, {});
  groups.clear();
  parts.clear();
  items.reserve(itemsBefore.size());
  Visit(canvas.GetObject(), -1, -1, -1);
  TakeOver(itemsBefore);
  for (Clip& clip : clips) {
    auto before = std::ranges::find(clipsBefore, clip.mask, &Clip::mask);
    if (before == clipsBefore.end()) continue;
    clip.outline = std::move(before->outline), clip.around = before->around;
    clip.place = before->place, clip.rect = before->rect;
  }
  return true;
}

// What was there before keeps what it looks like. Whatever has left, or is drawn in another order, leaves a hole.
void CanvasItems::TakeOver(std::vector<Item>& before) {
  std::size_t same = 0;
  while (same < std::min(items.size(), before.size()) && items[same].graphic == before[same].graphic &&
         items[same].graphic->m_seat == int(same))  // or it is a new one where an old one was
    ++same;
  m_same = std::min(m_same, int(same));
  int next = 0;
  for (std::size_t i = 0; i < items.size(); ++i) {
    Item& item = items[i];
    const int seat = std::exchange(item.graphic->m_seat, int(i));
    if (seat < 0 || seat >= int(before.size()) || before[std::size_t(seat)].graphic != item.graphic) continue;
    Item& old = before[std::size_t(seat)];
    if (seat >= next) {
      next = seat + 1;
    } else {
      m_gone.push_back(old.shape);
    }
    if (old.mask != item.mask) old.alpha = -1, old.mask = item.mask;
    old.group = item.group, old.clip = item.clip, old.part = item.part;
    item = std::move(old);
    old.graphic = nullptr;
  }
  for (Item& old : before)
    if (old.graphic && !old.shape.indices.empty()) m_gone.push_back(std::move(old.shape));
}

void CanvasItems::Visit(const Object& object, int group, int clip, int part) {
  const int outerPart = part;
  Graphic* own[4];
  int count = 0;
  for (auto& component : object.GetComponents()) {
    if (!component->IsRunning()) continue;
    if (auto* graphic = dynamic_cast<Graphic*>(component.get())) {
      if (count < 4) own[count++] = graphic;
    } else if (auto* fade = dynamic_cast<CanvasGroup*>(component.get())) {
      groups.push_back({fade, group, 1, 1});
      group = int(groups.size()) - 1;
    } else if (auto* mask = dynamic_cast<Mask*>(component.get())) {
      clips.push_back({mask, clip, {}});
      clip = int(clips.size()) - 1;
      clips.back().part = part;
    } else if (auto* sheet = dynamic_cast<Sheet*>(component.get()); sheet && part < 0) {
      part = int(parts.size());
      parts.push_back({sheet, int(items.size()), 0, clip});
    }
  }
  const Mask* mask = clip < 0 ? nullptr : clips[std::size_t(clip)].mask;
  for (int i = 0; i < count; ++i) items.push_back({own[i], group, clip, part, mask});
  for (int i = 0; i < object.GetChildCount(); ++i) {
    Object* child = object.GetChild(i);
    if (child->IsRunning() && !child->Get<Canvas>()) Visit(*child, group, clip, part);
  }
  if (part != outerPart) parts.back().end = int(items.size());
}

// ---------- a frame

void CanvasItems::Update(Canvas& canvas, Damage& damage, int firstPlace) {
  if (m_changes == World::GetChangeCount() && !m_moving) return;
  FindItems(canvas);
  if (m_same != INT_MAX) {
    damage.SetPlace(firstPlace + FindPlace(std::exchange(m_same, INT_MAX)));
    damage.NoteOrder();
  }
  for (auto& shape : std::exchange(m_gone, {})) damage.Add(shape);
  for (Part& part : parts) part.sheet->Follow(), part.hasChanged = part.shines = false;
  UpdateGroups();
  UpdateClips(canvas);
  m_moving = false;
  bool refillsAll = m_scale != canvas.GetScale();
  m_scale = canvas.GetScale();
  // Again when a cache had to be emptied on the way, since the first ones show what is no longer there.
  do {
    refillsAll |= m_rebuilds != Graphic::GetRebuildCount();
    m_rebuilds = Graphic::GetRebuildCount();
    for (std::size_t i = 0; i < items.size(); ++i) {
      damage.SetPlace(firstPlace + FindPlace(int(i)));
      UpdateItem(items[i], canvas, refillsAll, damage);
    }
    if (refillsAll) damage.SetPlace(firstPlace), damage.AddAll();
  } while (m_rebuilds != Graphic::GetRebuildCount());
  for (const Part& part : parts) {
    damage.SetPlace(firstPlace + part.first);
    const auto own = part.GetItems(items);
    part.sheet->Update(canvas, *this, part, damage);
    m_moving |= Display::Get() && (part.sheet->IsMoving() || part.sheet->WantsPainting(own));
  }
  damage.SetPlace(firstPlace);
  m_changes = World::GetChangeCount();
}

void CanvasItems::UpdateGroups() {
  for (Group& group : groups) {  // parents come first
    const Group* parent = group.parent < 0 ? nullptr : &groups[std::size_t(group.parent)];
    group.alpha = group.group->GetAlpha() * (parent ? parent->alpha : 1);
    group.shade = group.group->GetShade() * (parent ? parent->shade : 1);
  }
}

void CanvasItems::UpdateClips(const Canvas& canvas) {
  for (Clip& clip : clips) {  // parents come first
    auto outline = MakeOutline(*clip.mask, canvas);
    clip.isNew = outline != clip.outline || (clip.parent >= 0 && clips[std::size_t(clip.parent)].isNew);
    clip.outline = std::move(outline);
    if (clip.part >= 0) {
      const Object& object = clip.mask->GetObject();
      const Matrix& place = object.GetWorldMatrix();
      const Rect rect = object.GetRect() ? object.GetRect()->GetRect() : Rect();
      clip.hasMoved = rect != clip.rect || !parts[std::size_t(clip.part)].sheet->Carries(clip.place, place) ||
                      (clip.parent >= 0 && clips[std::size_t(clip.parent)].hasMoved);
      clip.place = place, clip.rect = rect;
    }
    if (!clip.isNew) continue;
    auto& [low, high] = clip.around = {{1e9f, 1e9f}, {-1e9f, -1e9f}};
    for (Vec2 point : clip.outline) {
      low = {std::min(low.x, point.x), std::min(low.y, point.y)};
      high = {std::max(high.x, point.x), std::max(high.y, point.y)};
    }
  }
}

// By more than its own size, since edges, shadows and particles leave their rectangle.
bool CanvasItems::IsFarOutside(int clip, const Canvas& canvas, const Matrix& place, Rect rect) const {
  constexpr float kReach = 1.5f;
  const Vec2 middle = canvas.ToScreen(place * Vec3{rect.Center().x, rect.Center().y, 0});
  const float reach =
      kReach * canvas.GetScale() * (rect.width * place.right.Flat().Length() + rect.height * place.up.Flat().Length());
  const float x = middle.x, y = canvas.GetScreenSize().y - middle.y;
  const auto isBeyond = [&](Vec2 low, Vec2 high) {
    return x + reach < low.x || x - reach > high.x || y + reach < low.y || y - reach > high.y;
  };
  // Particles may fly in from far away.
  const Vec2 screen = canvas.GetScreenSize(), around = screen * 0.5f;
  if (isBeyond(around * -1, screen + around)) return true;
  for (; clip >= 0; clip = clips[std::size_t(clip)].parent)
    if (isBeyond(clips[std::size_t(clip)].around.first, clips[std::size_t(clip)].around.second)) return true;
  return false;
}

void CanvasItems::UpdateItem(Item& item, const Canvas& canvas, bool refillsAll, Damage& damage) {
  Graphic& graphic = *item.graphic;
  const Object& object = graphic.GetObject();
  const Matrix& place = object.GetWorldMatrix();
  Vec2 size = object.GetRect() ? object.GetRect()->GetSize() : Vec2();
  float alpha = item.group < 0 ? 1 : groups[std::size_t(item.group)].alpha;
  float shade = item.group < 0 ? 1 : groups[std::size_t(item.group)].shade;
  const bool isCutAnew = item.clip >= 0 && clips[std::size_t(item.clip)].isNew;
  const bool isElsewhere = isCutAnew || item.alpha < 0 || place != item.place || size != item.size;
  if (isElsewhere || refillsAll) graphic.m_isOutOfView = IsFarOutside(item.clip, canvas, place, graphic.GetRect());
  const bool canBeSeen = alpha > 0 && !graphic.m_isOutOfView;
  bool moves = graphic.m_material.Moves() && canBeSeen;
  m_moving |= moves;
  if (refillsAll || size != item.size || item.alpha < 0) graphic.m_stale = true;
  Part* part = item.part < 0 ? nullptr : &parts[std::size_t(item.part)];
  if (part && moves) {
    part->shines = true;
    moves = !part->sheet->IsMoving();
  }
  const bool refill = (graphic.m_stale || moves) && canBeSeen;  // what can't be seen waits until it can
  const bool isFaded = alpha != item.alpha || shade != item.shade;
  if (part)
    part->hasChanged |= (graphic.m_stale && canBeSeen) || isFaded || !part->sheet->Carries(item.place, place) ||
                        (item.clip >= 0 && clips[std::size_t(item.clip)].hasMoved);
  if (!refill && !isElsewhere && !isFaded) return;
  item.place = place, item.size = size, item.alpha = alpha, item.shade = shade;
  if (refill) {
    graphic.m_stale = false;
    graphic.m_mesh.Clear();
    Guard(object.GetName(), [&] { graphic.FillWithEffects(); });
  }
  std::swap(item.shape, m_before);
  if (!Project(item, canvas)) item.alpha = -1, m_moving = true;
  damage.AddDifference(m_before, item.shape);
}

// False while its picture is on the way.
bool CanvasItems::Project(Item& item, const Canvas& canvas, int clip) const {
  auto& [page, vertices, indices] = item.shape;
  vertices.clear();
  indices.clear();
  item.isSolid = false;
  item.solid = {};
  const Mesh& mesh = item.graphic->m_mesh;
  if (mesh.indices.empty() || item.alpha <= 0 || item.graphic->m_isOutOfView) return true;

  Display* display = Display::Get();
  Place::Level picture;
  std::shared_ptr<const OpaqueTexels> opaque;
  int level = 0;
  bool isOpaque = false;
  if (display) {
    const Texture* texture = item.graphic->GetTexture();
    auto place = texture ? display->GetPlaces().Find(*texture) : display->GetPlaces().FindWhite();
    if (!place.page) return !place.isComing;
    page = place.page;
    isOpaque = place.isOpaque;
    opaque = place.opaque;
    level = place.levelCount > 1 ? FindLevel(mesh, place.texels, item.place, canvas.GetScale()) : 0;
    picture = place.levels[std::min(level, place.levelCount - 1)];
    isOpaque &= level == 0;
  }

  float scale = canvas.GetScale();
  const Matrix& m = item.place;
  Vec2 origin = canvas.ToScreen(m.origin), right = m.right.Flat() * scale, up = m.up.Flat() * scale;
  if (item.graphic->StandsOnPixels() && m.right.x == 1 && m.up.y == 1) {
    origin = {std::round(origin.x), std::round(origin.y)};
  }
  float height = canvas.GetScreenSize().y;
  vertices.reserve(mesh.vertices.size());
  bool isSeen = false;
  for (const Vertex& v : mesh.vertices) {
    float x = origin.x + right.x * v.position.x + up.x * v.position.y;
    float y = height - (origin.y + right.y * v.position.x + up.y * v.position.y);
    float alpha = std::clamp(v.color.a * item.alpha, 0.f, 1.f);
    auto part = [alpha](float share) { return std::uint8_t(std::clamp(share, 0.f, 1.f) * alpha * 255 + 0.5f); };
    ScreenVertex vertex{x,
                        y,
                        part(v.color.r * item.shade),
                        part(v.color.g * item.shade),
                        part(v.color.b * item.shade),
                        part(1 - v.glow),
                        picture.uvOrigin.x + v.uv.x * picture.uvSize.x,
                        picture.uvOrigin.y + v.uv.y * picture.uvSize.y};
    isSeen |= vertex.r || vertex.g || vertex.b || vertex.a;
    isOpaque &= vertex.a == 255;
    vertices.push_back(vertex);
  }
  if (!isSeen) return vertices.clear(), true;  // it is there to be touched
  indices = mesh.indices;
  Cut(item.shape, item.clip, clip);
  if (vertices.empty()) return true;
  item.Measure();
  item.isSolid = isOpaque && IsUprightRectangle(item.shape);
  constexpr float kWorthwhile = 8000;  // pixels
  if (item.isSolid) {
    item.solid = {item.left, item.top, item.right, item.bottom};
  } else if (opaque && (item.right - item.left) * (item.bottom - item.top) > kWorthwhile) {
    item.solid = FindSolid(item.shape, *opaque, picture, level);
  }
  if (item.solid.GetSize() < kWorthwhile) item.solid = {};
  return true;
}

void CanvasItems::Cut(Shape& shape, int clip, int until) const {
  for (; clip != until; clip = clips[std::size_t(clip)].parent)
    ClipTriangles(shape.vertices, shape.indices, clips[std::size_t(clip)].outline);
}

// ---------- what is drawn

bool CanvasItems::PaintSheet(Display& display, const Canvas& canvas, int firstPlace) {
  for (const Part& part : parts) {
    if (!part.sheet->IsDue(part.GetItems(items))) continue;
    display.GetDamage().SetPlace(firstPlace + part.first);
    if (part.sheet->Paint(display, canvas, *this, part)) return true;
  }
  return false;
}

void CanvasItems::AppendSeen(std::vector<Seen>& seen, int firstPlace, bool withSheets) const {
  const auto append = [&](int item, const CanvasItem& look) {
    if (!look.shape.indices.empty()) seen.push_back({firstPlace + FindPlace(item), &look});
  };
  int next = 0;  // that is on no sheet's page
  for (int i = 0; i < int(items.size()); ++i) {
    const int part = items[std::size_t(i)].part;
    if (withSheets && part >= 0 && parts[std::size_t(part)].first == i) {
      const Sheet& sheet = *parts[std::size_t(part)].sheet;
      append(i, sheet.GetPicture());
      if (sheet.IsShown()) next = parts[std::size_t(part)].end;
    }
    if (i >= next) append(i, items[std::size_t(i)]);
  }
}

}  // namespace engine
