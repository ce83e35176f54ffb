// A screen of the game with all its services, and a finger to touch it.
//
//   ScreenGame game;
//   game.Choose("stage_1_ref");
//   game.Open("GameSetup");
//   game.Tap("Play");
//   EXPECT_EQ(game.Wait("Game"), ...);
#pragma once
#include "core/scenes/CasualSceneManager.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Text.h"
#include "engine/platform/Settings.h"
#include "engine/scene/SceneFile.h"
#include "engine/ui/Dispatch.h"
#include "kit/RoundGame.h"
#include "kit/Tap.h"

class ScreenGame : public RoundGame {
 public:
  ScreenGame() {
    engine::Input::Get().Reset();
    engine::AddDrawing(world);
    engine::AddInput(world);
    // The stages' art is on the device, as after the first start.
    for (auto& look : Data().StageAssets_2_1->GetDocuments()) Bundle(look->assetBundle).status = Status::Downloaded;
    Data().Alerts_2_1->SetDocuments({});  // no news lies over the lobby
  }
  using Status = AssetBundleData::Status;
  AssetBundleData& Bundle(const std::string& name) { return *game->m_assetController->GetBundle(name); }

  void Choose(const std::string& stage) { game->PrepareRound(game->m_stages->Get(stage)); }
  void Open(const std::string& scene) {
    game->m_sceneManager->LoadScene(scene);
    Pass(2);
  }
  std::string Scene() { return world.GetActiveScene().GetName(); }

  void Pass(float seconds) {
    for (; seconds > 0; seconds -= kFrame) {
      Step(kFrame);
      engine::RunCallsAfterFrame();
    }
  }
  void GoOffline() {
    SetOnline(false);
    Pass(0.1f);
  }

  engine::Object* Find(const std::string& path) { return FindInSight(world, path); }
  std::string Text(const std::string& path) { return TextInSight(world, path); }
  void Tap(const std::string& path) {
    auto* object = Find(path);
    if (!object) throw std::runtime_error("There is no " + path + " to tap");
    Tap(*object);
  }
  void Tap(const engine::Object& object) {
    ::Tap(object, [this] { Pass(kFrame); });
  }

 private:
  static constexpr float kFrame = 0.02f;
};
