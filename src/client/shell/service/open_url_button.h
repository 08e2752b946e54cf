#pragma once

#include <string>

#include "client/shell/shell.h"
#include "foundation/json/class_info.h"
#include "runtime/component.h"

namespace client::shell {

// Lets a button in a scene file open an address.
class OpenURLButton final : public Component {
 public:
  // Opens the address in the browser, or whatever else the system uses for it. Does nothing if it is empty.
  void OpenMoreInfoUrl(std::string url);

  RECORD(OpenURLButton);
};

}  // namespace client::shell
