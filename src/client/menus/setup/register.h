#pragma once

namespace client::menus {

void RegisterSetup();

}  // namespace client::menus
