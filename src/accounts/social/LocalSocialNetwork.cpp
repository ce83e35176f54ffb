/*
 * Reaches the social network by web requests to one address and keeps the login in a sealed file
 * between runs. Most calls build a path, some with a JSON body, and hand them to Ask, which starts
 * Fetch; that coroutine waits frame by frame, then passes error and body to the caller's lambda,
 * which makes a result of them. The constructor reads m_token from the file, and after that it
 * changes only through Remember. Sharing a link sends nothing: the text goes to the clipboard.
 */
#include "accounts/social/LocalSocialNetwork.h"

#include "core/DictionaryExtensions.h"
#include "core/JSONHelper.h"
#include "core/VexoSubroutineController.h"
#include "engine/base/Log.h"
#include "engine/card/Texture.h"
#include "engine/platform/Crypto.h"
#include "engine/platform/Device.h"
#include "engine/platform/Files.h"
#include "engine/platform/SaveLater.h"
#include "engine/platform/Url.h"
#include "engine/platform/WebFetch.h"
#include "engine/ui/Input.h"

using Fields = DictionaryExtensions;

// The last save that was started, shared by all objects, so that a new one can let it finish
// before reading the file.
static std::shared_future<bool> g_saved;

LocalSocialNetwork::LocalSocialNetwork(std::string address, std::string sessionPath)
    : m_address(std::move(address)), m_sessionPath(std::move(sessionPath)) {
  engine::Guard("the login to the social network", [&] {
    engine::FinishSaving(g_saved);
    auto sealed = engine::ReadFile(m_sessionPath);
    // A missing file, or one that holds no object, leaves m_token empty: nobody is signed in.
    auto session = JSONHelper::ParseLegacy(sealed ? engine::Unseal(*sealed) : std::nullopt);
    if (session.is_object()) m_token = {Fields::AsString(session, "token"), Fields::AsString(session, "user")};
  });
}

void LocalSocialNetwork::LogIn(const std::vector<std::string>& readPermissions,
                               std::function<void(const LoginResult&)> onComplete) {
  engine::JsonValue order = {{"device", engine::GetDeviceFacts().id}, {"permissions", readPermissions}};
  Ask("/login", order, [this, onComplete = std::move(onComplete)](const Reply& reply) {
    auto answer = JSONHelper::ParseLegacy(reply.body);
    LoginResult result{.Cancelled = Fields::AsBool(answer, "cancelled"), .Error = reply.error, .Token = {}};
    if (Fields::ContainsKeyAndValueNotNull(answer, "access_token")) {
      result.Token = {Fields::AsString(answer, "access_token"), Fields::AsString(answer, "user_id")};
      // Done before the callback, so that a query made from there already carries the new token. A
      // reply without a token leaves the stored login as it is.
      Remember(result.Token);
    }
    onComplete(result);
  });
}

void LocalSocialNetwork::LogOut() { Remember({}); }

void LocalSocialNetwork::Remember(std::optional<AccessToken> token) {
  // Set outside the guard, so the login holds for this run even when saving fails.
  m_token = std::move(token);
  engine::Guard("the login to the social network", [&] {
    // Without a token this stays null, which the constructor doesn't take for a session at the
    // next start.
    engine::JsonValue session;
    if (m_token) session = {{"token", m_token->TokenString}, {"user", m_token->UserId}};
    g_saved = engine::KeepLater(
        [path = m_sessionPath, sealed = engine::Seal(engine::JsonText(session))] { engine::SaveFile(path, sealed); });
  });
}

void LocalSocialNetwork::Graph(const std::string& path, const FormFields& fields,
                               std::function<void(const GraphResult&)> onComplete) {
  std::string target = "/graph" + path;
  // "/me" with fields becomes "/graph/me?fields=...&access_token=...", while a path that brings
  // its own question mark goes on with "&". Only the values are encoded, so names must be plain.
  auto add = [&](const std::string& name, const std::string& value) {
    target += (target.find('?') == target.npos ? "?" : "&") + name + "=" + engine::FormEncode(value);
  };
  for (auto& [name, value] : fields) add(name, value);
  if (m_token && !fields.contains("access_token")) add("access_token", m_token->TokenString);
  Ask(target, {}, [onComplete = std::move(onComplete)](const Reply& reply) {
    GraphResult result{.Error = reply.error, .RawResult = reply.body, .ResultDictionary = {}, .Texture = {}};
    // An opening brace means JSON. Any other body is tried as a picture, but only without an
    // error, so that an error page is not decoded.
    if (reply.body.starts_with('{')) {
      result.ResultDictionary = JSONHelper::ParseLegacy(reply.body);
    } else if (reply.error.empty()) {
      result.Texture = engine::Texture::Decode(reply.body);
    }
    onComplete(result);
  });
}

// The description may hold the link already.
void LocalSocialNetwork::ShareLink(const std::string& url, const std::string& /*title*/, const std::string& description,
                                   std::function<void()> onComplete) {
  const bool hasLink = description.find(url) != description.npos;
  engine::Input::Get().SetClipboardText(hasLink ? description : description + " " + url);
  onComplete();
}

void LocalSocialNetwork::AppRequest(const std::string& message, const std::vector<std::string>& to,
                                    const std::vector<std::string>& filters,
                                    std::function<void(const AppRequestResult&)> onComplete) {
  Ask("/apprequests", {{"message", message}, {"to", to}, {"filters", filters}},
      [onComplete = std::move(onComplete)](const Reply& reply) {
        AppRequestResult result{.Error = reply.error, .To = {}};
        auto answer = JSONHelper::ParseLegacy(reply.body);
        for (auto& one : Fields::AsList(answer, "to")) result.To.push_back(Fields::TextForm(one));
        onComplete(result);
      });
}

void LocalSocialNetwork::LogAppEvent(const std::string& name) {
  Ask("/events", {{"name", name}}, [](const Reply&) {});
}

// ---------- the way to the services

void LocalSocialNetwork::Ask(const std::string& path, const engine::JsonValue& body, OnReply onReply) {
  std::optional<std::string> text;
  // For a null value, which Graph passes, there is no body at all, rather than the text "null".
  if (!body.is_null()) text = engine::JsonText(body);
  VexoSubroutineController::StartCoroutine(Fetch(m_address + path, text, std::move(onReply)), this);
}

// The arguments are taken by value, because the coroutine goes on after Ask has returned and its
// locals are gone.
Routine LocalSocialNetwork::Fetch(std::string url, std::optional<std::string> body, OnReply onReply) {
  engine::WebFetch fetch(
      {.url = url, .body = body, .headers = {{"Content-Type", "application/json"}}, .largestBody = 32 * 1024 * 1024});
  while (!fetch.IsDone()) co_await NextFrame{};
  // An empty error text stands for success.
  onReply({fetch.Error().value_or(""), fetch.Body()});
}
