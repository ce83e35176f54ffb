// A player's own device with the real game, its profile open, at the same services as those of others.
//
//   PhoneOf<ConnectedLumora<MailLumora>> phone(m_server, kAmara, "FriendTab");
//   phone.Tap("Alone/Connect");
#pragma once
#include <fmt/format.h>
#include <stdexcept>

#include "accounts/login/VexoAuth.h"
#include "accounts/social/CasualFacebook.h"
#include "core/scenes/CasualSceneManager.h"
#include "engine/platform/WebFetch.h"
#include "kit/MailGame.h"
#include "kit/Tap.h"

// With a social network, where the player can be connected.
template <class Lumora>
class ConnectedLumora : public Lumora {
  COMPONENT_HERE(ConnectedLumora, Lumora)
 public:
  bool IsFacebookConnected() override { return CasualGame::IsFacebookConnected(); }
  std::shared_ptr<const CasualEnvironment> CreateEnvironment() override {
    auto environment = std::make_shared<CasualEnvironment>(*Lumora::CreateEnvironment());
    environment->authServiceURL = Lumora::Url("/auth");
    environment->socialNetworkURL = Lumora::Url("/social");
    return environment;
  }
};

struct Player {
  const char *id, *person, *name;
};
inline constexpr Player kAmara{"amara", "100200300400500", "Fern F."}, kBen{"ben", "100200300400501", "Olly O."};

template <class Lumora>
class PhoneOf : public MailGameOf<Lumora> {
 public:
  using MailGameOf<Lumora>::game, MailGameOf<Lumora>::world, MailGameOf<Lumora>::Settle;
  PhoneOf(services::Server& server, const Player& player, const char* page)
      : MailGameOf<Lumora>(server, player.id), m_server(server) {
    Order("/control/social", fmt::format(R"({{"person": "{}"}})", player.person));
    game->m_authenticator->Login({});
    engine::Input::Get().Reset();
    engine::AddDrawing(world);
    engine::AddInput(world);
    Settle();
    game->m_sceneManager->LoadScene("UserProfile");
    Settle();
    Tap(page);
  }
  void Order(const std::string& path, const std::string& body) { Fetch(path, body, {{"Lumora-Control", "1"}}); }
  std::string Fetch(const std::string& path, std::optional<std::string> body = {},
                    engine::OrderedMap<std::string, std::string> headers = {}) {
    engine::WebFetch fetch({m_server.Url(path), std::move(body), std::move(headers)});
    while (!fetch.IsDone()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    return fetch.Body();
  }
  template <class Condition>
  void WaitFor(Condition condition) {
    while (!condition()) Settle();
  }

  engine::Object* Find(const std::string& path) { return FindInSight(world, path); }
  std::string Text(const std::string& path) { return TextInSight(world, path); }
  void Tap(const std::string& path) {
    const auto* object = Find(path);
    if (!object) throw std::runtime_error("there is nothing to tap at " + path);
    Tap(*object);
  }
  void Tap(const engine::Object& object) {
    ::Tap(object, [this] { world.Step(0.02f); });
    Settle();
  }

 private:
  services::Server& m_server;
};
