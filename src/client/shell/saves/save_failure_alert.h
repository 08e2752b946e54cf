#pragma once

#include "client/shell/shell.h"
#include "foundation/json/class_info.h"
#include "runtime/component.h"

namespace client::shell {

// The service that tells the user when matches or preferences can't be saved on this device, while there is still time
// to fix that. After the message, it keeps trying to save. The message appears again only if everything could be saved,
// and a later save fails.
class SaveFailureAlert final : public Component {
 public:
  // Shows the message, unless it is already open. The returned routine ends when the message is closed.
  RoutineHandle Tell();

  RECORD(SaveFailureAlert);

 private:
  void onStart() override;
  Steps<Wait> watch();

  RoutineHandle telling;
};

}  // namespace client::shell
