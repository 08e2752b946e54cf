#pragma once

#include <functional>
#include <stdexcept>
#include <utility>

#include "client/core/data/same_value.h"

namespace client::core {

// One value of a model. It calls `onDirty` when the value has really changed, so that the model can update its version:
//
//   VersionedProperty<std::optional<float>> MusicVolume{[this] { markDirty(); }};
template <class T>
class VersionedProperty {
 public:
  explicit VersionedProperty(std::function<void()> onDirty, T initial = {})
      : onDirty(std::move(onDirty)), value(std::move(initial)) {
    if (!this->onDirty) throw std::invalid_argument("A versioned property needs somebody to tell");
  }
  // A copy would notify the model of the original.
  VersionedProperty(const VersionedProperty&) = delete;
  VersionedProperty& operator=(const VersionedProperty&) = delete;

  const T& Value() const { return value; }
  void SetValue(T newValue) {
    if (SameValue(value, newValue)) return;
    value = std::move(newValue);
    onDirty();
  }

 private:
  std::function<void()> onDirty;
  T value;
};

}  // namespace client::core
