#pragma once

#include <cstdint>

#include "foundation/foundation.h"

namespace foundation {

// Something whose changes are noticed by polling. For example, a view remembers the version that it has drawn, and
// draws again when there is another version.
//
// If a caller reads the same version twice, nothing observable has changed in between. If the version is different,
// something may have changed. Versions only grow.
class IVersionedModel {
 public:
  virtual ~IVersionedModel() = default;
  virtual std::uint64_t Version() const = 0;
};

// A model that calls markDirty() when it has changed. Its version starts at 1, so that a view that starts at 0 draws
// once.
//
// The version only grows when it is read, by one for any number of changes since the last read. So reading also writes
// to the model, and a model must be used on one thread only.
class VersionedModel : public IVersionedModel {
 public:
  // A model that depends on data outside of it may override this function: compare the data with what was last seen,
  // call markDirty() if it differs, and return VersionedModel::Version().
  std::uint64_t Version() const override {
    if (dirty) {
      dirty = false;
      ++version;
    }
    return version;
  }

 protected:
  void markDirty() const { dirty = true; }

 private:
  mutable std::uint64_t version = 1;
  mutable bool dirty = false;
};

}  // namespace foundation
