// One POST of JSON, watched frame by frame.
#pragma once
#include <functional>
#include <optional>
#include <string>

#include "engine/base/Living.h"
#include "engine/platform/WebFetch.h"

struct PostResult {
  bool timedOut = false;
  std::optional<std::string> error;  // none when it was delivered
  std::string reply;
};

struct PostRequest {
  std::string url;
  engine::OrderedMap<std::string, std::string> headers;
  std::string body;
  float timeout;                         // seconds of frame time; then the request is given up
  engine::Handle<engine::Living> owner;  // once it is gone, nobody hears of the result
  std::function<void(const PostResult&)> onDone;
};
using PostSend = std::function<void(PostRequest)>;

void Post(PostRequest request);
