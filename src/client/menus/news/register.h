#pragma once

namespace client::menus {

void RegisterNews();

}  // namespace client::menus
