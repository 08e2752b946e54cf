#pragma once

#include <stdexcept>

#include "client/core/core.h"
#include "runtime/type_name.h"

namespace client::core {

// Returns the component that a search has found, or throws if it has found none. Use this for components that every
// correct scene has: `OrThrow(Object().FindAbove<LogDispatcher>())`.
template <class T>
T& OrThrow(T* found) {
  if (!found) throw std::runtime_error(TypeName(typeid(T)) + " not found.");
  return *found;
}

}  // namespace client::core
