#pragma once

#include <concepts>
#include <memory>
#include <string>

#include "engine/engine.h"
#include "foundation/json/json.h"

namespace engine {

// A message as it was when it was stored: later changes of what it refers to don't reach it. It is kept as its JSON
// text, which is written once, however often the message is saved and in however many places it stands.
template <std::derived_from<Object> T>
class Stored {
 public:
  Stored() = default;
  Stored(const T& message) : text(std::make_shared<const std::string>(JSON::ToJSON(message))) {}

  // False when nothing is stored.
  explicit operator bool() const { return text != nullptr; }
  const std::string& Text() const { return *text; }
  // Makes the message anew.
  std::shared_ptr<T> Read() const { return JSON::Parse<std::shared_ptr<T>>(*text); }

 private:
  std::shared_ptr<const std::string> text;
};

}  // namespace engine

template <class T>
struct foundation::Json<engine::Stored<T>> {
  static bool IsAbsent(const engine::Stored<T>& stored) { return !stored; }
  static void Write(JsonWriter& writer, const engine::Stored<T>& stored) {
    if (stored) {
      writer.Json(stored.Text());
    } else {
      writer.Null();
    }
  }
  static void Read(JsonReader& reader, engine::Stored<T>& stored) {
    std::shared_ptr<T> message;
    Json<std::shared_ptr<T>>::Read(reader, message);
    stored = message ? engine::Stored<T>(*message) : engine::Stored<T>();
  }
};
