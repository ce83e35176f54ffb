/*
 * Builds, copies, moves, switches and destroys the objects of the tree, and works out their
 * places. An object is owned by its parent's list or by its scene's root list; the root of a
 * template has neither and so doesn't run. UpdateRunning compares what should run with what does
 * and sets off Run or Halt, which call the component hooks down the subtree. Places are worked out
 * lazily: setters drop cached matrices and sizes through Moved, getters let stale arrangers run
 * and then fill the caches. Destroyed objects are handed to the World instead of being freed on
 * the spot.
 */
#include "engine/scene/Object.h"

#include <deque>

#include "engine/base/Log.h"
#include "engine/scene/Arranger.h"
#include "engine/scene/World.h"

namespace engine {
namespace {

// fmod keeps the sign, so -90 becomes 270 and 450 becomes 90. SetRotation can thus see that 360 is
// no change from 0.
float WithinTurn(float degrees) {
  float turned = std::fmod(degrees, 360.f);
  return turned < 0 ? turned + 360 : turned;
}

// Walks a list of owned things whose hooks may add to it, take from it or put it in another order.
template <class List, class Call>
void EachWhile(const bool& going, List& list, Call call) {
  // The index moves on only if the same item still stands there: after a removal the next one has
  // slid into its place. An insertion further up can bring an item round twice, so calls must bear
  // that. `going` is a reference, so a hook can end the walk.
  for (std::size_t i = 0; going && i < list.size();) {
    auto* item = list[i].get();
    call(*item);
    // item is only compared here, not followed, since the call may have taken it out of the list.
    if (i < list.size() && list[i].get() == item) ++i;
  }
}

}  // namespace

Object* Object::Make(std::string name, Object* parent) {
  auto made = MakeTemplate(std::move(name));
  if (!parent) return Enter(std::move(made));
  // Below a rectangle the new object gets one too, before it is adopted.
  if (parent->GetRect()) made->MakeRect();
  Object* object = AddToTemplate(*parent, std::move(made));
  object->UpdateRunning();
  return object;
}

std::unique_ptr<Object> Object::MakeTemplate(std::string name) {
  return std::unique_ptr<Object>(new Object(std::move(name)));
}

// Switches nothing on. Below a parent that runs, the caller must call UpdateRunning afterwards, as
// Make does.
Object* Object::AddToTemplate(Object& parent, std::unique_ptr<Object> child) {
  parent.Adopt(std::move(child), false);
  return parent.m_children.back().get();
}

Object* Object::Enter(std::unique_ptr<Object> root) {
  Object* object = root.get();
  // A root runs only if it has a scene, so this must come before UpdateRunning.
  object->m_scene = &World::Get().GetActiveScene();
  object->m_scene->m_roots.push_back(std::move(root));
  object->UpdateRunning();
  return object;
}

// ---------- copies

std::unique_ptr<Object> Object::CopyTree(CopyMap& map) const {
  std::unique_ptr<Object> copy(new Object(m_name));
  // Objects and components are both entered, since a field may refer to either. The links are put
  // right only after the whole tree is copied, because they may point to parts that come later.
  map[this] = copy.get();
  copy->m_active = m_active;
  copy->m_position = m_position, copy->m_rotation = m_rotation, copy->m_scale = m_scale;
  if (m_rect) {
    auto& rect = copy->MakeRect();
    rect.m_anchorMin = m_rect->m_anchorMin, rect.m_anchorMax = m_rect->m_anchorMax, rect.m_pivot = m_rect->m_pivot;
    rect.m_position = m_rect->m_position, rect.m_sizeDelta = m_rect->m_sizeDelta;
  }
  for (auto& component : m_components) {
    auto made = component->GetType().make();
    made->m_object = copy.get();
    // Only the switch is taken over, not whether it has woken or runs, so the copy gets an OnWake
    // of its own.
    made->m_enabled = component->m_enabled;
    // A type lists just its own fields; those of its bases come from walking up the chain.
    for (auto* type = &component->GetType(); type; type = type->base)
      for (auto& field : type->fields) field.copy(*component, *made);
    map[component.get()] = made.get();
    copy->m_components.push_back(std::move(made));
  }
  for (auto& child : m_children) {
    auto made = child->CopyTree(map);
    made->m_parent = copy.get();
    copy->m_children.push_back(std::move(made));
  }
  return copy;
}

std::unique_ptr<Object> Object::CopyAsTemplate(const Object& original, CopyMap* copies) {
  CopyMap map;
  auto copy = original.CopyTree(map);
  // A reference to a part of the original now points to the copy of that part. One that leads out
  // of the tree is not in the map and keeps its target.
  copy->Visit([&](const Object& part) {
    for (auto& component : part.m_components)
      for (auto* type = &component->GetType(); type; type = type->base)
        for (auto& field : type->fields) field.relink(*component, map);
  });
  if (copies) *copies = std::move(map);
  return copy;
}

Object* Object::Copy(const Object& original, Object* parent, bool asFirstSibling) {
  auto copy = CopyAsTemplate(original);
  if (!parent) return Enter(std::move(copy));
  Object* object = copy.get();
  parent->Adopt(std::move(copy), asFirstSibling);
  object->UpdateRunning();
  return object;
}

// ---------- the tree

std::vector<std::unique_ptr<Object>>& Object::Siblings() const {
  if (m_parent) return m_parent->m_children;
  if (m_scene) return m_scene->m_roots;
  throw std::logic_error("\"" + m_name + "\" is the root of a template and has no siblings");
}

std::unique_ptr<Object> Object::Detach() {
  auto& siblings = Siblings();
  auto place = std::find_if(siblings.begin(), siblings.end(), [this](auto& other) { return other.get() == this; });
  auto self = std::move(*place);
  siblings.erase(place);
  // Must come before m_parent is cleared, or the old parent's arrangers would not hear that a
  // child has left.
  MarkForArranging();
  m_parent = nullptr;
  m_scene = nullptr;
  World::NoteTreeChange();
  return self;
}

void Object::Adopt(std::unique_ptr<Object> child, bool first) {
  // Set first, so that Moved reaches the arrangers of the new parent. It counts as resized because
  // stretched anchors depend on the parent's size.
  child->m_parent = this;
  child->Moved(true);
  m_children.insert(first ? m_children.begin() : m_children.end(), std::move(child));
  World::NoteTreeChange();
}

void Object::SetParent(Object* parent, bool keepWorldPlace) {
  if (parent == m_parent || m_gone) return;
  // IsWithin counts the object itself, so this refuses both itself and its own descendants as
  // parent; either would close a ring.
  if (parent && (parent->IsWithin(this) || parent->m_gone)) {
    throw std::logic_error("\"" + m_name + "\" cannot go below \"" + parent->m_name + "\"");
  }
  // Both are read before Detach, which cuts the way to the parent and the scene.
  Vec3 place = GetPosition();
  Scene* scene = GetScene();
  auto self = Detach();
  if (parent) {
    parent->Adopt(std::move(self), false);
  } else {
    m_scene = scene;
    scene->m_roots.push_back(std::move(self));
    Moved();
  }
  // Only the position is kept; rotation and scale stay local and now count from the new parent. It
  // is set before UpdateRunning so that hooks already find the final place.
  if (keepWorldPlace) SetPosition(place);
  UpdateRunning();
}

int Object::GetSiblingIndex() const {
  auto& siblings = Siblings();
  return int(std::find_if(siblings.begin(), siblings.end(), [this](auto& other) { return other.get() == this; }) -
             siblings.begin());
}

void Object::SetSiblingIndex(int index) {
  auto& siblings = Siblings();
  // An index out of range goes to the nearest end. Moving A from 0 to 2 in A B C D gives B C A D;
  // moving D from 3 to 1 gives A D B C.
  int from = GetSiblingIndex(), to = std::clamp(index, 0, int(siblings.size()) - 1);
  auto at = siblings.begin();
  if (from < to) std::rotate(at + from, at + from + 1, at + to + 1);
  if (from > to) std::rotate(at + to, at + from, at + from + 1);
  MarkForArranging();
  World::NoteTreeChange();
}

bool Object::IsWithin(const Object* ancestor) const {
  for (const Object* object = this; object; object = object->m_parent)
    if (object == ancestor) return true;
  return false;
}

// Searches level by level, so a near child wins over a deeper one of the same name. The object
// itself is not considered.
Object* Object::FindChild(std::string_view name) const {
  std::deque<const Object*> waiting{this};
  while (!waiting.empty()) {
    for (auto& child : waiting.front()->m_children) {
      if (child->m_name == name) return child.get();
      waiting.push_back(child.get());
    }
    waiting.pop_front();
  }
  return nullptr;
}

Scene* Object::GetScene() const {
  // The scene is looked up at the root, as Adopt sets none on a child. For a template the answer
  // is null.
  const Object* root = this;
  while (root->m_parent) root = root->m_parent;
  return root->m_scene;
}

// ---------- switching on and off, and the end

void Object::SetActive(bool active) {
  if (m_active == active) return;
  m_active = active;
  MarkForArranging();
  UpdateRunning();
}

void Object::UpdateRunning() {
  // Safe to repeat: without a change nothing is called. A child follows its parent, a root needs a
  // scene.
  bool running = m_active && !m_gone && (m_parent ? m_parent->m_running : m_scene != nullptr);
  if (running == m_running) return;
  World::NoteTreeChange();
  running ? Run() : Halt();
}

void Object::Run() {
  // Set before any hook, because the children's UpdateRunning reads it. A hook that switches the
  // object off clears it and so ends both walks.
  m_running = true;
  RunComponents();
  EachWhile(m_running, m_children, [](Object& child) { child.UpdateRunning(); });
}

void Object::RunComponents() {
  // One walk wakes and a second enables, so that OnEnable finds the neighbours woken. A component
  // that is switched off is woken too, but not enabled. Those already done are skipped, which lets
  // Add and SetEnabled call this for a single newcomer.
  EachWhile(m_running, m_components, [this](Component& component) {
    // The flag goes up before the hook: if OnWake adds a component, Add comes back in here and
    // must not wake this one again.
    if (std::exchange(component.m_woken, true)) return;
    Guard(m_name + ": " + std::string(component.GetType().name), [&] { component.OnWake(); });
  });
  EachWhile(m_running, m_components, [this](Component& component) {
    if (component.m_running || !component.m_enabled) return;
    component.m_running = true;
    auto& world = World::Get();
    if (!component.m_started) world.m_starting.push_back(&component);
    // Only types that override a frame hook are listed, and m_listed keeps switching off and on
    // from entering one twice.
    if (component.GetType().frameHooks && !std::exchange(component.m_listed, true))
      world.m_hooked.push_back(&component);
    Guard(m_name + ": " + std::string(component.GetType().name), [&] { component.OnEnable(); });
  });
}

void Object::Halt() {
  m_running = false;
  // Unlike in Run, the walks are not cut short by m_running, which is false by now. Children halt
  // first, the reverse of starting.
  const bool on = true;
  EachWhile(on, m_children, [](Object& child) {
    if (child.m_running) child.Halt();
  });
  EachWhile(on, m_components, [this](Component& component) {
    // If an OnDisable switches the object on again, the components not yet reached simply keep
    // running.
    if (!m_running && std::exchange(component.m_running, false)) {
      Guard(m_name + ": " + std::string(component.GetType().name), [&] { component.OnDisable(); });
    }
  });
}

void Object::Destroy() {
  if (m_gone) return;
  if (!m_parent && !m_scene) throw std::logic_error("\"" + m_name + "\" is a template and can't be destroyed");
  // Set first: UpdateRunning then comes out false, and a Destroy called from a hook returns at
  // once.
  m_gone = true;
  UpdateRunning();
  // OnDisable has run by now and OnDestroy follows, both while the object still hangs in the tree
  // and hooks can reach its parent.
  End();
  // The call may come from one of the object's own hooks, so the World takes it over instead of
  // letting it be freed here.
  World::Get().m_goneObjects.push_back(Detach());
}

void Object::End() {
  m_gone = true;
  // OnDestroy goes to the components here, then to the children, and the lives end last, so a hook
  // still finds its own object and components alive.
  EachWhile(m_gone, m_components, [this](Component& component) {
    if (component.m_woken) Guard(m_name + ": " + std::string(component.GetType().name), [&] { component.OnDestroy(); });
  });
  EachWhile(m_gone, m_children, [](Object& child) {
    if (!child.m_gone) child.End();
  });
  for (auto& component : m_components) component->EndLife();
  EndLife();
}

void Object::DestroyAfter(float seconds) {
  // Zero or less destroys within this call, hooks included; otherwise only the due time by the
  // World's clock is noted.
  if (seconds <= 0) return Destroy();
  auto& world = World::Get();
  world.m_timed.push_back({world.m_time + seconds, this});
}

// ---------- components

Component* Object::Add(const ComponentType& type) {
  if (!type.make) throw std::logic_error(std::string(type.name) + " is abstract");
  m_components.push_back(type.make());
  Component* component = m_components.back().get();
  // Needed before RunComponents, whose hooks use the object. In a running object OnWake and, if it
  // is enabled, OnEnable have been called before Add returns.
  component->m_object = this;
  if (m_running) RunComponents();
  World::NoteTreeChange();
  return component;
}

void Object::Remove(Component* component) {
  auto place =
      std::find_if(m_components.begin(), m_components.end(), [&](auto& own) { return own.get() == component; });
  if (place == m_components.end()) return;
  component->SetEnabled(false);
  if (component->m_woken) Guard(m_name, [&] { component->OnDestroy(); });
  component->EndLife();
  // Searched for again, because the hooks may have changed the list and made the first iterator
  // invalid.
  place = std::find_if(m_components.begin(), m_components.end(), [&](auto& own) { return own.get() == component; });
  auto gone = std::move(*place);
  m_components.erase(place);
  // A component may remove itself from its own hook, so the World keeps it beyond this call.
  // Without a World it is freed on return.
  if (World::Exists()) World::Get().m_goneComponents.push_back(std::move(gone));
  World::NoteTreeChange();
}

// ---------- its place

void Object::MarkForArranging() const {
  // The counts spare a search through the components where no arranger is enabled. The parent is
  // marked as well, since its layout may depend on this child.
  if (m_arrangers) Arranger::MarkAll(*this);
  if (m_parent && m_parent->m_arrangers) Arranger::MarkAll(*m_parent);
}

void Object::Moved(bool resized) const {
  World::NoteChange();
  // Comes before the early return, as arrangers must be marked even when nothing is cached.
  if (resized) MarkForArranging();
  // Working out a child's matrix or size fills those of its parent first, so empty caches here
  // mean empty ones below. This keeps repeated moves from walking the whole subtree each time.
  if (!m_worldKnown && (!m_rect || !m_rect->m_sizeKnown)) return;  // then nothing below is known either
  m_worldKnown = false;
  if (m_rect) m_rect->m_sizeKnown = false;
  for (auto& child : m_children) child->Moved(resized);
}

Vec3 Object::GetLocalPosition() const {
  Arranger::ArrangeStale();
  if (!m_rect) return m_position;
  // With a rectangle, x and y come from the anchors plus the offset; only z is taken from
  // m_position.
  Vec2 flat = m_rect->PivotInParent() + m_rect->m_position;
  return {flat.x, flat.y, m_position.z};
}

void Object::SetLocalPosition(Vec3 position) {
  if (position == GetLocalPosition()) return;
  // The reverse of GetLocalPosition: what the anchors contribute is taken off, and the rest is the
  // offset.
  if (m_rect) m_rect->m_position = position.Flat() - m_rect->PivotInParent();
  m_position = position;
  Moved();
}

void Object::SetRotation(Vec3 degrees) {
  degrees = {WithinTurn(degrees.x), WithinTurn(degrees.y), WithinTurn(degrees.z)};
  if (degrees == m_rotation) return;
  m_rotation = degrees;
  Moved();
}

void Object::SetScale(Vec3 scale) {
  if (scale == m_scale) return;
  m_scale = scale;
  Moved();
}

void Object::SetPosition(Vec3 world) { SetLocalPosition(m_parent ? m_parent->ToLocal(world) : world); }

const Matrix& Object::GetWorldMatrix() const {
  Arranger::ArrangeStale();
  if (!m_worldKnown) {
    m_world = Matrix::Of(GetLocalPosition(), m_rotation, m_scale);
    // The parent answers from its own cache if it can, so only the unknown part of the chain is
    // worked out.
    if (m_parent) m_world = m_parent->GetWorldMatrix() * m_world;
    m_worldKnown = true;
  }
  return m_world;
}

RectTransform& Object::MakeRect() {
  if (!m_rect) {
    m_rect = std::make_unique<RectTransform>(*this);
    Moved(true);
    // Moved may have stopped at this object, yet children can hold sizes worked out while it had
    // no rectangle. They are told directly.
    for (auto& child : m_children) child->Moved(true);
  }
  return *m_rect;
}

// ---------- rectangles

Vec2 RectTransform::GetAnchoredPosition() const {
  Arranger::ArrangeStale();
  return m_position;
}
Vec2 RectTransform::GetSizeDelta() const {
  Arranger::ArrangeStale();
  return m_sizeDelta;
}

Vec2 RectTransform::GetSize() const {
  Arranger::ArrangeStale();
  if (!m_sizeKnown) {
    auto* parent = m_object.m_parent ? m_object.m_parent->m_rect.get() : nullptr;
    // Anchors 0 and 1 with a delta of -20 in a parent 300 wide give 280. Equal anchors leave the
    // delta as the size, and a parent without a rectangle counts as size 0.
    m_size = (parent ? parent->GetSize() : Vec2()) * (m_anchorMax - m_anchorMin) + m_sizeDelta;
    m_sizeKnown = true;
  }
  return m_size;
}

engine::Rect RectTransform::GetRect() const {
  Vec2 size = GetSize();
  // Measured from the pivot, the local origin: width 100 with pivot 0.5 reaches from -50 to 50.
  return {-m_pivot.x * size.x, -m_pivot.y * size.y, size.x, size.y};
}

Vec2 RectTransform::PivotInParent() const {
  auto* parent = m_object.m_parent ? m_object.m_parent->m_rect.get() : nullptr;
  if (!parent) return {};
  Vec2 share = m_anchorMin + (m_anchorMax - m_anchorMin) * m_pivot;
  // Counted from the parent's pivot. Anchors 0 and 1 with pivot 0.5 give a share of 0.5; in a
  // parent 200 wide with pivot 0 that is 100.
  return (share - parent->m_pivot) * parent->GetSize();
}

void RectTransform::SetAnchors(Vec2 min, Vec2 max) {
  if (min == m_anchorMin && max == m_anchorMax) return;
  m_anchorMin = min, m_anchorMax = max;
  // Anchors take part in the size, so arrangers have to hear of it; a new pivot or position leaves
  // the size as it was.
  m_object.Moved(true);
}
void RectTransform::SetPivot(Vec2 pivot) {
  if (pivot == m_pivot) return;
  m_pivot = pivot;
  m_object.Moved();
}
void RectTransform::SetAnchoredPosition(Vec2 position) {
  if (position == m_position) return;
  m_position = position;
  m_object.Moved();
}
void RectTransform::SetSizeDelta(Vec2 delta) {
  if (delta == m_sizeDelta) return;
  m_sizeDelta = delta;
  m_object.Moved(true);
}
// Exactly: a size that came out a little different each time would be arranged for ever.
void RectTransform::SetSize(Vec2 size) {
  Arranger::ArrangeStale();
  auto* parent = m_object.m_parent ? m_object.m_parent->m_rect.get() : nullptr;
  // GetSize solved for the delta: 280 wanted in a parent 300 wide, with anchors 0 and 1, gives
  // -20.
  SetSizeDelta(parent ? size - parent->GetSize() * (m_anchorMax - m_anchorMin) : size);
}

}  // namespace engine
