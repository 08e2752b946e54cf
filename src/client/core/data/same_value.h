#pragma once

#include "client/core/core.h"

namespace client::core {

// Returns whether two values are equal. Unlike ==, this treats NaN as equal to NaN, so that replacing NaN with NaN
// doesn't count as a change.
template <class T>
bool SameValue(const T& one, const T& other) {
  return one == other || (!(one == one) && !(other == other));
}

}  // namespace client::core
