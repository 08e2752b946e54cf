#pragma once

#include <string>

#include "client/menus/menus.h"
#include "foundation/util/secret.h"

namespace client::menus {

// What a person signs in with.
struct Credentials {
  // An e-mail address.
  std::string Username;
  Secret Password;
};

}  // namespace client::menus
