// Does something on a thread of its own. Where the system has none left, it is done at once: a moment's wait costs less
// than the step of the game that asked for it.
//
//   std::future<Picture> coming = RunBeside([path] { return ReadPicture(path); });
#pragma once
#include <future>
#include <system_error>
#include <type_traits>

namespace engine {

template <class Work>
std::future<std::invoke_result_t<Work>> RunBeside(Work work) {
  try {
    return std::async(std::launch::async, work);
  } catch (const std::system_error&) {
    std::packaged_task<std::invoke_result_t<Work>()> task(std::move(work));
    task();
    return task.get_future();
  }
}

}  // namespace engine
