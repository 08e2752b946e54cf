#include "client/menus/menus.h"

#include "client/menus/landing/landing.h"
#include "client/menus/startup/register.h"

namespace client::menus {

void RegisterMenus() {
  RegisterMatch();
  RegisterStartUp();
  RegisterLanding();
}

}  // namespace client::menus
