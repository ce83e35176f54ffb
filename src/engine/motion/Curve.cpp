#include "engine/motion/Curve.h"

#include <iterator>
#include <map>
#include <sstream>
#include <stdexcept>

#include "engine/base/Text.h"
#include "engine/scene/SceneText.h"

namespace engine {
namespace {

// One parabola, shifted and raised for each smaller bounce; the pieces meet at 1. At 0.5 the
// second one gives 7.5625 * 0.0455 * 0.0455 + 0.75, about 0.766.
float Bounce(float x) {
  constexpr float kStep = 1 / 2.75f;
  float landing = x < kStep ? 0 : x < 2 * kStep ? 1.5f : x < 2.5f * kStep ? 2.25f : 2.625f;
  float height = x < kStep ? 0 : x < 2 * kStep ? 0.75f : x < 2.5f * kStep ? 0.9375f : 0.984375f;
  x -= landing * kStep;
  return 7.5625f * x * x + height;
}

const std::map<std::string, Ease, std::less<>> kEases = {
    {"linear", [](float x) { return x; }},
    {"in", [](float x) { return x * x; }},
    {"out", [](float x) { return x * (2 - x); }},
    {"back", [](float x) { return 1 + (x - 1) * (x - 1) * (2.7f * (x - 1) + 1.7f); }},
    {"pull", [](float x) { return x * x * (2.7f * x - 1.7f); }},
    {"bounce", Bounce},
    {"hold", Hold},
};

}  // namespace

float Hold(float share) { return share < 1 ? 0 : 1; }

std::vector<KeyWords> ParseKeys(const std::vector<std::string>& words) {
  std::vector<KeyWords> keys;
  Ease gentle = [](float x) { return x * x * (3 - 2 * x); };
  Ease ease = nullptr;
  for (auto& word : words) {
    if (auto found = kEases.find(word); found != kEases.end()) {
      if (ease) throw std::invalid_argument("\"" + word + "\" follows another way to a value");
      ease = found->second;
      continue;
    }
    // The last @ parts value and place; only the first key may leave the place out, and then
    // stands at 0.
    auto sign = word.rfind('@');
    KeyWords key{word.substr(0, sign), 0, std::exchange(ease, nullptr)};
    if (sign != std::string::npos) {
      const auto at = ReadNumber<float>(std::string_view(word).substr(sign + 1));
      if (!at) throw std::invalid_argument("\"" + word + "\" doesn't say where it is reached");
      key.at = *at;
    } else if (!keys.empty()) {
      throw std::invalid_argument("\"" + word + "\" needs to say where it is reached, such as " + word + "@0.5");
    }
    // Places must rise strictly, or the share of the way between two keys would be divided by
    // zero.
    if (key.at < 0 || (!keys.empty() && key.at <= keys.back().at)) {
      throw std::invalid_argument("\"" + word + "\" comes before its turn");
    }
    if (!key.ease) key.ease = gentle;
    keys.push_back(std::move(key));
  }
  // A way that is still waiting here leads to no value.
  if (ease) throw std::invalid_argument("a value is missing at the end");
  if (keys.empty()) throw std::invalid_argument("it has no values");
  return keys;
}

std::vector<KeyWords> ParseKeys(const std::string& text) {
  std::istringstream in(text);
  return ParseKeys(std::vector<std::string>(std::istream_iterator<std::string>(in), {}));
}

}  // namespace engine
