#pragma once

namespace client::core {

// Registers the classes of app/, logging/ and screen/: what any running client has.
void RegisterApp();

}  // namespace client::core
