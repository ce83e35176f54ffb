// Changes scenes. A change waits until the current scene has had its time to hide, then the new scene is loaded in its
// place, and its controller gets the game, the parameters and the background that was seen last.
#pragma once
#include <memory>
#include <optional>
#include <string>

#include "core/VexoController.h"
#include "core/scenes/CasualSceneController.h"

namespace engine {
struct SceneLoad;
}

class CasualSceneManager : public VexoController {
 public:
  void SetParentGame(CasualGame* game) { m_parentGame = game; }

  // False without a name, or while a scene is being loaded. A change that still waits is replaced.
  bool LoadScene(const std::string& sceneName, engine::Sprite previousBackground = {},
                 std::optional<SceneParameters> parameters = {});
  bool StartSceneLoad();
  virtual bool OnSceneLoaded();

  float GetSceneLoadingProgress() const;
  bool IsSceneLoading() const { return m_PendingSceneOperation != nullptr; }
  bool IsSceneLoadingComplete() const;

  static engine::Canvas* GetCanvas();  // of the active scene
  static engine::RectTransform* GetCanvasTransform();

  void Initialize() override;
  void Update(float deltaTime) override;

  engine::Handle<CasualSceneController> m_ActiveSceneController;

 private:
  CasualSceneController* FindController() const;
  void HandOver(CasualSceneController& controller, engine::Sprite background);

  CasualGame* m_parentGame = nullptr;
  std::string m_ActiveScene;
  std::string m_PendingSceneName;  // empty: no change is on its way
  std::optional<SceneParameters> m_sceneParameters;
  engine::Sprite m_previousBackgroundSprite;
  float sceneLoadDelayCount = -1;  // below 0: nothing waits
  std::shared_ptr<const engine::SceneLoad> m_PendingSceneOperation;
};
