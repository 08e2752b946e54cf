#pragma once

#include <string>

#include "client/core/core.h"

namespace client::core::DeviceUniqueIdentifier {

// Returns the identifier of this installation. The first call creates it and stores it in the preferences. It never
// changes, because stored secrets are encrypted with it.
std::string ID();

}  // namespace client::core::DeviceUniqueIdentifier
