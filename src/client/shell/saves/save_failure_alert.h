#pragma once

#include "client/shell/shell.h"
#include "foundation/json/class_info.h"
#include "runtime/component.h"

namespace client::shell {

// The service that tells the user when this device doesn't keep matches or preferences, while there is time to mend it.
// It tries again until all is kept, and only then would tell of another failure.
class SaveFailureAlert final : public Component {
 public:
  // Shows the message, unless that is open already. Its end is the answer's.
  RoutineHandle Tell();

  RECORD(SaveFailureAlert);

 private:
  void onStart() override;
  Steps<Wait> watch();

  RoutineHandle telling;
};

}  // namespace client::shell
