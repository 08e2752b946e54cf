#pragma once

#include <concepts>
#include <memory>
#include <string>

#include "engine/engine.h"
#include "foundation/json/json.h"

namespace engine {

// A message as it was when it was stored: later changes of what it refers to don't reach it. Copies share it, however
// often it is saved and in however many places it stands.
template <std::derived_from<Object> T>
class Stored {
 public:
  Stored() = default;
  // Keeps its JSON text.
  Stored(const T& message) : kept(std::make_shared<Kept>(Kept{.text = JSON::ToJSON(message)})) {}
  // Keeps a message that nothing will change, such as a state made of snapshots. Most of those are replaced before any
  // file is written, and never become text.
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
  // Makes the message anew.
  std::shared_ptr<T> Read() const { return JSON::Parse<std::shared_ptr<T>>(Text()); }

  // Whether one is a copy of the other.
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
