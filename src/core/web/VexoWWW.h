// One running fetch of the web layer, and the place where a test can put outcomes instead of fetches.
#pragma once
#include <deque>
#include <memory>
#include <optional>
#include <string>

#include "engine/platform/WebFetch.h"

class VexoWWW {
 public:
  using Headers = engine::OrderedMap<std::string, std::string>;
  // A GET without a body, a POST with one.
  VexoWWW(const std::string& url, const std::optional<std::string>& body, const Headers& headers, int patience = 60);

  std::string text() const;  // complains when it is asked too early
  std::string GetBytes() const;
  std::optional<std::string> error() const;
  bool isDone() const;
  const engine::WebFetch::Headers* responseHeaders() const;  // none until it is done
  void Dispose() { Www.reset(); }

  const std::string requestID;

 private:
  std::unique_ptr<engine::WebFetch> Www;
};

enum class MockResult { SUCCESS = 0, FAILURE = 1 };

// What a request waits for: a fetch, or a canned outcome while there is one in the queue.
struct WwwWrapper {
  static std::deque<MockResult> NextResults;

  bool IsDone() const { return mockResult || Www->isDone(); }
  bool IsSuccess() const { return mockResult ? *mockResult == MockResult::SUCCESS : !Www->error(); }
  std::string status() const;  // "200"

  std::shared_ptr<VexoWWW> Www;
  std::optional<MockResult> mockResult;
};
