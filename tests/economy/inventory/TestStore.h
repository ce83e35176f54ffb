// The player's items over a service that a test plays itself: requests wait in a list until they are answered.
#pragma once
#include <gmock/gmock.h>

#include "core/VexoSubroutineController.h"
#include "core/web/WebRequest.h"
#include "engine/platform/SaveLater.h"
#include "kit/CapturedLog.h"
#include "kit/TempHome.h"

template <class Controller>
class StoreTest : public testing::Test {
 protected:
  struct Store : Controller {
    using Controller::Controller;
    using Controller::InventoryToken;
    using Controller::ServerToken;
  };
  void SetUp() override { Restart(); }

  // As if the game was killed and started again.
  void Restart() {
    m_requests.clear();
    store = Make();
    store->Initialize();
    store->LoadContent();
    store->SetBaseURL("http://service");
  }
  virtual std::unique_ptr<Store> Make() = 0;

  void Answer(const std::string& text, bool success = true) {
    FinishSending();
    ASSERT_FALSE(m_requests.empty());
    auto request = m_requests.front();
    m_requests.erase(m_requests.begin());
    request->OnComplete(WebResponse(success, text, text), *request);
  }
  // Token and inventory agree with the service from now on, and nothing waits.
  void Connect(const std::string& items = "[]") {
    store->QueryInventoryToken([this](bool) { store->QueryInventory([](bool) {}); });
    Answer(R"({"token":"old"})");
    Answer(R"({"token":"mine"})");
    Answer(R"({"token":"mine","items":)" + items + "}");
    Answer(R"({"revisions":[]})");
    m_log.Take();
  }
  void FinishSending() {  // batches wait until the file is saved
    engine::FinishSaving();
    m_runner.Update(0);
  }
  std::string Sent(const char* what) {
    FinishSending();
    if (m_requests.empty()) return "nothing";
    return engine::JsonText(m_requests.front()->m_parameters[what]);
  }

  TempHome m_home;
  CapturedLog m_log;
  VexoSubroutineController m_runner;
  std::string m_player = "ann";
  int m_time = 1000;
  std::vector<std::shared_ptr<WebRequest>> m_requests;
  std::vector<std::string> m_transactions, m_counted;
  std::unique_ptr<Store> store;
};
