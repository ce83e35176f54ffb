// The running scenes and the frame. There is one world at a time; a test makes its own.
#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/Object.h"

namespace engine {

class Scene {
 public:
  const std::string& GetName() const { return m_name; }
  const std::vector<std::unique_ptr<Object>>& GetRoots() const { return m_roots; }

 private:
  friend class Object;
  friend class World;
  explicit Scene(std::string name) : m_name(std::move(name)) {}
  std::string m_name;
  std::vector<std::unique_ptr<Object>> m_roots;
};

// A scene on its way; asked once a frame.
struct SceneLoad {
  std::string name;
  float progress = 0;
  bool done = false;
};

// What a frame does, in this order. Drawing, input and sound join in with a call of their own.
enum class FrameStage { Input, Early, Frame, Animate, Late, Layout, Draw, Sound };

class World {
 public:
  World();
  ~World();
  World(const World&) = delete;
  static World& Get();
  static bool Exists();

  // One frame. `seconds` is real; the hooks see it times the time scale.
  void Step(float seconds);
  void AddStage(FrameStage stage, std::function<void()> call);  // before the components' hooks of that stage

  float GetFrameTime() const { return m_frameTime; }  // scaled
  double GetTime() const { return m_time; }           // scaled, since the world began
  double GetSceneTime() const { return m_time - m_sceneBegan; }
  void SetTimeScale(float scale) { m_timeScale = scale; }

  // Grows with whatever can be seen: who drew at this count need not draw again.
  static long GetChangeCount() { return s_changes; }
  static void NoteChange() { ++s_changes; }
  // The same for the order of objects, their switches and their components only.
  static long GetTreeChangeCount() { return s_treeChanges; }
  static void NoteTreeChange() { ++s_changes, ++s_treeChanges; }

  // ---------- scenes
  // Replaces all scenes in the next frame; none when there is no such scene.
  // The old ones go once all calls of OnSceneLoaded have been made.
  std::shared_ptr<const SceneLoad> LoadScene(const std::string& name);
  void OnSceneLoaded(std::function<void(Scene&)> call) { m_sceneLoaded.push_back(std::move(call)); }
  Scene* AddScene(std::string name);  // an empty one beside the others
  Scene& GetActiveScene();            // new objects go there
  void SetActiveScene(Scene& scene) { m_activeScene = &scene; }
  void UnloadScene(Scene& scene);  // at the end of the frame
  void Keep(Object& object);       // its root survives every load

  std::vector<Object*> GetAllObjects() const;
  Object* Find(std::string_view name) const;  // in any scene, by its exact name

  void Pause(bool paused);
  void Quit();

 private:
  friend class Object;
  friend class Component;
  struct Timed {
    double at;
    Handle<Object> object;
  };
  void RunHooks(FrameHook hook, void (Component::*call)(float));
  void StartComponents();
  void LoadWaitingScene();
  void EndScene(Scene& scene);
  void Free();
  void Tell(const std::function<void(Component&)>& call);

  static long s_changes, s_treeChanges;
  std::vector<std::unique_ptr<Scene>> m_scenes;  // the first holds what survives
  Scene* m_activeScene = nullptr;
  std::shared_ptr<SceneLoad> m_loading;
  std::vector<Scene*> m_unloading;
  std::vector<std::function<void(Scene&)>> m_sceneLoaded;
  std::vector<std::pair<FrameStage, std::function<void()>>> m_stages;
  std::vector<Component*> m_hooked;  // with a frame hook, in the order of their waking
  std::vector<Component*> m_starting;
  std::vector<Timed> m_timed;
  std::vector<std::unique_ptr<Object>> m_goneObjects;
  std::vector<std::unique_ptr<Component>> m_goneComponents;
  float m_frameTime = 0, m_timeScale = 1;
  double m_time = 0, m_sceneBegan = 0;
};

}  // namespace engine
