#pragma once

namespace client::core {

// Registers the components that any running client has: its managers, its log, its watch over memory and its end.
void RegisterApp();

}  // namespace client::core
