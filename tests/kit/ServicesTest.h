// A test that talks to the local services: they run on a free port, with nothing stored, for as long as the test.
#pragma once
#include <chrono>
#include <gtest/gtest.h>
#include <thread>

#include "kit/TempHome.h"
#include "services/Server.h"

class ServicesTest : public testing::Test {
 protected:
  // A newer version of the game has been here before, and has added to every table what this one knows nothing of.
  ServicesTest() {
    for (auto* database : {&m_server.GetDatabase(), &m_server.GetEvents()})
      for (auto& table : database->Run("SELECT name FROM sqlite_master WHERE type = 'table'"))
        database->Run("ALTER TABLE " + table.Text(0) + " ADD from_later TEXT");
  }

  // Steps frames until the condition holds. What never comes is ended by the time limit of the whole test program.
  template <class Frame, class Condition>
  static void StepUntil(Frame frame, Condition condition) {
    while (!condition()) {
      frame();
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
  }

  TempHome m_home;
  services::Server m_server;
};
