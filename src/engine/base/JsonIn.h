// Reads a JSON text piece by piece: every value is either taken once or skipped. What doesn't fit is refused with the
// place where it stands ("stages[3].bets: expected a list").
#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>

namespace engine {

struct JsonError : std::runtime_error {
  using std::runtime_error::runtime_error;
};

class JsonIn {
 public:
  // Lenient takes "5" for a number and 5 for a text, as services write them; Strict is for files of our own.
  enum Mode { Lenient, Strict };

  explicit JsonIn(std::string text, Mode mode = Lenient);
  ~JsonIn();
  JsonIn(JsonIn&&) noexcept;

  bool TakeNull();  // takes the value only when it is null
  bool IsText() const;
  bool IsNumber() const;
  bool IsWhole() const;  // a number without a fraction that fits 64 bits
  bool IsBool() const;
  bool IsArray() const;
  bool IsObject() const;

  bool Bool();
  std::int64_t Integer(std::int64_t min = INT64_MIN, std::int64_t max = INT64_MAX);
  double Real();
  std::string Text();

  std::size_t BeginArray();  // the number of its elements
  bool NextElement();
  void BeginObject();
  bool NextMember(std::string_view& key);

  // Skips a value that `read` refuses, and answers why. A strict text is refused with it.
  std::optional<std::string> TakeOrSkip(const std::function<void()>& read);

  bool IsStrict() const;
  std::string Where() const;
  [[noreturn]] void Fail(std::string_view what) const;

  // What the readers of the values need to know beside the text, such as the folder a scene's references start from.
  void* context = nullptr;

 private:
  struct Impl;
  std::unique_ptr<Impl> m_impl;
};

}  // namespace engine
