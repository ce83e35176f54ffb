// What the player's hand does: pointer, keys, typed text. The window's back end and tests put events in, in the order
// in which they happen; they take effect in the next frame's input stage, one after the other.
//
//   Input::Get().PointerDown({960, 540});   // a click: down and up at one place
//   Input::Get().PointerUp({960, 540});
//   world.Step(0.02f);
#pragma once
#include <deque>
#include <functional>
#include <optional>
#include <string>

#include "engine/scene/Geometry.h"

namespace engine {

// Escape and a phone's back key are one. Those with Word go by words: arrows, backspace and delete while Ctrl is held.
enum class Key {
  Back,
  Enter,
  Tab,
  Left,
  Right,
  Up,
  Down,
  Home,
  End,
  Backspace,
  Delete,
  WordLeft,
  WordRight,
  WordBackspace,
  WordDelete,
  SelectAll,
  Copy,
  Cut,
  Paste
};

struct InputEvent {
  enum Kind { Move, Down, Up, Leave, Wheel, KeyDown, Text };
  Kind kind;
  Vec2 point;  // in pixels of the drawn picture, from its lower left corner; for Wheel the notches, up being positive
  Key key{};
  bool shift = false;
  std::string text{};
};

class Input {
 public:
  static Input& Get() {
    static Input input;
    return input;
  }

  // ---------- for the back end and for tests
  void PointerMove(Vec2 point) { Put({InputEvent::Move, point}); }
  void PointerDown(Vec2 point) { Put({InputEvent::Down, point}); }  // a finger, or the left button
  void PointerUp(Vec2 point) { Put({InputEvent::Up, point}); }
  void PointerLeave() { Put({InputEvent::Leave, {}}); }  // the mouse left the window, or the finger was taken away
  void Wheel(Vec2 notches) { Put({InputEvent::Wheel, notches}); }
  void KeyDown(Key key, bool shift = false) { Put({InputEvent::KeyDown, {}, key, shift}); }  // again while it is held
  void Type(std::string text) { Put({InputEvent::Text, {}, {}, false, std::move(text)}); }   // UTF-8, as it is to stand

  // ---------- for the game, as of this frame
  Vec2 GetPointer() const { return m_pointer; }
  int GetTouchCount() const { return m_touches; }  // a held mouse button is one
  bool WentBackDown() const { return m_backDown; }

  // ---------- a text field asks for the keyboard; the back end follows
  bool IsTyping() const { return m_typing; }
  void SetTyping(bool typing) { m_typing = typing; }

  // The back end puts the system's clipboard here; without one, texts stay within the game.
  struct Clipboard {
    std::function<std::string()> read;
    std::function<void(const std::string&)> write;
  };
  void SetClipboard(Clipboard clipboard) { m_clipboard = std::move(clipboard); }
  std::string GetClipboardText() const { return m_clipboard.read ? m_clipboard.read() : m_copied; }
  void SetClipboardText(const std::string& text) {
    m_copied = text;
    if (m_clipboard.write) m_clipboard.write(text);
  }

  // ---------- for the one who hands the events out
  void BeginFrame() { m_backDown = false; }
  void UseBack() { m_backDown = false; }  // it closed a list or a keyboard, and is nobody else's
  std::optional<InputEvent> Take() {
    if (m_events.empty()) return {};
    InputEvent event = std::move(m_events.front());
    m_events.pop_front();
    if (event.kind <= InputEvent::Up) m_pointer = event.point;
    if (event.kind == InputEvent::Down) m_touches = 1;
    if (event.kind == InputEvent::Up || event.kind == InputEvent::Leave) m_touches = 0;
    if (event.kind == InputEvent::KeyDown && event.key == Key::Back) m_backDown = true;
    return event;
  }
  void Reset() { *this = Input(); }

 private:
  void Put(InputEvent event) { m_events.push_back(std::move(event)); }
  std::deque<InputEvent> m_events;
  Vec2 m_pointer;
  int m_touches = 0;
  bool m_backDown = false, m_typing = false;
  Clipboard m_clipboard;
  std::string m_copied;
};

}  // namespace engine
