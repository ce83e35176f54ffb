#include "engine/draw/Canvas.h"

#include "engine/draw/CanvasItems.h"
#include "engine/draw/Clipping.h"
#include "engine/draw/Shrink.h"
#include "engine/platform/Device.h"
#include "engine/scene/SceneFile.h"
#include "engine/scene/World.h"

namespace engine {
namespace {

std::vector<Canvas*>& Running() {
  static std::vector<Canvas*> all;
  return all;
}

void DamageAll() {
  if (Display* display = Display::Get()) display->NoteDamage();
}

// What shares a page becomes one draw call, also when others lie between: it may go before them unless it covers them.
class Painter {
 public:
  explicit Painter(Display& display) : m_display(display) {}
  ~Painter() {
    for (auto& call : m_calls) m_display.Draw(call.page, call.vertices, call.blends);
  }
  // Without what lies below one of the covers.
  void Add(const CanvasItems::Item& item, std::span<const Box> covers) {
    auto& [page, vertices, indices] = item.shape;
    const auto isHidden = [&](const Box& box) {
      return std::ranges::any_of(covers, [&](const Box& cover) { return cover.Holds(box); });
    };
    const bool isPartlyHidden =
        std::ranges::any_of(covers, [&](const Box& cover) { return cover.Touches(item.GetBox()); });
    if (isPartlyHidden && isHidden(item.GetBox())) return;
    const bool blends = !item.isSolid;
    auto fits = [&](const Call& call) { return call.page == page && call.blends == blends; };
    auto call = m_calls.rbegin();
    while (call != m_calls.rend() && !fits(*call) && !call->Touches(item)) ++call;
    if (call == m_calls.rend() || !fits(*call)) {
      m_calls.push_back({page, blends});
      call = m_calls.rbegin();
    }
    for (std::size_t i = 0; i < indices.size(); i += 6) {  // pairs of triangles, see Card.h
      const std::size_t begin = call->vertices.size();
      for (std::size_t k = i; k < std::min(i + 6, indices.size()); ++k)
        call->vertices.push_back(vertices[std::size_t(indices[k])]);
      if (isPartlyHidden) {
        const std::span pair(call->vertices.begin() + long(begin), call->vertices.end());
        const auto [left, right] = std::ranges::minmax(pair, {}, &ScreenVertex::x);
        const auto [top, bottom] = std::ranges::minmax(pair, {}, &ScreenVertex::y);
        if (isHidden({left.x, top.y, right.x, bottom.y})) call->vertices.resize(begin);
      }
    }
    if (call->vertices.size() % 6) call->vertices.insert(call->vertices.end(), 3, call->vertices.back());
    call->items.push_back(&item);
  }

 private:
  struct Call {
    Page page;
    bool blends;
    std::vector<ScreenVertex> vertices;
    std::vector<const CanvasItems::Item*> items;
    bool Touches(const CanvasItems::Item& item) const {
      return std::ranges::any_of(items, [&](auto* own) {
        return own->left < item.right && own->right > item.left && own->top < item.bottom && own->bottom > item.top;
      });
    }
  };
  Display& m_display;
  std::vector<Call> m_calls;
};

void PaintArea(Display& display, const Area& area) {
  std::vector<const CanvasItems::Item*> touching;
  bool hasGround = false;
  for (Canvas* canvas : Canvas::GetAll()) {
    for (auto& item : canvas->GetItems().items) {
      if (item.shape.indices.empty() || item.right <= float(area.left) || item.left >= float(area.right) ||
          item.bottom <= float(area.top) || item.top >= float(area.bottom))
        continue;
      // Nobody sees what lies below. A pixel is covered once its middle is.
      constexpr float kNearly = 0.4f;
      if (item.isSolid && item.left <= float(area.left) + kNearly && item.right >= float(area.right) - kNearly &&
          item.top <= float(area.top) + kNearly && item.bottom >= float(area.bottom) - kNearly)
        touching.clear(), hasGround = true;
      touching.push_back(&item);
    }
  }
  display.BeginArea(area);
  if (!hasGround) display.Clear();
  Painter painter(display);
  std::vector<Box> covers;  // from the front to the back
  std::vector<std::size_t> above;
  for (auto item = touching.rbegin(); item != touching.rend(); ++item) {
    above.push_back(covers.size());
    if ((*item)->solid.GetSize() > 0) covers.push_back((*item)->solid);
  }
  for (auto* item : touching) {
    painter.Add(*item, std::span(covers).first(above.back()));
    above.pop_back();
  }
}

}  // namespace

Canvas::Canvas() : m_items(std::make_unique<CanvasItems>()) {}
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
  if (FitPictures(m_scale) && Display::Get()) Display::Get()->GetPlaces().ForgetTooSmall();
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

void Canvas::Prepare(Damage& damage) { m_items->Update(*this, damage); }

bool PaintFrame(Display& display) {
  Damage& damage = display.GetDamage();
  for (Canvas* canvas : Canvas::GetAll()) canvas->Prepare(damage);
  if (display.GetPlaces().TakeWaiting() || damage.IsEmpty()) return false;
  const auto areas = display.BeginFrame();
  for (const Area& area : areas) PaintArea(display, area);
  display.EndFrame();
  return true;
}

void PaintWhole(Display& display) {
  const bool loadsAhead = display.GetPlaces().LoadsAhead();
  display.GetPlaces().SetLoadsAhead(false);
  display.NoteDamage();
  PaintFrame(display);
  display.GetPlaces().SetLoadsAhead(loadsAhead);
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
  std::set<Page> seen;
  for (Canvas* canvas : Canvas::GetAll())
    for (auto& item : canvas->GetItems().items)
      if (!item.shape.indices.empty()) seen.insert(item.shape.page);
  display->GetPlaces().ForgetUnseen(seen);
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
