#pragma once

#include <cstddef>
#include <exception>
#include <string_view>

#include "client/online/online.h"
#include "foundation/json/json.h"
#include "runtime/log.h"

namespace client::online {

// Calls `readItem` for each item of the array that comes next. One for which it throws is logged as `what` and passed
// over: it would else hide all the others for as long as the service keeps it. Throws when no array comes.
template <class ReadItem>
void ReadSoundItems(JsonReader& reader, std::string_view what, ReadItem readItem) {
  reader.BeginArray();
  while (reader.NextItem()) {
    const std::size_t start = reader.Place();
    try {
      readItem();
    } catch (const std::exception& error) {
      LogWarning("{} is left out: {}", what, error.what());
      reader.Return(start);
      reader.Skip();
    }
  }
}

}  // namespace client::online
