// What both games of this kit have in common: a world that a test steps, a folder of its own, requests that wait for
// the test's answer. Time stands still but for Step.
#pragma once
#include <algorithm>
#include <stdexcept>
#include <string>

#include "core/web/NetworkStatusCentre.h"
#include "core/web/WebRequest.h"
#include "engine/platform/Application.h"
#include "engine/scene/World.h"
#include "kit/TempHome.h"

template <class Game>
class SteppedGame {
 public:
  static constexpr int kServerTime = 1'780'000'000;  // 28 May 2026, 20:26:40

  Game* operator->() const { return game; }

  void Step(float seconds = 0.1f, int frames = 1) {
    for (; frames > 0; --frames) {
      engine::HoldRealTime(m_realTime += seconds);
      if (m_isOnline) game->m_networkStatus->ReportSuccessfulRequest();
      world.Step(seconds);
    }
  }
  void SetOnline(bool online) {
    m_isOnline = online;
    engine::HoldNetworkReachable(online);
    Step(0.001f);
  }
  void Answer(const std::string& addressPart, const std::string& text, bool success = true) {
    auto& waiting = game->requests;
    auto found = std::ranges::find_if(
        waiting, [&](auto& request) { return request->endpointUrl.find(addressPart) != std::string::npos; });
    if (found == waiting.end()) throw std::logic_error("nobody asked " + addressPart);
    auto request = *found;
    waiting.erase(found);
    if (request->OnComplete) request->OnComplete(WebResponse(success, text, text), *request);
  }

  TempHome home;
  engine::World world;
  Game* game = nullptr;

 protected:
  explicit SteppedGame(double realTime) : m_realTime(realTime) { engine::HoldRealTime(realTime); }
  ~SteppedGame() {
    engine::HoldRealTime({});
    engine::HoldNetworkReachable({});
  }

  double m_realTime;

 private:
  bool m_isOnline = true;
};
