// The persistent object of the boot scene: it holds every service and calls them, one after the other, in the order in
// which they were registered. What one of them throws is logged and stops no other.
#pragma once
#include <functional>
#include <memory>
#include <vector>

#include "core/VexoController.h"
#include "engine/scene/Component.h"

class CasualGame;
class VexoSubroutineController;

class VexoCore : public engine::Component {
  COMPONENT(VexoCore, engine::Component)
 public:
  VexoCore();
  ~VexoCore() override;
  static engine::Handle<VexoCore> Instance();  // says once a run that there is none

  virtual void Create();
  virtual bool IsOnline();
  virtual void RegisterController(VexoController& controller);
  virtual bool Initialize();
  virtual bool LoadContent(const std::function<void()>& onLoadComplete);
  virtual void OnGamePaused(bool /*paused*/) {}
  virtual void OnGameQuit() {}
  virtual void OnGameFocus(bool /*focus*/) {}
  virtual bool UpdateGame(float deltaTime);
  virtual void Cleanup();

  bool IsInitialized() const { return m_bInitialized; }
  virtual void OnDataUpdated();
  const std::vector<VexoController*>& GetControllers() const { return m_baseControllers; }

  VexoSubroutineController* m_vexoSubroutineController = nullptr;

 protected:
  // Keeps something for the life of the game. What came last goes first, so a service may hold those made before it.
  template <class T>
  T* Own(std::unique_ptr<T> made) {
    T* kept = made.get();
    m_owned.push_back(std::shared_ptr<void>(std::move(made)));
    return kept;
  }
  template <class T>
  T* Register(std::unique_ptr<T> controller) {
    T* kept = Own(std::move(controller));
    RegisterController(*kept);
    return kept;
  }

  void OnWake() override;
  void OnEarlyFrame(float seconds) override;
  void OnPause(bool paused) override;
  void OnQuit() override;
  void OnDestroy() override;

  static VexoCore* _self;
  static bool m_errorShown;  // the message about a missing game comes once a run

 private:
  friend class CasualGame;
  virtual CasualGame* AsGame() { return nullptr; }
  template <class Call>
  bool ForEachController(Call call);  // answers whether none threw

  bool m_bInitialized = false;
  std::vector<VexoController*> m_baseControllers;
  std::vector<std::shared_ptr<void>> m_owned;
};
