#include "client/menus/menus.h"

namespace client::menus {

void RegisterMenus() { RegisterMatch(); }

}  // namespace client::menus
