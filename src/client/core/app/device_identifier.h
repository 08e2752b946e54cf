#pragma once

#include <string>

#include "client/core/core.h"

namespace client::core::DeviceUniqueIdentifier {

// Names this installation. It is made at the first call and kept in the preferences: stored secrets are enciphered with
// it, so it never changes.
std::string ID();

}  // namespace client::core::DeviceUniqueIdentifier
