/*
 * Polls the future with a zero wait, so no frame blocks, then calls back.
 */
#include "core/ReadBeside.h"

#include <chrono>

Routine CallOnceRead(std::shared_future<bool> isRead, std::function<void()> callback) {
  while (isRead.wait_for(std::chrono::seconds(0)) != std::future_status::ready) co_await NextFrame{};
  callback();
}
