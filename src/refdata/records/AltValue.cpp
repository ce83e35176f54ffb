#include "refdata/records/AltValue.h"

#include "engine/base/JsonValue.h"

void engine::JsonCodec<JsonTextValue>::Read(JsonIn& in, JsonTextValue& out) {
  JsonValue value;
  ReadJson(in, value);
  out.text = JsonText(value);
}

JSON_FIELDS(RDAltValue, args, trigger, attribute, value)
