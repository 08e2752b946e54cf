#pragma once

#include <string>
#include <string_view>

#include "client/core/core.h"

namespace client::core {

// Prepares text from outside the program for the log: returns a single line of limited length. Everything that could be
// an access token is replaced with "***", because logs are attached to feedback.
std::string ForLog(std::string_view written);

}  // namespace client::core
