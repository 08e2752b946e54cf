#pragma once

namespace client::menus {

void RegisterFriends();

}  // namespace client::menus
