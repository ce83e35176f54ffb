// The local services: a small web server on the loopback address that stands in for the game's servers. The program
// lumora_services runs one for players; a test makes its own and reads from it what the game sent.
//
//   services::Server server;                                     // any free port, state in memory
//   server.Disturb(services::Trouble::Hang, "/inventory");       // the next call there gets no answer until Calm()
//   ... game talks to server.Url("/inventory") ...
#pragma once
#include <atomic>
#include <condition_variable>
#include <cstdint>
#include <filesystem>
#include <functional>
#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <thread>
#include <vector>

#include "engine/platform/Database.h"
#include "services/Call.h"

namespace httplib {
class Server;
struct Request;
struct Response;
}  // namespace httplib

namespace services {

enum class Trouble {
  Fail,       // the call is refused with status 500
  Hang,       // nothing happens until Calm(); then the call goes its usual way
  Rubbish,    // the answer is a status of 200 and no JSON
  LoseReply,  // the call is carried out, but its answer doesn't arrive
  Slow,       // its answer arrives in a thousand pieces, over minutes, or when Calm() comes
};

class Server {
 public:
  struct Options {
    std::filesystem::path database = ":memory:";
    int port = 0;             // 0 takes a free one
    bool mayMove = false;     // to a free one, where that is taken
    std::string signingKey;   // the one that the game signs with
    bool keepsCalls = false;  // for TakeCalls
    // Called once it has its port. Who calls there is answered when the database is open, which can take long.
    std::function<void(int port)> onPort;
  };
  Server();                          // for a test: it keeps the calls
  explicit Server(Options options);  // starts at once; throws when the port is taken
  ~Server();

  void Start();
  void Stop();  // calls fail to connect until the next Start, which takes the same port
  int Port() const { return m_options.port; }
  std::string Url(std::string_view path = "") const;

  void Disturb(Trouble trouble, std::string pathStart = "/", int times = 1);
  void Calm();
  void SetTime(std::int64_t unixSeconds);  // the clock goes on from there
  std::int64_t Time() const;
  std::vector<Call> TakeCalls();  // what arrived since the last time, at most the latest thousand

  // ---------- for endpoints; see Endpoints.h
  using Handler = std::function<Reply(const Call&)>;
  // Control: for whoever runs the services. No page in the user's browser may send the header that it takes.
  enum class Access { Signed, Open, Control };
  // A pattern may name parts of the path: "/messages/{id}/read". Handlers run one at a time, and each in a transaction:
  // one that throws has changed nothing.
  void On(std::string method, std::string pattern, Handler handler, Access access = Access::Signed);
  // The same, answered by a method of an object that lives as long as the server.
  template <class Service>
  void On(std::string method, std::string pattern, std::shared_ptr<Service> service,
          Reply (Service::*answer)(const Call&), Access access = Access::Signed) {
    On(
        std::move(method), std::move(pattern),
        [service = std::move(service), answer](const Call& call) { return ((*service).*answer)(call); }, access);
  }
  engine::Database& GetDatabase() { return m_database; }
  // What games tell about themselves, in a file of its own: it is by far the largest, and the one to lose.
  engine::Database& GetEvents() { return m_events; }
  Reply Carry(Call& call);  // what a call gets that came in

 private:
  struct Route {
    std::string method, pattern;
    Handler handler;
    Access access;
  };
  struct Disturbance {
    Trouble trouble;
    std::string pathStart;
    int times;
  };
  std::unique_ptr<httplib::Server> TakePort();
  void Answer(const httplib::Request& request, httplib::Response& response);
  bool IsOwnCaller(const Call& call) const;
  Reply CarryOnce(const Call& call, const Handler& handler);
  std::optional<Trouble> Note(const Call& call);
  void SendSlowly(httplib::Response& response, const Reply& reply);

  Options m_options;
  std::unique_ptr<httplib::Server> m_server;
  engine::Database m_database, m_events;
  std::atomic<std::int64_t> m_clockOffset = 0;

  std::mutex m_handling;  // guards the routes and all that handlers touch
  std::vector<Route> m_routes;

  std::mutex m_mutex;  // guards what follows
  std::vector<Disturbance> m_disturbances;
  std::vector<Call> m_calls;
  std::condition_variable m_calmed;
  int m_calms = 0;

  std::thread m_thread;
};

}  // namespace services
