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

// Calls `readItem` for each item of the array that comes next. One for which it throws is logged as `what` and passed
// over: it would else hide all the others for as long as the service keeps it. Throws when no array comes.
//
// To say what is wrong with an item takes a look at all before it. So the list ends where too many are wrong.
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

// What a service lists in one of its messages, read in that way.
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
