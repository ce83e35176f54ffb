/*
 * Starts a web request and leaves a coroutine to watch it, so the caller never blocks and hears of
 * the outcome through onDone.
 */
#include "analytics/delivery/Post.h"

#include "core/VexoSubroutineController.h"
#include "engine/scene/World.h"

namespace {

// Takes its arguments by value because the coroutine lives on after Post has returned. On either
// way out it calls onDone once.
Routine Watch(std::shared_ptr<engine::WebFetch> fetch, float timeout, std::function<void(const PostResult&)> onDone) {
  // IsDone is tested before the time is added, so an answer that is there when the deadline would
  // fall still counts as an answer.
  for (float waited = 0; !fetch->IsDone(); co_await NextFrame{}) {
    waited += engine::World::Get().GetFrameTime();
    if (waited >= timeout) {
      onDone({.timedOut = true});
      co_return;
    }
  }
  onDone({.error = fetch->Error(), .reply = fetch->Body()});
}

}  // namespace

void Post(PostRequest request) {
  auto fetch = std::make_shared<engine::WebFetch>(
      engine::WebFetch::Request{.url = request.url, .body = std::move(request.body), .headers = request.headers});
  VexoSubroutineController::StartCoroutine(Watch(std::move(fetch), request.timeout, std::move(request.onDone)),
                                           request.owner);
}
