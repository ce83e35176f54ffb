// References that outlive what they point to.
//
// Scene objects, components and services derive from Living. Whoever doesn't own one holds a Handle, which reads as
// absent from the moment its object is gone. A callback that may come late is made with Bind and then does nothing.
#pragma once
#include <cstdint>
#include <stdexcept>
#include <type_traits>
#include <utility>

namespace engine {

// Raised by the use of an absent reference; the nearest guard logs it.
struct AbsentError : std::runtime_error {
  AbsentError() : std::runtime_error("used a reference to something that is gone") {}
};

class Living {
 public:
  Living(const Living&) = delete;
  Living& operator=(const Living&) = delete;

 protected:
  Living() = default;
  virtual ~Living() { EndLife(); }

  // From now on every handle reads as absent, although the memory may live on until the frame is over.
  void EndLife() {
    m_gone = true;
    if (m_anchor) m_anchor->living = nullptr;
  }

 private:
  template <class T>
  friend class Handle;
  // What handles share; it stays until the last of them is gone. One thread runs the game, so plain counting will do.
  struct Anchor {
    Living* living;
    std::uint32_t handles = 0;
  };
  struct AnchorOwner {
    Anchor* anchor = nullptr;
    ~AnchorOwner() {
      if (anchor && --anchor->handles == 0) delete anchor;
    }
    Anchor* operator->() const { return anchor; }
    explicit operator bool() const { return anchor; }
  };
  Anchor* GetAnchor() {
    if (!m_anchor) m_anchor.anchor = new Anchor{m_gone ? nullptr : this, 1};
    return m_anchor.anchor;
  }
  AnchorOwner m_anchor;
  bool m_gone = false;
};

template <class T>
class Handle {
 public:
  Handle() = default;
  Handle(std::nullptr_t) {}
  Handle(T* object) : m_anchor(object ? AnchorOf(object) : nullptr) { Take(); }
  Handle(const Handle& other) : m_anchor(other.m_anchor) { Take(); }
  Handle(Handle&& other) noexcept : m_anchor(std::exchange(other.m_anchor, nullptr)) {}
  template <class U, class = std::enable_if_t<std::is_convertible_v<U*, T*>>>
  Handle(const Handle<U>& other) : Handle(static_cast<T*>(other.Get())) {}
  ~Handle() { Drop(); }
  Handle& operator=(Handle other) noexcept {
    std::swap(m_anchor, other.m_anchor);
    return *this;
  }

  T* Get() const { return m_anchor && m_anchor->living ? static_cast<T*>(m_anchor->living) : nullptr; }
  explicit operator bool() const { return m_anchor && m_anchor->living; }
  T* operator->() const {
    if (T* object = Get()) return object;
    throw AbsentError();
  }
  T& operator*() const { return *operator->(); }
  friend bool operator==(const Handle& a, const Handle& b) { return a.Get() == b.Get(); }
  friend bool operator==(const Handle& a, const T* b) { return a.Get() == b; }

 private:
  static Living::Anchor* AnchorOf(T* object) {
    return const_cast<std::remove_const_t<T>*>(object)->Living::GetAnchor();
  }
  void Take() {
    if (m_anchor) ++m_anchor->handles;
  }
  void Drop() {
    if (m_anchor && --m_anchor->handles == 0) delete m_anchor;
  }
  Living::Anchor* m_anchor = nullptr;
};

// Binds a call to its owner: once the owner is gone, the call does nothing.
template <class Owner, class Call>
auto Bind(Owner* owner, Call call) {
  return [handle = Handle<Owner>(owner), call = std::move(call)](auto&&... arguments) mutable {
    if (handle) call(std::forward<decltype(arguments)>(arguments)...);
  };
}

}  // namespace engine
