// How a service reaches the web: it is handed this call when it is made, and hands over one request at a time.
#pragma once
#include <functional>
#include <memory>

struct WebRequest;
using WebSend = std::function<void(std::shared_ptr<WebRequest>)>;
