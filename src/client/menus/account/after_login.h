#pragma once

namespace client::menus {

// Tells the other services who has signed in, and has the challenges of this device count for them. It returns at once:
// none of them can make the sign-in fail.
void TellServicesOfLogin();

}  // namespace client::menus
