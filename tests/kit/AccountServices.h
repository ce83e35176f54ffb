// A device whose player signs in at the local services, without the rest of the game. Time stands still but for Pass.
//
//   AccountDevice phone(m_server);
//   EXPECT_EQ(phone.Login(), VexoAuth::Authenticated);
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "accounts/login/LoginSteps.h"
#include "accounts/login/VexoAuth.h"
#include "accounts/social/CasualFacebook.h"
#include "accounts/social/LocalSocialNetwork.h"
#include "core/FileEncryption.h"
#include "core/VexoSubroutineController.h"
#include "core/web/NetworkStatusCentre.h"
#include "core/web/VexoTimeController.h"
#include "core/web/VexoWebController.h"
#include "engine/base/Guid.h"
#include "engine/platform/Application.h"
#include "kit/ServicesTest.h"

class AccountDevice {
 public:
  explicit AccountDevice(services::Server& server) : AccountDevice(server.Url()) {}
  explicit AccountDevice(const std::string& address)
      : web({.NetworkStatusUrl = address + "/status", .KeyPoint = "", .UserIdentifier = engine::NewGuid()},
            [this] { return isOnline; }),
        facebook(std::make_unique<LocalSocialNetwork>(address + "/social", Folder() + "/social_session"), network,
                 time),
        login(address + "/auth", [this](auto request) { Send(*request, request); }, CredentialPath(), &facebook,
              {.IsOnline = [this] { return isOnline; },
               .OnSignedInAgain = [this](double sent) { LoginSteps::SetClock(login, time, sent); },
               .OnUserIDChanged = [this](auto& before, auto& now) { players.push_back(before + ">" + now); }}) {
    engine::HoldRealTime(m_realTime);
    login.Initialize();
    login.LoadContent();
  }
  ~AccountDevice() { engine::HoldRealTime({}); }

  static std::string Folder() { return FileEncryption::PrivatePersistentPath(); }
  static std::string CredentialPath() { return Folder() + "/VexoAuthCredential.ql2"; }

  void Step(float seconds = 0) {
    engine::HoldRealTime(m_realTime += seconds);
    routines.Update(seconds);
    facebook.Update(seconds);
    login.Update(seconds);
  }
  template <class Condition>
  void WaitFor(Condition condition) {
    while (!condition()) {
      Step();
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
  }
  // Runs a call that takes a callback, and waits for what it is told.
  template <class Call>
  auto Await(Call call) {
    std::optional<int> told;
    call([&](auto... answers) {
      for (int answer : {int(answers)...}) told = answer;  // the last one counts
    });
    WaitFor([&] { return told.has_value(); });
    return *told;
  }
  int Login(bool forceFacebook = false) {
    return Await([&](auto done) { login.Login(done, forceFacebook); });
  }
  FacebookLinkStatus Link() {
    return FacebookLinkStatus(Await([&](auto done) { login.ConnectToFacebook(done); }));
  }

  void Send(const WebRequest& asked, std::shared_ptr<WebRequest> request) {
    VexoRequest::Headers headers;
    if (login.m_authenticationStatus == VexoAuth::Authenticated)
      headers["Authorization"] = "Bearer " + login.GetAccessToken().value();
    auto answer = [request](bool success, VexoRequest* reply) {
      request->OnComplete(WebResponse(success, reply ? reply->Text() : std::nullopt, ""), *request);
    };
    web.Send(asked.endpointUrl, asked.sendType, asked.m_parameters, answer, headers);
  }

  bool isOnline = true;
  std::vector<std::string> players;  // "before>now"
  VexoSubroutineController routines;
  VexoWebController web;
  VexoTimeController time{{}};
  NetworkStatusCentre network{time};
  CasualFacebook facebook;
  VexoAuth login;

 private:
  double m_realTime = 1000;
};
