// Work that has to wait, written from top to bottom:
//
//   Routine Blink(engine::Handle<Lamp> lamp) {
//     lamp->Light();
//     co_await NextFrame{};
//     lamp->Darken();
//   }
//
// Nothing runs before the first step. Arguments are taken by value, since the caller is gone by then; for the same
// reason a lambda that captures anything may not be a routine.
#pragma once
#include <coroutine>
#include <exception>
#include <utility>

using NextFrame = std::suspend_always;

class Routine {
 public:
  struct promise_type {
    std::exception_ptr error;
    Routine get_return_object() { return Routine(std::coroutine_handle<promise_type>::from_promise(*this)); }
    std::suspend_always initial_suspend() noexcept { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception() { error = std::current_exception(); }
  };

  Routine() = default;  // one that has ended
  Routine(Routine&& other) noexcept : m_frame(std::exchange(other.m_frame, nullptr)) {}
  Routine& operator=(Routine&& other) noexcept {
    std::swap(m_frame, other.m_frame);
    return *this;
  }
  ~Routine() {
    if (m_frame) m_frame.destroy();
  }

  // Runs up to the next pause. False once the routine has ended; what it throws reaches the caller.
  bool Step() {
    if (!m_frame || m_frame.done()) return false;
    m_frame.resume();
    if (auto error = std::exchange(m_frame.promise().error, nullptr)) std::rethrow_exception(error);
    return !m_frame.done();
  }

 private:
  explicit Routine(std::coroutine_handle<promise_type> frame) : m_frame(frame) {}
  std::coroutine_handle<promise_type> m_frame;
};
