// Fills pages beside the game's thread, with a context of its own that shares them with the card's. Where software
// draws, a new page takes longer than a frame: the system has to find its memory.
#pragma once
#include <future>
#include <mutex>
#include <system_error>
#include <type_traits>

struct SDL_Window;

namespace engine {

class PageMaker {
 public:
  PageMaker();  // while the card's context is the current one
  ~PageMaker();
  PageMaker(const PageMaker&) = delete;

  // What it makes can be drawn once the answer has come, which is to be awaited before this ends. Without a thread, it
  // is made by whoever waits for it.
  template <class Make>
  std::future<std::invoke_result_t<Make>> Run(Make make) {
    try {
      return std::async(std::launch::async, [this, make] {
        std::lock_guard lock(m_mutex);
        Context context(*this);
        return make();
      });
    } catch (const std::system_error&) {
      return std::async(std::launch::deferred, std::move(make));
    }
  }

 private:
  // Makes it the thread's own for a while.
  struct Context {
    explicit Context(const PageMaker& maker);
    ~Context();
  };
  SDL_Window* m_window = nullptr;  // nobody sees it: a context needs one
  void* m_context = nullptr;
  std::mutex m_mutex;
};

}  // namespace engine
