// One run of the game on one phone, as far as the player's items go: its own files, its own way to the services.
//
// Several may play at once. It can die between any two things that leave a trace outside of the program: from then on
// no file is written, nothing is sent and no reply is heard.
#pragma once
#include <memory>
#include <string>

#include "core/VexoSubroutineController.h"
#include "core/web/VexoWebController.h"
#include "core/web/WebRequest.h"
#include "economy/wallet/LMInventoryController.h"
#include "engine/base/Guid.h"
#include "engine/platform/Files.h"
#include "engine/platform/OnlyCopy.h"
#include "engine/platform/SaveLater.h"
#include "services/Server.h"

class Phone {
 public:
  class Store : public LMInventoryController {
   public:
    explicit Store(Phone& phone)
        : LMInventoryController(
              "coins", "tokens", [&phone] { return phone.player; }, [&phone] { return phone.time; }, {},
              [&phone](auto request) { phone.Send(std::move(request)); }, {}),
          m_phone(phone) {}
    using InventoryController::InventoryToken;
    using InventoryController::ServerToken;
    bool Save() override {
      if (!m_phone.LivesOn()) return false;
      engine::SetHomeFolder(m_phone.m_home);
      bool saved = LMInventoryController::Save();
      if (saved && m_phone.onSaved) m_phone.onSaved();
      return saved && m_phone.LivesOn();
    }

   private:
    Phone& m_phone;
  };

  Phone(services::Server& server, std::filesystem::path home, std::string player, std::string accessToken)
      : player(std::move(player)),
        m_home(std::move(home)),
        m_copy(m_home / "running"),
        m_accessToken(std::move(accessToken)),
        m_web({.KeyPoint = "", .UserIdentifier = engine::NewGuid()}, [this] { return isOnline; }) {
    engine::SetHomeFolder(m_home);
    store = std::make_unique<Store>(*this);
    store->ShowMutexViolationMessage = [this] { isDead = true; };  // the game starts anew
    store->Initialize();
    store->LoadContent();
    store->SetBaseURL(server.Url());
  }

  // As the game does on its loading screen.
  void Connect(std::function<void(bool)> onComplete) {
    store->QueryInventoryToken([this, onComplete](bool) { store->QueryInventory(onComplete); });
  }

  void Step(float seconds) {
    engine::FinishSaving();  // a batch waits for it
    VexoSubroutineController::Get()->Update(0);
    if (!isDead) store->Update(seconds);
  }

  bool LivesOn() { return !isDead && !(isDead = stepsToLive > 0 && --stepsToLive == 0); }
  bool IsWaiting() const { return m_waiting > 0; }
  void SetPatience(int seconds) { m_web.Patience = seconds; }

  std::string player;
  int time = 1'780'000'000;
  int stepsToLive = 0;  // 0 for ever
  bool isDead = false;
  bool isOnline = true;  // otherwise requests fail before they are sent
  std::function<void()> onSaved;
  std::unique_ptr<Store> store;
  bool IsOnlyCopy() const { return m_copy.IsFirst(); }

  void Send(std::shared_ptr<WebRequest> request) {
    if (!LivesOn()) return;
    ++m_waiting;
    m_web.Send(request->endpointUrl, request->sendType, request->m_parameters,
               [this, request](bool success, VexoRequest* reply) {
                 --m_waiting;
                 if (LivesOn()) request->OnComplete(WebResponse(success, reply->Text(), reply->GetBytes()), *request);
               },
               {{"Authorization", "Bearer " + m_accessToken}});
    LivesOn();
  }

 private:
  const std::filesystem::path m_home;
  engine::OnlyCopy m_copy;
  std::string m_accessToken;
  int m_waiting = 0;
  VexoWebController m_web;  // ends all requests before the rest goes
};
