#include "services/Server.h"

#include <algorithm>
#include <chrono>
#include <fmt/format.h>
#include <httplib.h>

#include "engine/base/Guid.h"
#include "services/Endpoints.h"
#include "services/Players.h"
#include "services/Signature.h"

namespace services {

namespace {

constexpr std::size_t kLargestBody = 8 << 20;

std::int64_t DeviceTime() {
  return std::chrono::duration_cast<std::chrono::seconds>(std::chrono::system_clock::now().time_since_epoch()).count();
}

const char* StatusName(int status) {
  switch (status) {
    case 400:
      return "Bad Request";
    case 401:
      return "Unauthorized";
    case 403:
      return "Forbidden";
    case 404:
      return "Not Found";
    case 409:
      return "Conflict";
    default:
      return "Internal Server Error";
  }
}

Reply ErrorReply(const Call& call, const ServiceError& error) {
  Reply reply(engine::JsonText({{"status", error.status},
                                {"error", StatusName(error.status)},
                                {"message", error.what()},
                                {"path", call.path},
                                {"vexoStatus", error.vexoStatus},
                                {"vexoMessage", error.vexoMessage}}));
  reply.status = error.status;
  return reply;
}

// Whether the path fits "/messages/{id}/read"; what stands at {id} becomes a field.
bool Fits(std::string_view pattern, std::string_view path, std::map<std::string, std::string>& fields) {
  std::map<std::string, std::string> parts;
  while (!pattern.empty() && !path.empty()) {
    if (pattern[0] != '{') {
      if (pattern[0] != path[0]) return false;
      pattern.remove_prefix(1);
      path.remove_prefix(1);
      continue;
    }
    std::string name(pattern.substr(1, pattern.find('}') - 1)), value(path.substr(0, path.find('/')));
    pattern.remove_prefix(name.size() + 2);
    path.remove_prefix(value.size());
    parts[name] = value;
  }
  if (!pattern.empty() || !path.empty()) return false;
  fields.merge(parts);
  return true;
}

// Beside the other file, if there is one.
std::filesystem::path EventsFile(const std::filesystem::path& database) {
  return database == ":memory:" ? database : database.parent_path() / "events.db";
}

}  // namespace

Server::Server() : Server(Options{.keepsCalls = true}) {}

Server::Server(Options options)
    : m_options(std::move(options)),
      m_server(TakePort()),
      m_database(engine::Database::OpenOrReplace(m_options.database)),
      m_events(engine::Database::OpenOrReplace(EventsFile(m_options.database))) {
  m_database.Run("CREATE TABLE IF NOT EXISTS carried_out (key TEXT PRIMARY KEY, time INTEGER, reply TEXT)");
  for (auto add : kEndpoints) add(*this);
  // Devices keep what they have heard here, so a loss of power must not take it back. What a new file begins with may
  // still be under way to the disk.
  m_database.Run("PRAGMA synchronous = FULL");
  m_database.Run("PRAGMA wal_checkpoint");
  Start();
}

Server::~Server() { Stop(); }

std::unique_ptr<httplib::Server> Server::TakePort() {
  auto server = std::make_unique<httplib::Server>();
  // One connection for each call: an open one that nobody uses would hold a thread and delay the stop.
  server->set_keep_alive_max_count(1);
  server->new_task_queue = [] { return new httplib::ThreadPool(32); };
  server->set_tcp_nodelay(true);
  server->set_payload_max_length(kLargestBody);
  // The library's own choice would let two programs share the port.
  server->set_socket_options([](socket_t socket) {
    int yes = 1;
    setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
  });
  auto answer = [this](const httplib::Request& request, httplib::Response& response) { Answer(request, response); };
  server->Get(".*", answer);
  server->Post(".*", answer);
  if (m_options.port == 0 || !server->bind_to_port("127.0.0.1", m_options.port)) {
    if (m_options.port && !m_options.mayMove) throw std::runtime_error(fmt::format("port {} is taken", m_options.port));
    m_options.port = server->bind_to_any_port("127.0.0.1");
  }
  if (m_options.onPort) m_options.onPort(m_options.port);
  return server;
}

void Server::Start() {
  if (m_thread.joinable()) return;
  if (!m_server) m_server = TakePort();
  m_thread = std::thread([server = m_server.get()] { server->listen_after_bind(); });
  while (!m_server->is_running()) std::this_thread::yield();  // a stop before that would be lost
}

void Server::Stop() {
  if (!m_server) return;
  m_server->stop();
  Calm();
  m_thread.join();
  m_server.reset();
}

std::string Server::Url(std::string_view path) const {
  return fmt::format("http://127.0.0.1:{}{}", m_options.port, path);
}

void Server::Disturb(Trouble trouble, std::string pathStart, int times) {
  std::lock_guard lock(m_mutex);
  m_disturbances.push_back({trouble, std::move(pathStart), times});
}

void Server::Calm() {
  std::lock_guard lock(m_mutex);
  m_disturbances.clear();
  ++m_calms;
  m_calmed.notify_all();
}

void Server::SetTime(std::int64_t unixSeconds) { m_clockOffset = unixSeconds - DeviceTime(); }
std::int64_t Server::Time() const { return DeviceTime() + m_clockOffset; }

std::vector<Call> Server::TakeCalls() {
  std::lock_guard lock(m_mutex);
  return std::exchange(m_calls, {});
}

void Server::On(std::string method, std::string pattern, Handler handler, Access access) {
  std::lock_guard lock(m_handling);
  m_routes.push_back({std::move(method), std::move(pattern), std::move(handler), access});
}

void Server::Answer(const httplib::Request& request, httplib::Response& response) {
  Call call{request.method, request.path, "", {}, request.body, {}};
  if (auto mark = request.target.find('?'); mark != std::string::npos) call.query = request.target.substr(mark + 1);
  for (auto& [name, value] : request.headers) call.headers[name] = value;
  for (auto& [name, value] : request.params) call.fields[name] = value;

  const bool isOwn = IsOwnCaller(call);
  const auto trouble = isOwn ? Note(call) : std::nullopt;
  Reply reply = !isOwn                        ? ErrorReply(call, ServiceError(403, "another page or name called"))
                : trouble == Trouble::Fail    ? ErrorReply(call, ServiceError(500, "the service was told to fail"))
                : trouble == Trouble::Rubbish ? Reply("<html>This is no JSON")
                                              : Carry(call);
  response.status = reply.status;
  for (auto& [name, value] : reply.headers) response.set_header(name, value);
  if (!call.headers.contains("Cookie")) response.set_header("Set-Cookie", "session=" + engine::NewGuid() + "; Path=/");
  if (trouble == Trouble::LoseReply) {
    // A body that is announced and breaks off is the nearest to silence that the library offers.
    response.set_content_provider(1, reply.type, [](std::size_t, std::size_t, httplib::DataSink&) { return false; });
  } else if (reply.body.empty()) {
    response.set_content("", reply.type);
  } else if (trouble == Trouble::Slow) {
    SendSlowly(response, reply);
  } else {
    // What is set as content gets packed, which takes half a second for the tables and spares nothing on one machine.
    const std::size_t size = reply.body.size();
    response.set_content_provider(
        size, reply.type,
        [body = std::move(reply.body)](std::size_t from, std::size_t length, httplib::DataSink& sink) {
          return sink.write(body.data() + from, length);
        });
  }
}

// Every page that the player has open can send calls to this port, some by a name of its own that leads to this
// machine. His browser tells which name was called, and from whose page.
bool Server::IsOwnCaller(const Call& call) const {
  const auto isOwn = [&](std::string_view scheme, const std::string& caller) {
    return caller == fmt::format("{}127.0.0.1:{}", scheme, m_options.port) ||
           caller == fmt::format("{}localhost:{}", scheme, m_options.port);
  };
  const auto host = call.headers.find("Host"), page = call.headers.find("Origin");
  return host != call.headers.end() && isOwn("", host->second) &&
         (page == call.headers.end() || isOwn("http://", page->second));
}

void Server::SendSlowly(httplib::Response& response, const Reply& reply) {
  std::lock_guard lock(m_mutex);
  response.set_content_provider(
      reply.body.size(), reply.type,
      [this, calms = m_calms, body = reply.body](std::size_t at, std::size_t left, httplib::DataSink& sink) {
        std::unique_lock lock(m_mutex);
        const bool isCalm = m_calmed.wait_for(lock, std::chrono::milliseconds(100), [&] { return m_calms != calms; });
        lock.unlock();
        return sink.write(body.data() + at, isCalm ? left : std::min(left, body.size() / 1000 + 1));
      });
}

Reply Server::Carry(Call& call) {
  std::lock_guard lock(m_handling);
  try {
    for (auto& route : m_routes) {
      if (route.method != call.method || !Fits(route.pattern, call.path, call.fields)) continue;
      if (route.access == Access::Signed) CheckSignature(call, m_options.signingKey);
      if (route.access == Access::Control && !call.headers.contains("Lumora-Control"))
        throw ServiceError(403, "the header \"Lumora-Control\" is missing");
      // All that the call changes stays, together with the answer that is noted, or nothing does.
      Reply reply;
      m_database.Transact([&] { reply = CarryOnce(call, route.handler); });
      return reply;
    }
    throw ServiceError(404, fmt::format("there is no {} {}", call.method, call.path));
  } catch (const ServiceError& error) {
    return ErrorReply(call, error);
  } catch (const engine::JsonError& error) {
    return ErrorReply(call, ServiceError(400, fmt::format("the body can't be read: {}", error.what())));
  } catch (const std::exception& error) {
    return ErrorReply(call, ServiceError(500, error.what()));
  }
}

// Whoever didn't hear the answer may ask again with the same key: he gets that answer, and nothing happens twice.
Reply Server::CarryOnce(const Call& call, const Handler& handler) {
  const auto header = call.headers.find("Idempotency-Key");
  if (header == call.headers.end()) return handler(call);
  const std::string key = PlayerOf(*this, call) + " " + call.path + " " + header->second;
  const auto known = m_database.Run("SELECT reply FROM carried_out WHERE key = ?", {key});
  if (!known.empty()) return known[0].Text(0);
  const Reply reply = handler(call);
  m_database.Run("DELETE FROM carried_out WHERE time < ?", {Time() - 30 * 86400});
  m_database.Run("INSERT INTO carried_out (key, time, reply) VALUES (?, ?, ?)", {key, Time(), reply.body});
  return reply;
}

// Answers what shall go wrong with the call. One that shall hang does so here.
std::optional<Trouble> Server::Note(const Call& call) {
  std::unique_lock lock(m_mutex);
  if (m_options.keepsCalls) {
    if (m_calls.size() == 1000) m_calls.erase(m_calls.begin());
    m_calls.push_back(call);
  }
  if (call.path.starts_with("/control/")) return {};
  auto found = std::ranges::find_if(m_disturbances, [&](auto& disturbance) {
    return disturbance.times > 0 && call.path.starts_with(disturbance.pathStart);
  });
  if (found == m_disturbances.end()) return {};
  --found->times;
  Trouble trouble = found->trouble;
  if (trouble == Trouble::Hang) m_calmed.wait(lock, [this, calms = m_calms] { return m_calms != calms; });
  return trouble;
}

}  // namespace services
