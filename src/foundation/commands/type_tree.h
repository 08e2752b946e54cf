#pragma once

#include <string>
#include <typeinfo>

#include "foundation/foundation.h"

namespace foundation {

// The name of a type and of the types around it, for logs: "Item from Menu". A lambda goes by the function it stands
// in: "execute from LoginCommand".
std::string GetTypeTree(const std::type_info& type);

}  // namespace foundation
