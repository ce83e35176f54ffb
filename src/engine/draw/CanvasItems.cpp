#include "engine/draw/CanvasItems.h"

#include "engine/base/Log.h"
#include "engine/draw/Clipping.h"
#include "engine/draw/Effects.h"
#include "engine/scene/World.h"

namespace engine {
namespace {

float Area(Vec2 a, Vec2 b, Vec2 c) { return std::abs((b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x)); }

// How often a texture's size is to be halved before it is about as large as it is drawn.
int FindLevel(const Mesh& mesh, const Texture& texture, const Matrix& place, float scale) {
  float pixelArea = scale * scale * Area({}, place.right.Flat(), place.up.Flat());
  float texelArea = float(texture.GetWidth()) * float(texture.GetHeight());
  // The first triangle tells; of many, such as particles of all sizes, a mean that hardly changes from frame to frame.
  constexpr std::size_t kFew = 54;
  std::size_t count = mesh.indices.size() > kFew ? mesh.indices.size() : 3;
  float halvings = 0, weights = 0;
  for (std::size_t i = 0; i + 2 < count; i += 3) {
    auto corner = [&](std::size_t at) -> const Vertex& { return mesh.vertices[std::size_t(mesh.indices[i + at])]; };
    float texels = Area(corner(0).uv, corner(1).uv, corner(2).uv) * texelArea;
    float pixels = Area(corner(0).position, corner(1).position, corner(2).position) * pixelArea;
    if (texels <= 0 || pixels <= 0) continue;
    halvings += texels * std::log2(texels / pixels) / 2;
    weights += texels;
  }
  return weights > 0 ? std::clamp(int(halvings / weights + 0.3f), 0, 3) : 0;
}

}  // namespace

// ---------- the tree as a list

bool CanvasItems::FindItems(Canvas& canvas) {
  if (m_treeChanges == World::GetTreeChangeCount()) return false;
  m_treeChanges = World::GetTreeChangeCount();
  m_rebuilds = -1;
  groups.clear();
  clips.clear();
  items.clear();
  Visit(canvas.GetObject(), -1, -1);
  return true;
}

void CanvasItems::Visit(const Object& object, int group, int clip) {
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
    }
  }
  for (int i = 0; i < count; ++i) items.push_back({own[i], group, clip});
  for (int i = 0; i < object.GetChildCount(); ++i) {
    Object* child = object.GetChild(i);
    if (child->IsRunning() && !child->Get<Canvas>()) Visit(*child, group, clip);
  }
}

// ---------- a frame

bool CanvasItems::Update(Canvas& canvas) {
  if (m_changes == World::GetChangeCount() && !m_moving) return false;
  Change change = FindItems(canvas) ? Change::Size : Change::None;
  UpdateGroups();
  bool all = UpdateClips(canvas) || m_scale != canvas.GetScale() || m_rebuilds != Graphic::GetRebuildCount();
  m_scale = canvas.GetScale();
  m_rebuilds = Graphic::GetRebuildCount();
  m_moving = false;

  for (Item& item : items) change = std::max(change, UpdateItem(item, canvas, all));
  if (m_rebuilds != Graphic::GetRebuildCount()) {
    // A cache had to be emptied on the way, so the first ones show what is no longer there.
    m_rebuilds = Graphic::GetRebuildCount();
    for (Item& item : items) UpdateItem(item, canvas, true);
    change = Change::Size;
  }
  if (change == Change::Size) Gather();
  m_changes = World::GetChangeCount();
  return change != Change::None;
}

void CanvasItems::UpdateGroups() {
  for (Group& group : groups) {  // parents come first
    const Group* parent = group.parent < 0 ? nullptr : &groups[std::size_t(group.parent)];
    group.alpha = group.group->GetAlpha() * (parent ? parent->alpha : 1);
    group.shade = group.group->GetShade() * (parent ? parent->shade : 1);
  }
}

bool CanvasItems::UpdateClips(const Canvas& canvas) {
  bool changed = false;
  for (Clip& clip : clips) {
    auto outline = MakeOutline(*clip.mask, canvas);
    changed |= outline != clip.outline;
    clip.outline = std::move(outline);
  }
  return changed;
}

CanvasItems::Change CanvasItems::UpdateItem(Item& item, const Canvas& canvas, bool all) {
  Graphic& graphic = *item.graphic;
  const Object& object = graphic.GetObject();
  const Matrix& place = object.GetWorldMatrix();
  Vec2 size = object.GetRect() ? object.GetRect()->GetSize() : Vec2();
  float alpha = item.group < 0 ? 1 : groups[std::size_t(item.group)].alpha;
  float shade = item.group < 0 ? 1 : groups[std::size_t(item.group)].shade;
  bool moves = graphic.m_material.Moves() && alpha > 0;
  m_moving |= moves;
  if (all || size != item.size) graphic.m_stale = true;
  bool refill = (graphic.m_stale || moves) && alpha > 0;  // what can't be seen waits until it can
  if (!refill && alpha == item.alpha && shade == item.shade && place == item.place) return Change::None;
  item.place = place, item.size = size, item.alpha = alpha, item.shade = shade;
  if (refill) {
    graphic.m_stale = false;
    graphic.m_mesh.Clear();
    Guard(object.GetName(), [&] { graphic.FillWithEffects(); });
  }
  std::size_t vertexCount = item.vertices.size(), indexCount = item.indices.size();
  SDL_Texture* page = item.page;
  Project(item, canvas);
  if (vertexCount != item.vertices.size() || indexCount != item.indices.size() || page != item.page)
    return Change::Size;
  std::ranges::copy(item.vertices, vertices.begin() + long(item.firstVertex));
  for (std::size_t i = 0; i < indexCount; ++i) {
    indices[item.firstIndex + i] = item.indices[i] + item.offset;
  }
  return Change::InPlace;
}

void CanvasItems::Project(Item& item, const Canvas& canvas) const {
  item.vertices.clear();
  item.indices.clear();
  const Mesh& mesh = item.graphic->m_mesh;
  if (mesh.indices.empty() || item.alpha <= 0) return;

  Display* display = Display::Get();
  Display::Place::Level picture;
  if (display) {
    const Texture* texture = item.graphic->GetTexture();
    auto place = texture ? display->Find(*texture) : display->FindWhite();
    if (!place.page) return;
    item.page = place.page;
    int level = place.levelCount > 1 ? FindLevel(mesh, *texture, item.place, canvas.GetScale()) : 0;
    picture = place.levels[std::min(level, place.levelCount - 1)];
  }

  float scale = canvas.GetScale();
  const Matrix& m = item.place;
  Vec2 origin = canvas.ToScreen(m.origin), right = m.right.Flat() * scale, up = m.up.Flat() * scale;
  if (item.graphic->StandsOnPixels() && m.right.x == 1 && m.up.y == 1) {
    origin = {std::round(origin.x), std::round(origin.y)};
  }
  float height = canvas.GetScreenSize().y;
  item.vertices.reserve(mesh.vertices.size());
  for (const Vertex& v : mesh.vertices) {
    float x = origin.x + right.x * v.position.x + up.x * v.position.y;
    float y = height - (origin.y + right.y * v.position.x + up.y * v.position.y);
    float alpha = std::clamp(v.color.a * item.alpha, 0.f, 1.f);
    auto part = [alpha](float share) { return std::uint8_t(std::clamp(share, 0.f, 1.f) * alpha * 255 + 0.5f); };
    item.vertices.push_back({x, y, part(v.color.r * item.shade), part(v.color.g * item.shade),
                             part(v.color.b * item.shade), part(1 - v.glow),
                             picture.uvOrigin.x + v.uv.x * picture.uvSize.x,
                             picture.uvOrigin.y + v.uv.y * picture.uvSize.y});
  }
  item.indices = mesh.indices;
  for (int clip = item.clip; clip >= 0; clip = clips[std::size_t(clip)].parent) {
    ClipTriangles(item.vertices, item.indices, clips[std::size_t(clip)].outline);
  }
}

// Neighbours of one page become one batch; indices count from the batch's first vertex.
void CanvasItems::Gather() {
  vertices.clear();
  indices.clear();
  batches.clear();
  for (Item& item : items) {
    if (item.indices.empty()) continue;
    if (batches.empty() || batches.back().page != item.page) {
      batches.push_back({item.page, vertices.size(), indices.size(), 0, 0});
    }
    Batch& batch = batches.back();
    item.firstVertex = vertices.size(), item.firstIndex = indices.size();
    item.offset = int(batch.vertexCount);
    vertices.insert(vertices.end(), item.vertices.begin(), item.vertices.end());
    for (int index : item.indices) indices.push_back(index + item.offset);
    batch.vertexCount += item.vertices.size();
    batch.indexCount += item.indices.size();
  }
}

}  // namespace engine
