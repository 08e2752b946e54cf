#pragma once

namespace client::menus {

void RegisterUpdates();

}  // namespace client::menus
