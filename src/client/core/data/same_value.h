#pragma once

#include "client/core/core.h"

namespace client::core {

// Whether writing one over the other changes nothing. Unlike ==, it finds not-a-number the same as itself.
template <class T>
bool SameValue(const T& one, const T& other) {
  return one == other || (!(one == one) && !(other == other));
}

}  // namespace client::core
