// Texts that name something: Ref<RDMode> is the reference of a mode, Ref<RDPrizeWheel, RDFiftyFifty> that of either
// kind, Ref<Art> a picture, Ref<Prefab> a template, Ref<Sound> a sound event. An empty one names nothing.
//
// To the game they are plain texts. The step that joins the tables hands its notes to the reader and so learns, without
// a list of its own, what every record refers to.
#pragma once
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/base/Record.h"
#include "refdata/records/Tables.h"

template <class... Records>
struct Ref : std::string {
  using std::string::string;
  Ref() = default;
  Ref(std::string text) : std::string(std::move(text)) {}
};
template <class... Records>
using Refs = std::vector<Ref<Records...>>;

struct Art;
struct Prefab;
struct Sound;
template <>
inline constexpr std::string_view kRecordName<Art> = "Art";
template <>
inline constexpr std::string_view kRecordName<Prefab> = "Prefab";
template <>
inline constexpr std::string_view kRecordName<Sound> = "Sound";

class ReferenceNotes {
 public:
  virtual ~ReferenceNotes() = default;
  // The text stands at `where` in the record and names one of these kinds.
  virtual void Note(std::string where, std::string_view reference, std::vector<std::string_view> kinds) = 0;
};

template <class... Records>
struct engine::JsonCodec<Ref<Records...>> {
  static void Read(JsonIn& in, Ref<Records...>& out) {
    JsonCodec<std::string>::Read(in, out);
    if (in.context && !out.empty())
      static_cast<ReferenceNotes*>(in.context)->Note(in.Where(), out, {kRecordName<Records>...});
  }
  static void Write(std::string& out, const Ref<Records...>& value) { WriteJsonText(out, value); }
};
