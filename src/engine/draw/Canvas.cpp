#include "engine/draw/Canvas.h"

#include "engine/draw/CanvasItems.h"
#include "engine/draw/Clipping.h"
#include "engine/platform/Device.h"
#include "engine/scene/World.h"

namespace engine {
namespace {

std::vector<Canvas*>& Running() {
  static std::vector<Canvas*> all;
  return all;
}

}  // namespace

Canvas::Canvas() : m_items(std::make_unique<CanvasItems>()) {}
Canvas::~Canvas() = default;

void Canvas::OnEnable() {
  Running().push_back(this);
  Fit();
}
void Canvas::OnDisable() { std::erase(Running(), this); }

const std::vector<Canvas*>& Canvas::GetAll() {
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
  m_scale = std::min(m_screenSize.x / m_referenceSize.x, m_screenSize.y / m_referenceSize.y);
  GetObject().MakeRect().SetSize(m_screenSize * (1 / m_scale));
}

Vec2 Canvas::ToScreen(Vec3 world) const {
  return (world - GetObject().GetPosition()).Flat() * m_scale + m_screenSize * 0.5f;
}
Vec3 Canvas::ToWorld(Vec2 screen) const {
  Vec2 point = (screen - m_screenSize * 0.5f) * (1 / m_scale);
  return GetObject().GetPosition() + Vec3{point.x, point.y, 0};
}

// ---------- the pointer

Graphic* Canvas::FindTouched(Vec2 screen) {
  m_items->FindItems(*this);
  Vec2 point = ToWorld(screen).Flat();
  auto isOpen = [&](int group) {
    for (; group >= 0; group = m_items->groups[std::size_t(group)].parent)
      if (!m_items->groups[std::size_t(group)].group->IsTouchable()) return false;
    return true;
  };
  auto isCut = [&](int clip) {
    for (; clip >= 0; clip = m_items->clips[std::size_t(clip)].parent)
      if (!IsInside({screen.x, m_screenSize.y - screen.y}, MakeOutline(*m_items->clips[std::size_t(clip)].mask, *this)))
        return true;
    return false;
  };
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

bool Canvas::Prepare() { return m_items->Update(*this); }

void Canvas::Paint(Display& display) const {
  for (auto& batch : m_items->batches) {
    display.Draw(batch.page, std::span(m_items->vertices).subspan(batch.firstVertex, batch.vertexCount),
                 std::span(m_items->indices).subspan(batch.firstIndex, batch.indexCount));
  }
}

bool PaintFrame(Display& display) {
  bool changed = display.TakeDamage();
  for (Canvas* canvas : Canvas::GetAll()) changed |= canvas->Prepare();
  if (!changed) return false;
  display.BeginFrame();
  for (Canvas* canvas : Canvas::GetAll()) canvas->Paint(display);
  return true;
}

Pixels TakePicture(Display& display) {
  display.NoteDamage();
  PaintFrame(display);
  return display.Read();
}

void AddDrawing(World& world) {
  world.AddStage(FrameStage::Input, [] {
    for (Canvas* canvas : Canvas::GetAll()) canvas->Fit();
  });
  world.AddStage(FrameStage::Draw, [] {
    Display* display = Display::Get();
    if (display && PaintFrame(*display)) display->Present();
  });
}

}  // namespace engine
