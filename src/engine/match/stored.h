#pragma once

#include <concepts>
#include <memory>
#include <string>

#include "engine/engine.h"
#include "foundation/json/json.h"

namespace engine {

// A message as it was when it was stored: later changes to the objects that it refers to have no effect on it. Copies
// of a Stored share the message, so it takes up memory only once.
template <std::derived_from<Object> T>
class Stored {
 public:
  Stored() = default;
  // Keeps the JSON text of the message.
  Stored(const T& message) : kept(std::make_shared<Kept>(Kept{.text = JSON::ToJSON(message)})) {}
  // Keeps the message itself instead of its text. Nobody may change the message after that. This saves time with states
  // of the game: most of them are replaced before a file is written, and never have to be turned into text.
  static Stored Frozen(std::shared_ptr<const T> message) {
    Stored stored;
    stored.kept = std::make_shared<Kept>(Kept{.message = std::move(message)});
    return stored;
  }

  // False when nothing is stored.
  explicit operator bool() const { return kept != nullptr; }
  const std::string& Text() const {
    if (kept->text.empty()) kept->text = JSON::ToJSON(*kept->message);
    return kept->text;
  }
  // Returns a new message, made from the stored text.
  std::shared_ptr<T> Read() const { return JSON::Parse<std::shared_ptr<T>>(Text()); }

  // Whether both share one message, as only copies do.
  friend bool operator==(const Stored&, const Stored&) = default;

 private:
  friend struct Json<Stored>;
  struct Kept {
    std::shared_ptr<const T> message;
    std::string text;
  };
  std::shared_ptr<Kept> kept;
};

}  // namespace engine

template <class T>
struct foundation::Json<engine::Stored<T>> {
  static bool IsAbsent(const engine::Stored<T>& stored) { return !stored; }
  static void Write(JsonWriter& writer, const engine::Stored<T>& stored) {
    if (!stored) {
      writer.Null();
    } else if (stored.kept->text.empty()) {
      Json<T>::Write(writer, *stored.kept->message);
    } else {
      writer.Json(stored.kept->text);
    }
  }
  static void Read(JsonReader& reader, engine::Stored<T>& stored) {
    std::shared_ptr<T> message;
    Json<std::shared_ptr<T>>::Read(reader, message);
    stored = message ? engine::Stored<T>(*message) : engine::Stored<T>();
  }
};
