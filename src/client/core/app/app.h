#pragma once

namespace client::core {

// Registers the classes of the folders app/, logging/ and screen/, so that content and messages can refer to them by
// name.
void RegisterApp();

}  // namespace client::core
