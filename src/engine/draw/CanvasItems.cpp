/*
 * Turns the tree below a canvas into a flat list in drawing order, keeps the screen triangles of
 * each item and reports as damage what looks different. Update leads through it: FindItems lists
 * the tree anew if it changed, TakeOver hands the old looks on, then groups and clips are worked
 * out, because UpdateItem reads both before it fills a mesh and projects it. Groups, clips and
 * parts are named by their index, with -1 for none, and these indices hold only until the next
 * listing. PaintSheet and AppendSeen use what Update has left.
 */
#include "engine/draw/CanvasItems.h"

#include "engine/base/Log.h"
#include "engine/card/Display.h"
#include "engine/card/Rebuilding.h"
#include "engine/draw/Clipping.h"
#include "engine/draw/Sheet.h"
#include "engine/scene/World.h"

namespace engine {
namespace {

// The size of the parallelogram that has these corners.
float Spread(Vec2 a, Vec2 b, Vec2 c) { return std::abs((b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x)); }

// How often a texture's size is to be halved before it is about as large as it is drawn.
int FindLevel(const Mesh& mesh, float texelArea, const Matrix& matrix, float scale) {
  // Areas are compared, and each halving quarters an area, hence half of the log2: 400 x 400
  // texels on 100 x 100 pixels are 16 to 1, which makes 4 / 2 = 2 halvings.
  float pixelArea = scale * scale * Spread({}, matrix.right.Flat(), matrix.up.Flat());
  // The first triangle tells, unless each four corners are a particle of its own size: then the large ones do.
  const bool areParticles = mesh.vertices.size() * 6 >= mesh.indices.size() * 4;
  // Separate quads have 4 vertices for 6 indices, and 4 * 6 >= 6 * 4 just holds. A grid of 3 x 3
  // shared corners has 9 for 24, and 54 is less than 96, so its first triangle is enough.
  const std::size_t count = areParticles ? mesh.indices.size() : 3;
  float halvings = 0, weights = 0;
  for (std::size_t i = 0; i + 2 < count; i += 3) {
    auto corner = [&](std::size_t at) -> const Vertex& { return mesh.vertices[std::size_t(mesh.indices[i + at])]; };
    float texels = Spread(corner(0).uv, corner(1).uv, corner(2).uv) * texelArea;
    float pixels = Spread(corner(0).position, corner(1).position, corner(2).position) * pixelArea;
    // A triangle without area has no usable ratio and would spoil the sum.
    if (texels <= 0 || pixels <= 0) continue;
    halvings += pixels * std::log2(texels / pixels) / 2;
    weights += pixels;
  }
  // Adding 0.3 takes the smaller copy from about 0.7 of a halving on. Pictures that are drawn
  // enlarged give a negative mean and stay at level 0.
  return weights > 0 ? std::clamp(int(halvings / weights + 0.3f), 0, 3) : 0;
}

}  // namespace

// ---------- the tree as a list

bool CanvasItems::FindItems(Canvas& canvas) {
  if (m_treeChanges == World::GetTreeChangeCount()) return false;
  m_treeChanges = World::GetTreeChangeCount();
  // Makes the next Update do its work even if the pointer's search, and not Update, has listed the
  // tree.
  m_changes = -1;
  auto itemsBefore = std::exchange(items, {});
  auto clipsBefore = std::exchange(clips, {});
  groups.clear();
  parts.clear();
  items.reserve(itemsBefore.size());
  Visit(canvas.GetObject(), -1, -1, -1);
  TakeOver(itemsBefore);
  // A mask that stays keeps its last outline, so that UpdateClips can tell whether it has really
  // changed.
  for (Clip& clip : clips) {
    auto before = std::ranges::find(clipsBefore, clip.mask, &Clip::mask);
    if (before == clipsBefore.end()) continue;
    clip.outline = std::move(before->outline), clip.around = before->around;
    clip.matrix = before->matrix, clip.rect = before->rect;
  }
  return true;
}

// What was there before keeps what it looks like. Whatever has left, or is drawn in another order, leaves a hole.
void CanvasItems::TakeOver(std::vector<Item>& before) {
  std::size_t same = 0;
  while (same < std::min(items.size(), before.size()) && items[same].graphic == before[same].graphic &&
         items[same].graphic->m_seat == int(same))  // or it is a new one where an old one was
    ++same;
  std::size_t behind = 0;
  while (same + behind < std::min(items.size(), before.size()) &&
         items[items.size() - 1 - behind].graphic == before[before.size() - 1 - behind].graphic &&
         items[items.size() - 1 - behind].graphic->m_seat == int(before.size() - 1 - behind))
    ++behind;
  // The tree may be listed several times between two updates. The count is that of the first list,
  // the one last painted, and the equal stretches can only shrink. From A B C D to A X B C D, one
  // is the same in front and three behind.
  if (m_same == INT_MAX) m_sameBehind = m_countBefore = int(before.size());
  m_same = std::min(m_same, int(same)), m_sameBehind = std::min(m_sameBehind, int(behind));
  int next = 0;
  for (std::size_t i = 0; i < items.size(); ++i) {
    Item& item = items[i];
    // The seat is the graphic's index in the list. It finds the old item without a search, and is
    // believed only if the same graphic sits there.
    const int seat = std::exchange(item.graphic->m_seat, int(i));
    if (seat < 0 || seat >= int(before.size()) || before[std::size_t(seat)].graphic != item.graphic) continue;
    Item& old = before[std::size_t(seat)];
    // Seats that climb have kept their order. If A B C becomes C A B, C has seat 2 and next
    // becomes 3, so A and B count as moved and their old places are damaged. The shape is copied,
    // since the item goes on using it.
    if (seat >= next) {
      next = seat + 1;
    } else {
      m_gone.push_back(old.look.shape);
    }
    // Masks are compared by pointer, since the index of a clip may change with each listing.
    if (old.mask != item.mask) old.isNew = true, old.mask = item.mask;
    // The old item replaces the new one as a whole, so it first needs the indices into the new
    // lists.
    old.group = item.group, old.clip = item.clip, old.part = item.part;
    item = std::move(old);
    // Marks it as taken over; the loop below looks for those that are not.
    old.graphic = nullptr;
  }
  for (Item& old : before)
    if (old.graphic && !old.look.shape.indices.empty()) m_gone.push_back(std::move(old.look.shape));
}

// The indices are passed by value, so what an object opens holds for itself and its children but
// not for its siblings. A group or mask also covers the graphics of its own object, whatever the
// order of the components, because these are listed after the loop.
void CanvasItems::Visit(const Object& object, int group, int clip, int part) {
  const int outerPart = part;
  Graphic* own[4];
  int count = 0;
  for (auto& component : object.GetComponents()) {
    if (!component->IsRunning()) continue;
    if (auto* graphic = dynamic_cast<Graphic*>(component.get())) {
      // At most four graphics of one object are listed.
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
      // Takes the clip as it is at this point: a mask that stands before the sheet on the same
      // object cuts the sheet, one behind it belongs to the part. A sheet inside of another one
      // opens no part.
      parts.push_back({sheet, int(items.size()), 0, clip});
    }
  }
  const Mask* mask = clip < 0 ? nullptr : clips[std::size_t(clip)].mask;
  for (int i = 0; i < count; ++i) items.push_back({own[i], group, clip, part, mask});
  for (int i = 0; i < object.GetChildCount(); ++i) {
    Object* child = object.GetChild(i);
    // A canvas further down lists its own items.
    if (child->IsRunning() && !child->Get<Canvas>()) Visit(*child, group, clip, part);
  }
  // Parts don't nest, so the last one is still the one that was opened here.
  if (part != outerPart) parts.back().end = int(items.size());
}

// ---------- a frame

void CanvasItems::Update(Canvas& canvas, Damage& damage, int firstRank) {
  const bool isResized = m_scale != canvas.GetScale() || m_screenSize != canvas.GetScreenSize();
  // The usual way out of a frame in which nothing happens.
  if (m_changes == World::GetChangeCount() && !m_moving && !isResized) return;
  FindItems(canvas);
  // INT_MAX says that the tree wasn't listed since the last update.
  if (m_same != INT_MAX) {
    const int begin = firstRank + FindRank(std::exchange(m_same, INT_MAX));
    // Tells where the order changed, where the equal rest began in the old list, and by how much
    // that rest has shifted: 4 items that became 5, with 3 equal ones behind, give 4 - 3 = 1 and a
    // shift of 1.
    damage.NoteOrder({begin, firstRank + m_countBefore - m_sameBehind, int(items.size()) - m_countBefore});
    damage.SetRank(begin - 1);  // what has left may have been the last one below others
  }
  for (auto& shape : std::exchange(m_gone, {})) damage.AddGone(shape);
  // The flags are cleared here because UpdateItem only ever sets them, and the sheets are updated
  // after all items.
  for (Part& part : parts) part.sheet->Follow(), part.hasChanged = part.shines = false;
  UpdateGroups();
  UpdateClips(canvas);
  // Starts at false; items and sheets that need another frame set it again.
  m_moving = false;
  bool refillsAll = isResized;
  m_scale = canvas.GetScale(), m_screenSize = canvas.GetScreenSize();
  // Repeated when the page of letters began anew on the way: the first meshes show places where other letters are now.
  do {
    refillsAll |= m_rebuilds != GetRebuildCount();
    m_rebuilds = GetRebuildCount();
    for (std::size_t i = 0; i < items.size(); ++i) {
      damage.SetRank(firstRank + FindRank(int(i)));
      UpdateItem(items[i], canvas, refillsAll, damage);
    }
    if (refillsAll) damage.SetRank(firstRank), damage.AddAll();
  } while (m_rebuilds != GetRebuildCount());
  for (const Part& part : parts) {
    damage.SetRank(firstRank + part.first);
    const auto own = part.GetItems(items);
    part.sheet->Update(canvas, *this, part, damage);
    m_moving |= Display::Get() && (part.sheet->IsMoving() || part.sheet->WantsPainting(own));
  }
  damage.SetRank(firstRank);
  // Taken at the end, so that changes noted during this update don't call for another one.
  m_changes = World::GetChangeCount();
}

void CanvasItems::UpdateGroups() {
  for (Group& group : groups) {  // parents come first
    const Group* parent = group.parent < 0 ? nullptr : &groups[std::size_t(group.parent)];
    // Factors multiply on the way down: 0.5 inside of 0.5 is drawn at 0.25.
    group.alpha = group.group->GetAlpha() * (parent ? parent->alpha : 1);
    group.shade = group.group->GetShade() * (parent ? parent->shade : 1);
  }
}

void CanvasItems::UpdateClips(const Canvas& canvas) {
  for (Clip& clip : clips) {  // parents come first
    auto outline = canvas.FindOutline(*clip.mask);
    // A new outline is passed on to the masks inside, as their items are cut by both.
    clip.isNew = outline != clip.outline || (clip.parent >= 0 && clips[std::size_t(clip.parent)].isNew);
    clip.outline = std::move(outline);
    if (clip.part >= 0) {
      const Object& object = clip.mask->GetObject();
      const Matrix& matrix = object.GetWorldMatrix();
      const Rect rect = object.GetRect() ? object.GetRect()->GetRect() : Rect();
      // Unlike isNew, which compares places on the screen, this leaves out a change of matrix that
      // the sheet says it carries.
      clip.hasMoved = rect != clip.rect || !parts[std::size_t(clip.part)].sheet->Carries(clip.matrix, matrix) ||
                      (clip.parent >= 0 && clips[std::size_t(clip.parent)].hasMoved);
      clip.matrix = matrix, clip.rect = rect;
    }
    if (!clip.isNew) continue;
    // Starts inside out, so that the first point sets both corners. An outline without points
    // leaves it so, and then everything counts as outside.
    auto& [low, high] = clip.around = {{1e9f, 1e9f}, {-1e9f, -1e9f}};
    for (Vec2 point : clip.outline) {
      low = {std::min(low.x, point.x), std::min(low.y, point.y)};
      high = {std::max(high.x, point.x), std::max(high.y, point.y)};
    }
  }
}

// By more than its own size, since edges, shadows and particles leave their rectangle.
bool CanvasItems::IsFarOutside(int clip, const Canvas& canvas, const Matrix& matrix, Rect rect) const {
  constexpr float kReach = 1.5f;
  const Vec2 middle = canvas.ToScreen(matrix * Vec3{rect.Center().x, rect.Center().y, 0});
  // Width and height are added, which covers any rotation: 100 x 40 units at scale 1 reach 1.5 *
  // 140 = 210 pixels from the middle.
  const float reach = kReach * canvas.GetScale() *
                      (rect.width * matrix.right.Flat().Length() + rect.height * matrix.up.Flat().Length());
  const float x = middle.x, y = canvas.GetScreenSize().y - middle.y;
  const auto isBeyond = [&](Vec2 low, Vec2 high) {
    return x + reach < low.x || x - reach > high.x || y + reach < low.y || y - reach > high.y;
  };
  // Particles may fly in from far away.
  const Vec2 screen = canvas.GetScreenSize(), around = screen * 0.5f;
  // Half a screen is allowed on each side: for a width of 1920, x may lie from -960 to 2880, and
  // the reach comes on top.
  if (isBeyond(around * -1, screen + around)) return true;
  for (; clip >= 0; clip = clips[std::size_t(clip)].parent)
    if (isBeyond(clips[std::size_t(clip)].around.first, clips[std::size_t(clip)].around.second)) return true;
  return false;
}

void CanvasItems::UpdateItem(Item& item, const Canvas& canvas, bool refillsAll, Damage& damage) {
  Graphic& graphic = *item.graphic;
  const Object& object = graphic.GetObject();
  const Matrix& matrix = object.GetWorldMatrix();
  Vec2 size = object.GetRect() ? object.GetRect()->GetSize() : Vec2();
  float alpha = item.group < 0 ? 1 : groups[std::size_t(item.group)].alpha;
  float shade = item.group < 0 ? 1 : groups[std::size_t(item.group)].shade;
  const bool isCutAnew = item.clip >= 0 && clips[std::size_t(item.clip)].isNew;
  const bool isElsewhere = isCutAnew || item.isNew || matrix != item.matrix || size != item.size;
  // Asked only when something about the place has changed; otherwise the last answer holds.
  if (isElsewhere || refillsAll) graphic.m_isOutOfView = IsFarOutside(item.clip, canvas, matrix, graphic.GetRect());
  const bool canBeSeen = alpha > 0 && !graphic.m_isOutOfView;
  bool moves = graphic.m_material.Moves() && canBeSeen;
  m_moving |= moves;
  if (refillsAll || size != item.size || item.isNew) graphic.m_stale = true;
  Part* part = item.part < 0 ? nullptr : &parts[std::size_t(item.part)];
  if (part && moves) {
    part->shines = true;
    // While the sheet itself is moving, a moving material alone doesn't refill the mesh.
    moves = !part->sheet->IsMoving();
  }
  const bool refill = (graphic.m_stale || moves) && canBeSeen;  // what can't be seen waits until it can
  const bool isFaded = item.isNew || alpha != item.alpha || shade != item.shade;
  if (part)
    part->hasChanged |= (graphic.m_stale && canBeSeen) || isFaded || !part->sheet->Carries(item.matrix, matrix) ||
                        (item.clip >= 0 && clips[std::size_t(item.clip)].hasMoved);
  if (!refill && !isElsewhere && !isFaded) return;
  // Has to come before Project, which reads these values and draws nothing for an item that is
  // still new.
  item.matrix = matrix, item.size = size, item.alpha = alpha, item.shade = shade, item.isNew = false;
  if (refill) {
    // Cleared before the filling, so that a graphic that becomes stale on the way is filled again.
    graphic.m_stale = false;
    graphic.m_mesh.Clear();
    Guard(object.GetName(), [&] { graphic.FillWithEffects(); });
  }
  // Keeps the last shape for the comparison and gives Project the memory of an older one to write
  // into.
  std::swap(item.look.shape, m_before);
  // Being new, the item is tried again in the next frame, mesh and all; until then its shape is
  // empty.
  if (!Project(item, canvas)) item.isNew = m_moving = true;  // until it has come
  damage.AddDifference(m_before, item.look.shape);
}

// False while its picture is on the way.
bool CanvasItems::Project(Item& item, const Canvas& canvas, int clip) const {
  Look& look = item.look;
  auto& [page, vertices, indices] = look.shape;
  vertices.clear();
  indices.clear();
  look.isSolid = false;
  look.solid = {};
  const Mesh& mesh = item.graphic->m_mesh;
  // An empty shape is a finished result here, not one to wait for.
  if (mesh.indices.empty() || item.isNew || item.alpha <= 0 || item.graphic->m_isOutOfView) return true;

  Display* display = Display::Get();
  CardTexture::Level picture;
  std::shared_ptr<const OpaqueTexels> opaque;
  int level = 0;
  bool isOpaque = false;
  if (display) {
    const Texture* texture = item.graphic->GetTexture();
    auto onCard = texture ? display->GetTextures().Find(*texture) : display->GetTextures().FindWhite();
    // A picture that isn't there and isn't coming either counts as done, or the item would be
    // tried in every frame.
    if (!onCard.page) return !onCard.isComing;
    page = onCard.page;
    opaque = onCard.opaque;
    level = onCard.levelCount > 1 ? FindLevel(mesh, onCard.texels, item.matrix, canvas.GetScale()) : 0;
    // There may be fewer copies than wanted: level 3 of a picture with two levels takes the one at
    // index 1.
    picture = onCard.levels[std::min(level, onCard.levelCount - 1)];
    isOpaque = onCard.isOpaque && level == 0;
  }

  float scale = canvas.GetScale();
  const Matrix& m = item.matrix;
  Vec2 origin = canvas.ToScreen(m.origin), right = m.right.Flat() * scale, up = m.up.Flat() * scale;
  // Only where the axes have their plain length, since a scaled or turned graphic wouldn't meet
  // the pixels anyway.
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
    // Colours are multiplied by alpha: full red at alpha 0.5 becomes 128. Glow lowers only the
    // vertex's last share, which at glow 1 is 0 while the colours stay.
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
    // One vertex that lets something through is enough to make the whole item not opaque.
    isOpaque &= vertex.a == 255;
    vertices.push_back(vertex);
  }
  if (!isSeen) return vertices.clear(), true;  // it is there to be touched
  indices = mesh.indices;
  Cut(look.shape, item.clip, clip);
  if (vertices.empty()) return true;
  look.Measure();
  look.FindSolid(isOpaque, opaque.get(), picture, level);
  return true;
}

void CanvasItems::Cut(Shape& shape, int clip, int until) const {
  // Goes from the innermost mask outwards and stops before until, which has to be -1 or a mask
  // above the first one, as the walk ends nowhere else.
  for (; clip != until; clip = clips[std::size_t(clip)].parent)
    ClipTriangles(shape.vertices, shape.indices, clips[std::size_t(clip)].outline);
}

// ---------- what is drawn

bool CanvasItems::PaintSheet(Display& display, const Canvas& canvas, int firstRank) {
  for (const Part& part : parts) {
    if (!part.sheet->IsDue(part.GetItems(items))) continue;
    display.GetDamage().SetRank(firstRank + part.first);
    // A sheet that didn't paint leaves the turn to the next one that is due.
    if (part.sheet->Paint(display, canvas, *this, part)) return true;
  }
  return false;
}

void CanvasItems::AppendSeen(std::vector<Seen>& seen, int firstRank, bool withSheets) const {
  const auto append = [&](int item, const Look& look) {
    if (!look.shape.indices.empty()) seen.push_back({firstRank + FindRank(item), &look});
  };
  int next = 0;  // that is on no sheet's page
  for (int i = 0; i < int(items.size()); ++i) {
    const int part = items[std::size_t(i)].part;
    if (withSheets && part >= 0 && parts[std::size_t(part)].first == i) {
      const Sheet& sheet = *parts[std::size_t(part)].sheet;
      // The sheet's picture takes the place of its items. For a part from 2 to 5 that is shown,
      // next becomes 5, so items 2, 3 and 4 are left out and 5 is drawn by itself again.
      append(i, sheet.GetPicture());
      if (sheet.IsShown()) next = parts[std::size_t(part)].end;
    }
    if (i >= next) append(i, items[std::size_t(i)].look);
  }
}

}  // namespace engine
