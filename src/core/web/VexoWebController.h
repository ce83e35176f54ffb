// The web layer: every call to a service passes through Send. It refuses at once while the game is offline; otherwise
// the request is signed, fetched while frames go by, and reported to its caller and to the hooks.
#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "core/Routine.h"
#include "core/VexoController.h"
#include "core/web/VexoRequest.h"

struct VexoWebConfig {
  std::string Host;              // where paths begin that are no full address
  std::string NetworkStatusUrl;  // see NetworkStatusCentre
  int SecondsBetweenAttempts = 0;
  std::optional<std::string> KeyPoint;  // the signing key; requests are signed when both are there
  std::optional<std::string> UserIdentifier;
  std::function<void(VexoRequest&)> Success;  // after every fetch without an error
};

// Handlers that see every request at one point of its way. What one throws is a warning and stops nothing.
class VexoRequestHook {
 public:
  using Handler = std::function<void(VexoRequest&)>;
  int Add(Handler handler);  // the answer removes it again
  void Remove(int handler);
  void Call(VexoRequest& request) const;

 private:
  std::vector<std::pair<int, Handler>> m_handlers;
  int m_last = 0;
};

class VexoWebController : public VexoController {
 public:
  VexoWebController(VexoWebConfig config, std::function<bool()> isOnline);
  ~VexoWebController() override;
  static VexoWebController* Get();  // the one made last

  void Send(const std::string& path, VexoRequestType requestType, const VexoRequest::Parameters& parameters,
            VexoRequest::Callback onComplete, VexoRequest::Headers headers = {}, int leastPatience = 0);

  int AddBeforeRequestHandler(VexoRequestHook::Handler handler) { return beforeRequest.Add(std::move(handler)); }
  int AddBeforeResponseHandler(VexoRequestHook::Handler handler) { return beforeResponse.Add(std::move(handler)); }
  int AddAfterResponseHandler(VexoRequestHook::Handler handler) { return afterResponse.Add(std::move(handler)); }

  VexoWebConfig Config;
  // Seconds without a sign of life after which the requests that follow have failed, unless they are to wait longer.
  int Patience = 60;
  VexoRequestHook beforeRequest;
  VexoRequestHook beforeResponse;
  VexoRequestHook afterResponse;  // after the request's own callback

 private:
  void AttachCookieToHeader(VexoRequest::Headers& headers) const;
  void MakeAsyncRequest(std::shared_ptr<VexoRequest> request, int patience);
  static Routine Request(engine::Handle<VexoWebController> self, std::shared_ptr<VexoRequest> request, int patience);
  void KeepCookie(const VexoRequest& request);

  static VexoWebController* _self;
  std::optional<std::string> cookie;  // for the life of the process, never stored
  std::function<bool()> m_isOnline;
  engine::DateTime m_lastSent;  // services tell by it what came late, also when the device's clock is set back
};
