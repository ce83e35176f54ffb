/*
 * Turns a send into a request, with the kept cookie and, where key and user are set, a signature,
 * and runs it as a coroutine that looks at the fetch once a frame. Hooks see the request before
 * the fetch, before its callback and after it. A bad address or a missing network ends it early
 * through the same callback, but without the response hooks.
 */
#include "core/web/VexoWebController.h"

#include <algorithm>

#include "core/VexoSubroutineController.h"
#include "engine/base/Log.h"

int VexoRequestHook::Add(Handler handler) {
  m_handlers.emplace_back(++m_last, std::move(handler));
  return m_last;
}

void VexoRequestHook::Remove(int handler) {
  std::erase_if(m_handlers, [&](auto& entry) { return entry.first == handler; });
}

void VexoRequestHook::Call(VexoRequest& request) const {
  // Walks through a copy, so that handlers may add or remove others while they run. One that is
  // removed meanwhile is still called this time.
  for (auto& [number, handler] : std::vector(m_handlers)) {
    try {
      handler(request);
    } catch (const std::exception& error) {
      engine::LogWarning("{}", error.what());
    }
  }
}

VexoWebController* VexoWebController::_self = nullptr;

VexoWebController::VexoWebController(VexoWebConfig config, std::function<bool()> isOnline)
    : Config(std::move(config)), m_isOnline(std::move(isOnline)) {
  _self = this;
}
VexoWebController::~VexoWebController() {
  // A newer controller may have taken the place already, and it must keep it.
  if (_self == this) _self = nullptr;
}

VexoWebController* VexoWebController::Get() {
  if (!_self) engine::LogError("Error VexoRequester not instantiated");
  return _self;
}

void VexoWebController::Send(const std::string& path, VexoRequestType requestType,
                             const VexoRequest::Parameters& parameters, VexoRequest::Callback onComplete,
                             VexoRequest::Headers headers, int leastPatience) {
  if (path.empty()) {
    engine::LogWarning("VexoWeb: Null or empty URL provided.");
    if (onComplete) onComplete(false, nullptr);
    return;
  }
  AttachCookieToHeader(headers);
  std::optional<VexoRequest::Signer> signer;
  // The signed time never goes back: if the last send was at 12:00 and the device's clock is then
  // set to 11:00, 12:00 is signed until the clock has passed it.
  if (Config.KeyPoint && Config.UserIdentifier)
    signer = {*Config.KeyPoint, *Config.UserIdentifier, m_lastSent = std::max(m_lastSent, engine::DeviceUtcNow())};
  MakeAsyncRequest(
      std::make_shared<VexoRequest>(Config.Host, path, requestType, parameters, signer, headers, std::move(onComplete)),
      std::max(Patience, leastPatience));
}

void VexoWebController::AttachCookieToHeader(VexoRequest::Headers& headers) const {
  if (cookie) headers["COOKIE"] = *cookie;
}

void VexoWebController::MakeAsyncRequest(std::shared_ptr<VexoRequest> request, int patience) {
  // Services count on an answer, so an address that can't be is a failed request like any other.
  if (auto error = request->Error()) {
    engine::LogWarning("VexoWeb: {}", *error);
    return request->RequestComplete(false);
  }
  // This runs before the network is asked about, so these hooks also see requests that are refused
  // for being offline.
  beforeRequest.Call(*request);
  if (m_isOnline && !m_isOnline()) {
    request->SetError("Network not available");
    return request->RequestComplete(false);
  }
  VexoSubroutineController::StartCoroutine(Request(this, std::move(request), patience), this);
}

Routine VexoWebController::Request(engine::Handle<VexoWebController> self, std::shared_ptr<VexoRequest> request,
                                   int patience) {
  WwwWrapper fetch;
  if (WwwWrapper::NextResults.empty()) {
    fetch.Www = std::make_shared<VexoWWW>(request->m_Url, request->m_PostData, request->m_Headers, patience);
    request->SetHandler(fetch.Www);
  } else {
    // Each request uses up one canned outcome, in their order, and counts as done at once, so it
    // waits for no frame.
    fetch.mockResult = WwwWrapper::NextResults.front();
    WwwWrapper::NextResults.pop_front();
  }
  while (!fetch.IsDone() && request->Error().value_or("").empty()) co_await NextFrame{};

  bool success = fetch.IsSuccess();
  if (success && self->Config.Success) engine::Guard("VexoWeb", [&] { self->Config.Success(*request); });
  self->beforeResponse.Call(*request);
  // The cookie is kept before the callback runs, so that a send made from within the callback
  // already carries the new one.
  if (success) self->KeepCookie(*request);
  request->RequestComplete(success);
  if (self) self->afterResponse.Call(*request);  // the callback may have ended the whole game
}

void VexoWebController::KeepCookie(const VexoRequest& request) {
  auto* headers = request.ResponseHeaders();
  if (!headers) return;
  // Only what stands before the first semicolon is sent back: "id=7; Path=/" is kept as "id=7". It
  // replaces the cookie kept before.
  if (auto set = headers->find("SET-COOKIE"); set != headers->end())
    cookie = set->second.substr(0, set->second.find(';'));
}
