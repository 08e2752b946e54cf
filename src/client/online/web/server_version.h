#pragma once

#include <functional>
#include <string>

#include "client/online/online.h"
#include "runtime/wait.h"

namespace client::online::ServerVersion {

// Asks the game service at this address which version it runs for `client`, the name of the game. `then` gets the
// answer as it came; it isn't called after a failure, nor without an address.
Steps<Wait> GetCurrentServerVersionThen(std::string gameURL, std::string client,
                                        std::function<void(const std::string&)> then);

}  // namespace client::online::ServerVersion
