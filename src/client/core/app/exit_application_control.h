#pragma once

#include "client/core/core.h"
#include "client/core/events/endorsement.h"
#include "foundation/json/class_info.h"
#include "runtime/component.h"

namespace client::core {

// Asks whether the program may end. Handlers that are subscribed to the service
// SubscribableEndorser<ExitApplicationRequest> can deny it.
struct ExitApplicationRequest final : Request {};

// The service that ends the program in an orderly way when the user closes the window or Platform::Quit() is called.
// First it sends an ExitApplicationRequest. If nobody denies that, the blocking quit handlers finish their work, the
// other quit handlers are called, and the program ends. Further calls of RequestQuit() in the meantime do nothing.
class ExitApplicationControl final : public Component {
 public:
  void RequestQuit();
  // Like RequestQuit(), but nobody can deny it.
  void ForceQuit();
  // Finds the ExitApplicationControl and calls its ForceQuit(). If there is none, the program ends without calling quit
  // handlers.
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
