#pragma once

namespace client::menus {

void RegisterStartUp();

}  // namespace client::menus
