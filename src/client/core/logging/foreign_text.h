#pragma once

#include <string>
#include <string_view>

#include "client/core/core.h"

namespace client::core {

// What somebody else has written, as the log takes it: one line of bounded length. Whatever could be a token reads
// "***", for logs are attached to feedback.
std::string ForLog(std::string_view written);

}  // namespace client::core
