#pragma once

#include <cstdint>

#include "foundation/foundation.h"

namespace foundation {

// Something whose changes are noticed by polling: a view remembers the version it has drawn, and draws again when the
// version is another one.
//
// Who reads the same version twice may assume that nothing observable has changed in between; another version means
// that something may have. Versions only grow.
class IVersionedModel {
 public:
  virtual ~IVersionedModel() = default;
  virtual std::uint64_t Version() const = 0;
};

// A model that says when it has changed. Its version starts at 1, so that a view that starts at 0 draws once.
//
// The version moves on when it is read, by one for any number of changes since the last read. Reading is therefore a
// change of its own: a model belongs to one thread.
class VersionedModel : public IVersionedModel {
 public:
  // A model that depends on something outside may override this: compare the outside with what was last seen, mark
  // the difference, and answer with this version.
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
