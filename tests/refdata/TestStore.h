// The data store of the game over files of its own and a service that the test speaks for:
//
//   TestStore store;
//   store.Ship(R"({"Stages_2_1": ...})");
//   store->LoadContent();
//   store->QueryNetworkProvider(...);
//   store.Answer("/compare_checksums", R"({"depot_set_statuses": []})");
#pragma once
#include <gmock/gmock.h>

#include "core/VexoSubroutineController.h"
#include "core/web/WebRequest.h"
#include "engine/platform/Application.h"
#include "engine/platform/SaveLater.h"
#include "engine/scene/World.h"
#include "kit/CapturedLog.h"
#include "kit/TestResources.h"
#include "refdata/LMDataStoreController.h"
#include "refdata/records/StageRecords.h"

class TestStore {
 public:
  TestStore() { Start(); }
  ~TestStore() {
    engine::FinishSaving();  // what is still read has something to say, too
    engine::HoldRealTime({});
  }
  LMDataStoreController* operator->() const { return m_controller.get(); }
  LMDataStoreModel& Data() const { return m_controller->Data(); }

  // As the next start of the game.
  void Start(DataStoreController::Settings changes = {.enableChecksum = true, .currentVersion = Version(1, 5)}) {
    m_controller.reset();
    changes.hostURL = "host";
    changes.webSend = [this](std::shared_ptr<WebRequest> request) { requests.push_back(std::move(request)); };
    m_controller = std::make_unique<LMDataStoreController>(changes);
    m_controller->Initialize();
  }
  void Ship(std::string_view tables) { m_resources.Ship("ReferenceData.json", tables); }

  // A frame in which all comes that is read beside the game.
  void Step(float seconds = 0.1f) {
    engine::FinishSaving();
    StepAlone(seconds);
  }
  void StepAlone(float seconds = 0.1f) {
    engine::HoldRealTime(m_time += seconds);
    m_world.Step(seconds);
    m_runner.Update(seconds);
  }

  // Answers the oldest request, which must go there; none is no success.
  void Answer(const std::string& url, const std::optional<std::string>& text) {
    ASSERT_FALSE(requests.empty()) << "nobody asked " << url;
    auto request = requests.front();
    requests.erase(requests.begin());
    EXPECT_EQ(request->endpointUrl, url);
    request->OnComplete(WebResponse(text.has_value(), text, text.value_or("")), *request);
  }

  std::string StageName(const std::string& reference = "cove") const {
    auto stage = Data().Stages_2_1->Get(reference);
    return stage ? stage->name : "";
  }

  TempHome home;
  CapturedLog log;
  std::vector<std::shared_ptr<WebRequest>> requests;

 private:
  TestResources m_resources{home, "mystery"};  // what files are encrypted with
  engine::World m_world;
  VexoSubroutineController m_runner;
  double m_time = 100;
  std::unique_ptr<LMDataStoreController> m_controller;
};

// A document with one table of one stage.
inline std::string Stage(const std::string& name, const std::string& more = "") {
  return R"({"Stages_2_1": {"entities": [{"document": {"reference": "cove", "name": ")" + name + "\"" + more + "}}]}}";
}
