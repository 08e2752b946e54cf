#pragma once

namespace client::menus {

void RegisterLobby();

}  // namespace client::menus
