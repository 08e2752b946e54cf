#pragma once

#include <cstddef>
#include <exception>
#include <string_view>
#include <typeinfo>
#include <utility>
#include <vector>

#include "foundation/json/json.h"
#include "runtime/log.h"
#include "runtime/type_name.h"

namespace foundation {

// Calls `readItem` for each item of the next array. If `readItem` throws, logs a warning that begins with `what`, and
// skips the item. So a faulty item that a service keeps sending doesn't hide all others. Throws if the next value isn't
// an array.
//
// To find the line of a fault, all of the text before it is searched, which is slow. So after too many faults, the rest
// of the array is skipped.
template <class ReadItem>
void ReadSoundItems(JsonReader& reader, std::string_view what, ReadItem readItem) {
  constexpr int mostFaults = 200;
  const std::size_t list = reader.Place();
  reader.BeginArray();
  for (int faults = 0; reader.NextItem();) {
    const std::size_t start = reader.Place();
    try {
      readItem();
    } catch (const std::exception& error) {
      LogWarning("{} is left out: {}", what, error.what());
      const bool isHopeless = ++faults == mostFaults;
      reader.Return(isHopeless ? list : start);
      reader.Skip();
      if (isHopeless) return;
    }
  }
}

// A list in a message of a service. Faulty items are logged and skipped, as in ReadSoundItems().
template <class T>
struct SoundList : std::vector<T> {};

template <class T>
struct Json<SoundList<T>> {
  static void Write(JsonWriter& writer, const SoundList<T>& list) { Json<std::vector<T>>::Write(writer, list); }
  static void Read(JsonReader& reader, SoundList<T>& list) {
    list.clear();
    if (reader.TryNull()) return;
    ReadSoundItems(reader, TypeName(typeid(T)), [&] {
      T item{};
      Json<T>::Read(reader, item);
      list.push_back(std::move(item));
    });
  }
};

}  // namespace foundation
