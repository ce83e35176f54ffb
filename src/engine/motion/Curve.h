// A value that changes from key to key along a way: over the time of a clip, a particle's life, the length of a line.
// In files a curve is a text: a value, where it is reached, and between two of them how it gets there.
//
//   size="0 out 1@0.2 1@0.8 in 0@1"          from nothing to full size, slower towards the end, and back at last
//   tint="#FFFFFF #FFFFFF00@1"
//
// The ways are linear, in (ever faster), out (ever slower), back (beyond the goal and back to it), pull (back first),
// bounce and hold (at the end, at once). Without a word it starts and ends gently.
#pragma once
#include <algorithm>
#include <stdexcept>
#include <string>
#include <vector>

#include "engine/scene/Geometry.h"
#include "engine/scene/SceneText.h"

namespace engine {

using Ease = float (*)(float);  // both from 0 to 1; on the way it may leave that range

struct KeyWords {
  std::string value;
  float at = 0;
  Ease ease = nullptr;  // from the key before to this one
};
// Throws std::invalid_argument, which says what is wrong.
std::vector<KeyWords> ParseKeys(const std::vector<std::string>& words);
std::vector<KeyWords> ParseKeys(const std::string& text);
float Hold(float share);

template <class T>
class Curve {
 public:
  struct Key {
    T value;
    float at = 0;
    Ease ease = nullptr;
  };
  Curve() = default;
  Curve(T constant) : m_keys{{std::move(constant)}} {}
  explicit Curve(std::vector<Key> keys) : m_keys(std::move(keys)) {}

  // Before its first key and after its last one a curve stands still.
  T At(float position) const {
    auto next = std::ranges::upper_bound(m_keys, position, {}, &Key::at);
    if (next == m_keys.begin()) return next == m_keys.end() ? T{} : next->value;
    auto& before = *std::prev(next);
    if (next == m_keys.end()) return before.value;
    return Lerp(before.value, next->value, next->ease((position - before.at) / (next->at - before.at)));
  }
  const std::vector<Key>& GetKeys() const { return m_keys; }

 private:
  std::vector<Key> m_keys;
};

using AnimationCurve = Curve<float>;
using ColorGradient = Curve<Color>;

template <class T>
struct JsonCodec<Curve<T>> {
  static void Read(JsonIn& in, Curve<T>& out) {  // a lone number needs no quotes
    std::vector<typename Curve<T>::Key> keys;
    try {
      for (auto& [value, at, ease] : ParseKeys(in.IsText() ? in.Text() : std::to_string(in.Real())))
        keys.push_back({FromJson<T>(WordToJson(value), JsonIn::Strict), at, ease});
    } catch (const std::invalid_argument& error) {
      in.Fail(error.what());
    }
    out = Curve<T>(std::move(keys));
  }
};

}  // namespace engine
