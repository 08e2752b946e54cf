#pragma once

#include <string>

#include "client/shell/shell.h"
#include "foundation/json/class_info.h"
#include "runtime/component.h"

namespace client::shell {

// For what a scene file has a click do.
class OpenURLButton final : public Component {
 public:
  // In the browser, or whatever else handles it. Without an address nothing happens.
  void OpenMoreInfoUrl(std::string url);

  RECORD(OpenURLButton);
};

}  // namespace client::shell
