#pragma once

#include "client/core/core.h"
#include "client/core/events/endorsement.h"
#include "foundation/json/class_info.h"
#include "runtime/component.h"

namespace client::core {

// A service that is a SubscribableEndorser of these can keep the program from ending.
struct ExitApplicationRequest final : Request {};

// The service that makes an orderly end of each wish to quit, be it the window's or Platform::Quit(): the endorser is
// asked, the blocking quit handlers finish their work, the others are told, and then the program ends. Further wishes
// meanwhile change nothing.
class ExitApplicationControl final : public Component {
 public:
  void RequestQuit();
  // Nobody is asked.
  void ForceQuit();
  // The same; without such a service the program just ends.
  static void GlobalForceQuit();

  RECORD(ExitApplicationControl);

 private:
  enum class Stage { Running, Asking, Ending, Approved };

  void onEnable() override;
  void onDisable() override { quitting.reset(); }
  Steps<Wait> ask();
  Steps<Wait> safeQuit();

  Stage stage = Stage::Running;
  Subscription quitting;
};

}  // namespace client::core
