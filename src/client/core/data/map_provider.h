/*
 * Provides a map that can be read only after it has been filled. Initialize() fills it once, and
 * calls in the wrong order throw.
 */
#pragma once

#include <cstdint>
#include <stdexcept>
#include <string>
#include <utility>

#include "client/core/data/data_provider.h"
#include "client/core/data/versioned_map.h"
#include "runtime/type_name.h"

namespace client::core {

// A provider whose data is a map.
template <class K, class V>
class MapProvider : public DataProvider {
 public:
  // Adds both counters, so that a change of the state or of the map shows, as long as neither
  // counter goes down. For example, 2 + 5 = 7 becomes 8 after one more change to the map.
  std::uint64_t Version() const override { return DataProvider::Version() + writableAll.Version(); }

  // Throws before Initialize().
  const VersionedMap<K, V>& All() const {
    if (!Initialized()) throw misuse("not initialized.");
    return writableAll;
  }
  // Throws the second time.
  virtual void Initialize(OrderedMap<K, V> items) {
    if (Initialized()) throw misuse("already initialized.");
    // The map is filled before the flag is set, so that the provider doesn't report itself as
    // initialized while the items are still missing.
    writableAll.Set(std::move(items));
    setInitialized(true);
  }

 protected:
  VersionedMap<K, V> writableAll;

 private:
  std::logic_error misuse(const char* what) const {
    return std::logic_error(TypeName(typeid(*this)) + ":" + Name() + " " + what);
  }
};

}  // namespace client::core
