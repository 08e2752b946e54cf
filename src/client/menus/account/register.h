#pragma once

namespace client::menus {

void RegisterAccountScreens();

}  // namespace client::menus
