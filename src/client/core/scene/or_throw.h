#pragma once

#include <stdexcept>

#include "client/core/core.h"
#include "runtime/type_name.h"

namespace client::core {

// For a component without which a scene is built wrongly: `OrThrow(Object().FindAbove<LogDispatcher>())`. Throws when
// the search found none.
template <class T>
T& OrThrow(T* found) {
  if (!found) throw std::runtime_error(TypeName(typeid(T)) + " not found.");
  return *found;
}

}  // namespace client::core
