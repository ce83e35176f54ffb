/*
 * Holds the scenes with their objects and drives the frame. Step runs the added calls and the
 * components' hooks stage by stage, loads a waiting scene after the input, and leaves unloading
 * and freeing to the end. Hooks may change scenes and lists while these are being walked, so the
 * walks go by index, over a copy or over handles. The first scene in m_scenes is the one for kept
 * objects; loading, ending and keeping all count on its place.
 */
#include "engine/scene/World.h"

#include <ranges>

#include "engine/base/Log.h"
#include "engine/scene/SceneFile.h"

namespace engine {
namespace {
World* g_world = nullptr;
}

long World::s_changes = 0, World::s_treeChanges = 0;

World::World() {
  if (g_world) throw std::logic_error("there is a world already");
  g_world = this;
  m_scenes.push_back(std::unique_ptr<Scene>(new Scene("what survives")));
  AddScene("start");
}

// Counts on Destroy taking the root out of its scene at once, or the inner loop would not end.
// Free comes before g_world is cleared, so that destructors can still reach the world.
World::~World() {
  for (std::size_t i = 0; i < m_scenes.size(); ++i)
    while (!m_scenes[i]->m_roots.empty()) m_scenes[i]->m_roots.back()->Destroy();
  Free();
  g_world = nullptr;
}

World& World::Get() {
  if (!g_world) throw std::logic_error("there is no world");
  return *g_world;
}
bool World::Exists() { return g_world; }

// ---------- the frame

void World::AddStage(FrameStage stage, std::function<void()> call) {
  // Goes in before the first call of a later stage. This keeps m_stages sorted, as Step needs it,
  // and calls of one stage in the order they were added.
  auto after = std::find_if(m_stages.begin(), m_stages.end(), [&](auto& other) { return other.first > stage; });
  m_stages.emplace(after, stage, std::move(call));
}

void World::Step(float seconds) {
  // With a scale of 0 the hooks still run, with 0 seconds, but m_time stands still and nothing
  // timed comes due.
  m_frameTime = seconds * m_timeScale;
  m_time += m_frameTime;

  // One walk through m_stages for the whole frame. The stages below must be run in the order of
  // the enum and none left out: `next` would stop at the calls of a missing one, and all later
  // ones would not run.
  std::size_t next = 0;
  auto runStage = [&](FrameStage stage) {
    for (; next < m_stages.size() && m_stages[next].first == stage; ++next) Guard("frame", m_stages[next].second);
  };
  runStage(FrameStage::Input);
  // A load asked for by an Input call happens in this very frame, one asked for later in the next.
  LoadWaitingScene();
  for (std::size_t i = 0; i < m_timed.size();) {
    if (m_timed[i].at > m_time) {
      ++i;
      continue;
    }
    // The handle is copied and its entry erased before Destroy, so that the list is in order
    // whatever Destroy sets off. `i` stays, as the next entry has moved into its place.
    auto due = m_timed[i].object;
    m_timed.erase(m_timed.begin() + long(i));
    if (due) due->Destroy();
  }
  runStage(FrameStage::Early);
  RunHooks(kEarlyFrame, &Component::OnEarlyFrame);
  runStage(FrameStage::Frame);
  RunHooks(kFrame, &Component::OnFrame);
  runStage(FrameStage::Animate);
  RunHooks(kAnimate, &Component::OnAnimate);
  runStage(FrameStage::Late);
  RunHooks(kLateFrame, &Component::OnLateFrame);
  runStage(FrameStage::Layout);
  runStage(FrameStage::Draw);
  runStage(FrameStage::Sound);
  for (Scene* scene : std::exchange(m_unloading, {})) EndScene(*scene);
  // Last, because RunHooks walks plain pointers that must hold for the whole frame.
  Free();
}

// OnStart may bring new components, hence the rounds until none is left. One that isn't running is
// passed over without being marked as started, and one listed twice starts once.
void World::StartComponents() {
  while (!m_starting.empty()) {
    for (Component* component : std::exchange(m_starting, {})) {
      if (!component->m_running || std::exchange(component->m_started, true)) continue;
      Guard(component->GetType().name, [&] { component->OnStart(); });
    }
  }
}

void World::RunHooks(FrameHook hook, void (Component::*call)(float)) {
  StartComponents();
  // What joins during the walk has its turn in the next frame.
  for (std::size_t i = 0, count = m_hooked.size(); i < count; ++i) {
    Component* component = m_hooked[i];
    // Asked right before each call, since a hook that ran earlier in this walk may have switched
    // the component off.
    if (!component->m_running || !component->m_started || !(component->GetType().frameHooks & hook)) continue;
    Guard(component->GetType().name, [&] { (component->*call)(m_frameTime); });
  }
}

// The lists of plain pointers are cleared of what no longer runs before anything is deleted.
// Destructors may add to the gone lists, so each round takes them over whole; at its end the
// components die before the objects.
void World::Free() {
  for (Component* component : m_hooked) component->m_listed = component->m_running;
  std::erase_if(m_hooked, [](Component* component) { return !component->m_listed; });
  std::erase_if(m_starting, [](Component* component) { return !component->m_running; });
  while (!m_goneObjects.empty() || !m_goneComponents.empty()) {
    auto objects = std::exchange(m_goneObjects, {});
    auto components = std::exchange(m_goneComponents, {});
  }
}

// ---------- scenes

Scene* World::AddScene(std::string name) {
  m_scenes.push_back(std::unique_ptr<Scene>(new Scene(std::move(name))));
  m_activeScene = m_scenes.back().get();
  return m_activeScene;
}

Scene& World::GetActiveScene() { return *m_activeScene; }

void World::UnloadScene(Scene& scene) { m_unloading.push_back(&scene); }

// A second call before the load has begun takes the place of the first, whose SceneLoad then never
// becomes done.
std::shared_ptr<const SceneLoad> World::LoadScene(const std::string& name) {
  if (!SceneFileExists(name)) return nullptr;
  m_loading = std::make_shared<SceneLoad>(SceneLoad{name});
  return m_loading;
}

void World::LoadWaitingScene() {
  // Taken out first, so that a LoadScene called during this load waits for the next frame instead
  // of being lost.
  auto load = std::exchange(m_loading, nullptr);
  if (!load) return;
  std::vector<Scene*> old;
  // From 1, to spare the scene of kept objects, and before AddScene, so that the new one isn't
  // among the old.
  for (std::size_t i = 1; i < m_scenes.size(); ++i) old.push_back(m_scenes[i].get());

  Scene* scene = AddScene(load->name);
  m_sceneBegan = m_time;
  Guard("scene " + load->name, [&] { LoadSceneFile(load->name); });
  load->progress = 1;
  load->done = true;
  for (auto& call : std::vector(m_sceneLoaded)) Guard("scene " + load->name, [&] { call(*scene); });
  // Only now, with the new scene in place: EndScene removes none of the last two. Kept, start and
  // new make three, so start can go.
  for (Scene* gone : old) EndScene(*gone);
}

void World::EndScene(Scene& scene) {
  while (!scene.m_roots.empty()) scene.m_roots.back()->Destroy();
  if (m_scenes.empty() || &scene == m_scenes.front().get()) return;
  auto place = std::find_if(m_scenes.begin(), m_scenes.end(), [&](auto& own) { return own.get() == &scene; });
  // The scene has been emptied all the same; it merely stays in the list.
  if (place == m_scenes.end() || m_scenes.size() <= 2) return;  // there is always an active one
  m_scenes.erase(place);
  if (m_activeScene == &scene) m_activeScene = m_scenes.back().get();
}

void World::Keep(Object& object) {
  Object* root = &object;
  while (root->m_parent) root = root->m_parent;
  Scene* keeper = m_scenes.front().get();
  if (root->m_scene == keeper) return;
  auto self = root->Detach();
  root->m_scene = keeper;
  keeper->m_roots.push_back(std::move(self));
}

std::vector<Object*> World::GetAllObjects() const {
  std::vector<Object*> all;
  for (auto& scene : m_scenes)
    for (auto& root : scene->m_roots)
      root->Visit([&](const Object& object) { all.push_back(const_cast<Object*>(&object)); });
  return all;
}

// The first match wins, and kept objects are looked through first. Each call lists all objects
// anew, so it is nothing for every frame.
Object* World::Find(std::string_view name) const {
  for (Object* object : GetAllObjects())
    if (object->GetName() == name) return object;
  return nullptr;
}

// ---------- the application's own events

void World::Tell(const std::function<void(Component&)>& call) {
  // Handles, because a call may destroy components that are still to come. Those that begin to run
  // meanwhile aren't told.
  std::vector<Handle<Component>> all;
  for (Object* object : GetAllObjects())
    for (auto& component : object->m_components)
      if (component->m_running) all.push_back(component.get());
  for (auto& component : all)
    if (component) Guard(component->GetType().name, [&] { call(*component); });
}
void World::Pause(bool paused) {
  Tell([paused](Component& component) { component.OnPause(paused); });
}
// The newest first: a scene pays out what the player has won before the services, which are older, save it.
void World::Quit() {
  // Tell serves only to collect here. The reverse of its order puts the last scene first and the
  // kept objects last.
  std::vector<Handle<Component>> all;
  Tell([&all](Component& component) { all.push_back(&component); });
  for (auto& component : all | std::views::reverse)
    if (component) Guard(component->GetType().name, [&] { component->OnQuit(); });
}

}  // namespace engine
