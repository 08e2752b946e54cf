#pragma once

namespace client::menus {

// Tells the other services who has signed in, and makes this device's challenges count for that user. Doesn't wait for
// the services, because the sign-in succeeds even if one of them fails.
void TellServicesOfLogin();

}  // namespace client::menus
