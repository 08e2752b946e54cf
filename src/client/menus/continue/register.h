#pragma once

namespace client::menus {

void RegisterContinueGames();

}  // namespace client::menus
