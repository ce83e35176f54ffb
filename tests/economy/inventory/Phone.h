// One run of the game on one phone, as far as the player's items go: its own files, its own way to the services.
//
// It can die between any two things that leave a trace outside of the program: from then on no file is written, nothing
// is sent and no reply is heard.
#pragma once
#include <memory>
#include <string>

#include "core/VexoSubroutineController.h"
#include "core/web/VexoWebController.h"
#include "core/web/WebRequest.h"
#include "economy/inventory/InventoryController.h"
#include "engine/base/Guid.h"
#include "engine/platform/Files.h"
#include "services/Server.h"

class Phone {
 public:
  class Store : public Inventory::InventoryController {
   public:
    explicit Store(Phone& phone)
        : InventoryController(
              "coins", "tokens", [&phone] { return phone.player; }, [&phone] { return phone.time; }, {},
              [&phone](auto request) { phone.Send(std::move(request)); }, {}),
          m_phone(phone) {}
    using InventoryController::InventoryToken;
    using InventoryController::ServerToken;
    bool Save() override {
      if (!m_phone.LivesOn()) return false;
      bool saved = InventoryController::Save();
      if (saved && m_phone.onSaved) m_phone.onSaved();
      return saved && m_phone.LivesOn();
    }

   private:
    Phone& m_phone;
  };

  Phone(services::Server& server, std::filesystem::path home, std::string player, std::string accessToken)
      : player(std::move(player)),
        m_server(server),
        m_home(std::move(home)),
        m_accessToken(std::move(accessToken)),
        m_web({.KeyPoint = "", .UserIdentifier = engine::NewGuid()}, [this] { return isOnline; }) {
    engine::SetHomeFolder(m_home);
    store = std::make_unique<Store>(*this);
    store->Initialize();
    store->LoadContent();
    store->SetBaseURL(server.Url());
  }

  // As the game does on its loading screen.
  void Connect(std::function<void(bool)> onComplete) {
    engine::SetHomeFolder(m_home);
    store->QueryInventoryToken([this, onComplete](bool) { store->QueryInventory(onComplete); });
  }

  void Step(float seconds) {
    engine::SetHomeFolder(m_home);
    VexoSubroutineController::Get()->Update(0);
    if (!isDead) store->Update(seconds);
  }

  bool LivesOn() { return !isDead && !(isDead = stepsToLive > 0 && --stepsToLive == 0); }
  bool IsWaiting() const { return m_waiting > 0; }

  std::string player;
  int time = 1'780'000'000;
  int stepsToLive = 0;  // 0 for ever
  bool isDead = false;
  bool isOnline = true;  // otherwise requests fail before they are sent
  std::function<void()> onSaved;
  std::unique_ptr<Store> store;

 private:
  void Send(std::shared_ptr<WebRequest> request) {
    if (!LivesOn()) return;
    ++m_waiting;
    m_web.Send(request->endpointUrl, request->sendType, request->m_parameters,
               [this, request](bool success, VexoRequest* reply) {
                 engine::SetHomeFolder(m_home);
                 --m_waiting;
                 if (LivesOn()) request->OnComplete(WebResponse(success, reply->Text(), reply->GetBytes()), *request);
               },
               {{"Authorization", "Bearer " + m_accessToken}});
    LivesOn();
  }

  services::Server& m_server;
  std::filesystem::path m_home;
  std::string m_accessToken;
  int m_waiting = 0;
  VexoWebController m_web;  // ends all requests before the rest goes
};
