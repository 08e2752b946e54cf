#pragma once

#include <cstdint>
#include <utility>

#include "foundation/attributes/versioned_model.h"

namespace foundation {

// A value with a version that starts at 0 and immediately grows by one with each change.
template <class T>
class VersionedValue : public IVersionedModel {
 public:
  std::uint64_t Version() const override { return version; }

  const T& Value() const { return value; }
  // Setting an equal value changes nothing.
  void SetValue(T newValue) {
    if (newValue == value) return;
    value = std::move(newValue);
    ++version;
  }

 private:
  std::uint64_t version = 0;
  T value{};
};

}  // namespace foundation
