#include "client/core/core.h"

#include "client/core/app/app.h"

namespace client::core {

void RegisterCore() {
  RegisterPlatform();
  RegisterApp();
}

}  // namespace client::core
