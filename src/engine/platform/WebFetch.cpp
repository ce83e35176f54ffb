#include "engine/platform/WebFetch.h"

#include <algorithm>
#include <chrono>
#include <curl/curl.h>
#include <fmt/format.h>
#include <utility>

#include "engine/base/Letters.h"
#include "engine/platform/Files.h"
#include "engine/platform/Listener.h"
#include "engine/platform/SaveLater.h"
#include "engine/platform/Url.h"

namespace engine {

namespace {

constexpr double kSlowestLine = 10'000;  // bytes a second

struct ListEnd {
  void operator()(curl_slist* list) const { curl_slist_free_all(list); }
};
using HeaderList = std::unique_ptr<curl_slist, ListEnd>;

// What runs all transfers. It keeps connections open between them, and lives as long as anybody uses it.
struct Runner {
  Runner() : multi(curl_multi_init()) { curl_multi_setopt(multi, CURLMOPT_MAX_HOST_CONNECTIONS, 6L); }
  ~Runner() { curl_multi_cleanup(multi); }
  CURLM* multi;
  int rounds = 0;
};
std::shared_ptr<Runner> GetRunner() {
  static const auto runner = (curl_global_init(CURL_GLOBAL_DEFAULT), std::make_shared<Runner>());
  return runner;
}

}  // namespace

bool LessIgnoringCase::operator()(std::string_view a, std::string_view b) const {
  auto lower = [](char letter) { return ToLower(letter); };
  return std::ranges::lexicographical_compare(a, b, {}, lower, lower);
}

struct WebFetch::Transfer {
  explicit Transfer(Request asked) : request(std::move(asked)) {
    curl_easy_setopt(easy, CURLOPT_PRIVATE, this);
    curl_easy_setopt(easy, CURLOPT_URL, request.url.c_str());
    curl_easy_setopt(easy, CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(easy, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(easy, CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(easy, CURLOPT_MAXREDIRS, 10L);
    curl_easy_setopt(easy, CURLOPT_HTTP_VERSION, CURL_HTTP_VERSION_1_1);  // later ones send no reason with the status
    curl_easy_setopt(easy, CURLOPT_ACCEPT_ENCODING, "");                  // whatever can be unpacked
    curl_easy_setopt(easy, CURLOPT_NOSIGNAL, 1L);
    // A server may take its time, but one that has gone without a word must not be waited for until the program ends.
    curl_easy_setopt(easy, CURLOPT_CONNECTTIMEOUT, std::min(30L, long(request.patience)));
    curl_easy_setopt(easy, CURLOPT_LOW_SPEED_LIMIT, 1L);
    curl_easy_setopt(easy, CURLOPT_LOW_SPEED_TIME, long(request.patience));
    curl_easy_setopt(easy, CURLOPT_ERRORBUFFER, reason);
    if (IsOnThisMachine(request.url)) {
      curl_easy_setopt(easy, CURLOPT_NOPROXY, "*");
      curl_easy_setopt(easy, CURLOPT_PREREQFUNCTION, &LookWhoIsThere);
      curl_easy_setopt(easy, CURLOPT_PREREQDATA, this);
    }
    if (request.body) {
      curl_easy_setopt(easy, CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(request.body->size()));
      curl_easy_setopt(easy, CURLOPT_POSTFIELDS, request.body->data());
      AddHeader("Expect:");  // a first question whether the body is welcome would cost a second
    }
    for (auto& [name, value] : request.headers) AddHeader(value.empty() ? name + ";" : name + ": " + value);
    curl_easy_setopt(easy, CURLOPT_HTTPHEADER, headerList.get());
    curl_easy_setopt(easy, CURLOPT_HEADERFUNCTION, &TakeHeader);
    curl_easy_setopt(easy, CURLOPT_HEADERDATA, this);
    curl_easy_setopt(easy, CURLOPT_WRITEFUNCTION, &TakeBody);
    curl_easy_setopt(easy, CURLOPT_WRITEDATA, this);
    try {
      if (!request.saveTo.empty()) saver.emplace(request.saveTo);
      Begin();
    } catch (const FileError& problem) {
      error = problem.what();
      done = true;
    }
  }
  ~Transfer() {
    curl_multi_remove_handle(runner->multi, easy);
    curl_easy_cleanup(easy);
  }

  // What was saved before is on the disk before anybody hears of it.
  bool Begin() {
    if (hasBegun) return true;
    if (saved.valid() && saved.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return false;
    curl_multi_add_handle(runner->multi, easy);
    return hasBegun = true;
  }

  // Whether the reply drips. A slow line may take its time, as long as it brings something for it.
  bool IsTooLate() {
    const auto now = std::chrono::steady_clock::now();
    if (!asked) {
      long size = 0;  // 0 while it still waits for a connection
      curl_easy_getinfo(easy, CURLINFO_REQUEST_SIZE, &size);
      if (size > 0) asked = now;
    }
    return asked &&
           std::chrono::duration<double>(now - *asked).count() > request.patience + double(received) / kSlowestLine;
  }

  void AddHeader(std::string line) {
    std::erase_if(line, [](char c) { return c == '\r' || c == '\n'; });  // a value must not begin headers of its own
    headerList.reset(curl_slist_append(headerList.release(), line.c_str()));
  }

  // Once there is a connection, and before anything is said.
  static int LookWhoIsThere(void* transfer, char*, char*, int port, int) {
    if (MayReach(port)) return CURL_PREREQFUNC_OK;
    static_cast<Transfer*>(transfer)->failure = fmt::format("At port {} listens somebody else", port);
    return CURL_PREREQFUNC_ABORT;
  }

  static std::size_t TakeHeader(char* bytes, std::size_t, std::size_t size, void* transfer) {
    auto& headers = static_cast<Transfer*>(transfer)->arriving;
    std::string_view line(bytes, size);
    while (line.ends_with('\r') || line.ends_with('\n')) line.remove_suffix(1);
    if (line.starts_with("HTTP/")) {
      headers.clear();  // those of a redirection don't count
      headers["STATUS"] = line;
    } else if (auto colon = line.find(':'); colon != line.npos) {
      std::string_view value = line.substr(colon + 1);
      value.remove_prefix(std::min(value.find_first_not_of(" \t"), value.size()));
      auto& all = headers[std::string(line.substr(0, colon))];
      all += (all.empty() ? "" : ",") + std::string(value);
    }
    return size;
  }

  static std::size_t TakeBody(char* bytes, std::size_t, std::size_t size, void* transfer) {
    auto& self = *static_cast<Transfer*>(transfer);
    self.received += std::int64_t(size);
    if (self.received > self.request.largestBody) {
      self.failure = fmt::format("The reply is longer than {} bytes", self.request.largestBody);
      return 0;
    }
    long status = 0;
    curl_easy_getinfo(self.easy, CURLINFO_RESPONSE_CODE, &status);
    if (!self.saver || status >= 400) {
      self.body.append(bytes, size);
      return size;
    }
    try {
      self.saver->Write({bytes, size});
      return size;
    } catch (const FileError& error) {
      self.failure = error.what();
      return 0;
    }
  }

  static void RunAll(CURLM* multi) {
    int count = 0;
    curl_multi_perform(multi, &count);
    while (CURLMsg* message = curl_multi_info_read(multi, &count)) {
      if (message->msg != CURLMSG_DONE) continue;
      char* transfer = nullptr;
      curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &transfer);
      reinterpret_cast<Transfer*>(transfer)->Finish(message->data.result);
    }
  }

  void Finish(CURLcode result) {
    done = true;
    headers = std::move(arriving);
    long status = 0;
    curl_easy_getinfo(easy, CURLINFO_RESPONSE_CODE, &status);
    if (result != CURLE_OK) {
      error = !failure.empty() ? failure : *reason ? reason : curl_easy_strerror(result);
    } else if (status >= 400) {
      auto line = headers["STATUS"];  // "HTTP/1.1 404 Not Found"
      error = line.substr(std::min(line.find(' ') + 1, line.size()));
    } else if (saver) {
      try {
        saver->CommitUnflushed();
      } catch (const FileError& problem) {
        error = problem.what();
      }
    }
    saver.reset();
  }

  Request request;
  std::shared_ptr<Runner> runner = GetRunner();
  int roundSeen = runner->rounds;
  CURL* easy = curl_easy_init();
  std::shared_future<bool> saved = GetLastSave();
  bool hasBegun = false;
  std::optional<std::chrono::steady_clock::time_point> asked;
  HeaderList headerList;
  std::optional<FileSaver> saver;
  char reason[CURL_ERROR_SIZE] = "";
  std::string failure;  // why we ended the transfer ourselves
  Headers arriving;
  std::int64_t received = 0;

  bool done = false;
  std::optional<std::string> error;
  std::string body;
  Headers headers;
};

WebFetch::WebFetch(Request request) : m_transfer(std::make_unique<Transfer>(std::move(request))) {}
WebFetch::~WebFetch() = default;

bool WebFetch::IsDone() {
  if (m_transfer->done) return true;
  if (!m_transfer->Begin()) return false;
  // Everybody asks once a frame, and whoever asks twice since the last round begins the next. So many fetches cost a
  // frame no more than one round.
  auto& runner = *m_transfer->runner;
  if (std::exchange(m_transfer->roundSeen, runner.rounds) == runner.rounds) {
    m_transfer->roundSeen = ++runner.rounds;
    Transfer::RunAll(runner.multi);
  }
  if (!m_transfer->done && m_transfer->IsTooLate()) {
    curl_multi_remove_handle(runner.multi, m_transfer->easy);
    m_transfer->Finish(CURLE_OPERATION_TIMEDOUT);
  }
  return m_transfer->done;
}

const std::optional<std::string>& WebFetch::Error() const { return m_transfer->error; }

const std::string& WebFetch::Body() const {
  static const std::string kNone;
  return m_transfer->done ? m_transfer->body : kNone;
}

const WebFetch::Headers& WebFetch::ReplyHeaders() const { return m_transfer->headers; }
const std::string& WebFetch::Url() const { return m_transfer->request.url; }

float WebFetch::Progress() const {
  if (m_transfer->done) return m_transfer->error ? 0.f : 1.f;
  curl_off_t total = 0, now = 0;
  curl_easy_getinfo(m_transfer->easy, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &total);
  curl_easy_getinfo(m_transfer->easy, CURLINFO_SIZE_DOWNLOAD_T, &now);
  return total > 0 ? std::min(1.f, float(now) / float(total)) : 0.f;
}

std::int64_t WebFetch::BytesReceived() const { return m_transfer->received; }

}  // namespace engine
