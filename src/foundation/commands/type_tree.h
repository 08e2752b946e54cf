#pragma once

#include <string>
#include <typeinfo>

#include "foundation/foundation.h"

namespace foundation {

// Returns the name of a type and of the types that contain it, for logs: "Item from Menu". A lambda is named after the
// function that contains it: "execute from LoginCommand".
std::string GetTypeTree(const std::type_info& type);

}  // namespace foundation
