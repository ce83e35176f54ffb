/*
 * Fits the canvases to the screen, finds what lies under the pointer and paints the frame. Running
 * canvases stand in one shared list that GetAll sorts by m_order; drawing goes through it
 * forwards, the pointer backwards. A frame first prepares all canvases, which gathers damage on
 * the display, then collects their looks and paints what is damaged. Ranks count on from one
 * canvas to the next, and both passes have to count them alike.
 */
#include "engine/draw/Canvas.h"

#include "engine/card/Display.h"
#include "engine/card/Painter.h"
#include "engine/card/Shrink.h"
#include "engine/draw/CanvasItems.h"
#include "engine/draw/Clipping.h"
#include "engine/letters/Glyphs.h"
#include "engine/platform/Device.h"
#include "engine/scene/SceneFile.h"
#include "engine/scene/World.h"

namespace engine {

COMPONENT_FIELDS(Canvas, m_referenceSize, m_unitPixels, m_order)
COMPONENT_FIELDS(CanvasGroup, m_alpha, m_shade, m_touchable)
COMPONENT_FIELDS(Mask, m_corner)

namespace {

std::vector<Canvas*>& Running() {
  static std::vector<Canvas*> all;
  return all;
}

void DamageAll() {
  if (Display* display = Display::Get()) display->NoteDamage();
}

}  // namespace

Canvas::Canvas() : m_items(std::make_unique<CanvasItems>()) {}
// Stands here because the header only declares CanvasItems, and a unique_ptr needs the whole type
// to delete it.
Canvas::~Canvas() = default;

void Canvas::OnEnable() {
  Running().push_back(this);
  Fit();
  DamageAll();
}
void Canvas::OnDisable() {
  std::erase(Running(), this);
  DamageAll();
}

const std::vector<Canvas*>& Canvas::GetAll() {
  // Canvases of equal order stay as they were enabled, later ones in front. The list itself is
  // sorted and handed out, so none may be enabled or disabled while someone walks through it.
  std::ranges::stable_sort(Running(), {}, &Canvas::m_order);
  return Running();
}

// ---------- its size

void Canvas::SetReference(Vec2 size, float unitPixels) {
  m_referenceSize = size, m_unitPixels = unitPixels;
  Fit();
}

void Canvas::Fit() {
  auto& screen = TheScreen();
  m_screenSize = {float(screen.width), float(screen.height)};
  // The tighter side decides, so that the reference size fits whole: 2400 x 1080 pixels for 1920 x
  // 1080 units give min(1.25, 1) = 1, and the canvas becomes 2400 units wide.
  m_scale = std::min(m_screenSize.x / m_referenceSize.x, m_screenSize.y / m_referenceSize.y);
  GetObject().MakeRect().SetSize(m_screenSize * (1 / m_scale));
  if (FitPictures(m_scale) && Display::Get()) Display::Get()->GetTextures().ForgetTooSmall();
}

Vec2 Canvas::ToScreen(Vec3 world) const {
  // The canvas's own position is the middle of the screen, while screen points count from a
  // corner.
  return (world - GetObject().GetPosition()).Flat() * m_scale + m_screenSize * 0.5f;
}
Vec3 Canvas::ToWorld(Vec2 screen) const {
  Vec2 point = (screen - m_screenSize * 0.5f) * (1 / m_scale);
  return GetObject().GetPosition() + Vec3{point.x, point.y, 0};
}

std::vector<Vec2> Canvas::FindOutline(const Mask& mask) const {
  const Object& object = mask.GetObject();
  if (!object.GetRect()) return {};
  return MakeOutline(object.GetRect()->GetRect(), mask.GetCorner(), [&](Vec2 point) {
    const Vec2 screen = ToScreen(object.ToWorld({point.x, point.y, 0}));
    // Outlines count y from the top, as the projected vertices do.
    return Vec2{screen.x, m_screenSize.y - screen.y};
  });
}

Rect GetPixelRect(const Graphic& graphic) {
  const Object& object = graphic.GetObject();
  const Rect rect = graphic.GetRect();
  auto* canvas = object.GetInParents<Canvas>();
  if (!canvas) return rect;
  Vec2 low = canvas->ToScreen(object.ToWorld({rect.x, rect.y, 0}));
  Vec2 high = canvas->ToScreen(object.ToWorld({rect.Right(), rect.Top(), 0}));
  // Rounds in pixels, then goes back to the object's own units: edges at 10.4 and 20.6 come to lie
  // on 10 and 21.
  auto snap = [&](Vec2 screen) {
    return object.ToLocal(canvas->ToWorld({std::round(screen.x), std::round(screen.y)}));
  };
  Vec3 from = snap(low), to = snap(high);
  return {from.x, from.y, to.x - from.x, to.y - from.y};
}

// ---------- the pointer

Graphic* Canvas::FindTouched(Vec2 screen) {
  // The tree may have changed since the last frame, and the old list could name graphics that are
  // gone.
  m_items->FindItems(*this);
  Vec2 point = ToWorld(screen).Flat();
  auto isOpen = [&](int group) {
    for (; group >= 0; group = m_items->groups[std::size_t(group)].parent)
      if (!m_items->groups[std::size_t(group)].group->IsTouchable()) return false;
    return true;
  };
  // Makes the outlines anew, since the stored ones are only as recent as the last Update.
  auto isCut = [&](int clip) {
    for (; clip >= 0; clip = m_items->clips[std::size_t(clip)].parent)
      if (!IsInside({screen.x, m_screenSize.y - screen.y}, FindOutline(*m_items->clips[std::size_t(clip)].mask)))
        return true;
    return false;
  };
  // What a group shuts off or a mask cuts away lets the pointer through to the items behind it.
  for (std::size_t i = m_items->items.size(); i-- > 0;) {
    auto& item = m_items->items[i];
    if (!item.graphic->IsTouchable() ||
        !item.graphic->GetRect().Contains(item.graphic->GetObject().GetWorldMatrix().SeenAt(point)))
      continue;
    if (isOpen(item.group) && !isCut(item.clip)) return item.graphic;
  }
  return nullptr;
}

Graphic* Canvas::FindTouchedInAll(Vec2 screen) {
  auto& all = GetAll();
  for (std::size_t i = all.size(); i-- > 0;)
    if (Graphic* touched = all[i]->FindTouched(screen)) return touched;
  return nullptr;
}

void CanvasGroup::SetAlpha(float alpha) {
  // An equal value must not count as a change, or Update would go through its items for nothing.
  if (alpha == m_alpha) return;
  m_alpha = alpha;
  World::NoteChange();
}

void CanvasGroup::SetShade(float shade) {
  if (shade == m_shade) return;
  m_shade = shade;
  World::NoteChange();
}

// ---------- the frame

void Canvas::Prepare(Damage& damage, int firstRank) { m_items->Update(*this, damage, firstRank); }

bool Canvas::PaintSheet(Display& display, int firstRank) { return m_items->PaintSheet(display, *this, firstRank); }

static bool PaintFrame(Display& display, bool withSheets) {
  Damage& damage = display.GetDamage();
  int count = 0;
  bool mayPaintSheet = withSheets;  // one a frame, to keep each short
  for (Canvas* canvas : Canvas::GetAll()) {
    canvas->Prepare(damage, count);
    mayPaintSheet = mayPaintSheet && !canvas->PaintSheet(display, count);
    count += int(canvas->GetItems().items.size());
  }
  // TakeWaiting stands first so that it is called even when nothing is damaged.
  if (display.GetTextures().TakeWaiting() || damage.IsEmpty()) return false;
  // Holds pointers to the looks inside the canvases, so no canvas may be prepared again before the
  // painting is done.
  std::vector<Seen> seen;
  int rank = 0;
  for (Canvas* canvas : Canvas::GetAll()) {
    canvas->GetItems().AppendSeen(seen, rank, withSheets);
    rank += int(canvas->GetItems().items.size());
  }
  return PaintDamaged(display, seen);
}

bool PaintFrame(Display& display) { return PaintFrame(display, true); }

void PaintWhole(Display& display) {
  const bool loadsAhead = display.GetTextures().LoadsAhead();
  display.GetTextures().SetLoadsAhead(false);
  display.NoteDamage();
  PaintFrame(display, false);
  display.GetTextures().SetLoadsAhead(loadsAhead);
}

Pixels TakePicture(Display& display) {
  PaintWhole(display);
  return display.Read();
}

static void LoadAhead(const Object& object) {
  if (!object.IsActive()) return;
  for (auto& component : object.GetComponents())
    if (auto* graphic = dynamic_cast<const Graphic*>(component.get())) graphic->LoadAhead();
  for (int i = 0; i < object.GetChildCount(); ++i) LoadAhead(*object.GetChild(i));
}

void LoadAhead(const std::string& scene) {
  if (!SceneFileExists(scene)) return;
  for (auto& root : PrepareSceneFile(scene)) {
    if (auto* canvas = root->Get<Canvas>()) canvas->Fit();
    LoadAhead(*root);
  }
}

static void EndScreen() {
  Display* display = Display::Get();
  if (!display) return;
  // Goes by the shapes as last prepared: an item that is faded out or out of view has no triangles
  // and holds no page.
  std::set<Page> seen;
  for (Canvas* canvas : Canvas::GetAll())
    for (auto& item : canvas->GetItems().items)
      if (!item.look.shape.indices.empty()) seen.insert(item.look.shape.page);
  display->GetTextures().ForgetUnseen(seen);
  display->GetSheetPages().ForgetUnused();
  MakeRoomForGlyphs();
}

void AddDrawing(World& world) {
  world.OnSceneLoaded([](Scene&) { EndScreen(); });
  world.AddStage(FrameStage::Input, [] {
    for (Canvas* canvas : Canvas::GetAll()) canvas->Fit();
  });
  world.AddStage(FrameStage::Draw, [] {
    Display* display = Display::Get();
    if (display && PaintFrame(*display)) display->Present();
  });
}

}  // namespace engine
