// One request to a web server. It runs by itself while the game draws frames; whoever waits for it asks IsDone() once a
// frame.
//
//   m_fetch.emplace(WebFetch::Request{.url = address});      // GET; with a body it is a POST
//   ...
//   if (m_fetch->IsDone() && !m_fetch->Error()) Use(m_fetch->Body());
//
// Only http and https, certificates are checked, redirections followed. One that goes before it is done is given up.
#pragma once
#include <cstdint>
#include <filesystem>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "engine/base/OrderedMap.h"

namespace engine {

struct LessIgnoringCase {
  using is_transparent = void;
  bool operator()(std::string_view a, std::string_view b) const;
};

class WebFetch {
 public:
  struct Request {
    std::string url;
    std::optional<std::string> body;
    OrderedMap<std::string, std::string> headers;
    // The body goes into this file, which appears only when it is complete. A loss of power may leave a part of it.
    std::filesystem::path saveTo;
    std::int64_t largestBody = 256 * 1024 * 1024;  // a longer one ends the fetch with an error
    // Seconds after which the fetch fails: of silence, and for the whole reply, unless that is long and keeps coming.
    int patience = 60;
  };
  // Names don't regard case. "STATUS" holds the status line, "HTTP/1.1 200 OK".
  using Headers = std::map<std::string, std::string, LessIgnoringCase>;

  explicit WebFetch(Request request);
  ~WebFetch();
  WebFetch(const WebFetch&) = delete;
  WebFetch& operator=(const WebFetch&) = delete;

  bool IsDone();  // also moves all running fetches on
  // None when all went well or the fetch still runs. A status of 400 or more is an error too, "404 Not Found", and its
  // body can still be read.
  const std::optional<std::string>& Error() const;
  const std::string& Body() const;      // empty until it is done
  const Headers& ReplyHeaders() const;  // empty until it is done
  const std::string& Url() const;
  float Progress() const;  // 0 to 1; stays 0 when the server doesn't tell the length
  std::int64_t BytesReceived() const;

 private:
  struct Transfer;
  std::unique_ptr<Transfer> m_transfer;
};

}  // namespace engine
