/*
 * Guards the way out of the program by moving through stages: running, asking, ending and
 * approved. A request to quit is refused while the question is open or the handlers are at work,
 * and the program quits itself once they are done.
 */
#include "client/core/app/exit_application_control.h"

#include <memory>
#include <utility>
#include <vector>

#include "client/core/app/quit_handlers.h"
#include "foundation/commands/finder.h"
#include "platform/app.h"
#include "runtime/log.h"

namespace client::core {

void ExitApplicationControl::onEnable() {
  quitting = Platform::Main().OnQuitting.Listen([this](Platform::QuitRequest& request) {
    RequestQuit();
    if (stage != Stage::Approved) request.refused = true;
  });
}

void ExitApplicationControl::RequestQuit() {
  if (stage != Stage::Running) return;
  stage = Stage::Asking;
  Start(ask());
}

void ExitApplicationControl::ForceQuit() {
  // Also accepts a call while the question is still open, but a second call can't run the handlers
  // twice.
  if (stage >= Stage::Ending) return;
  stage = Stage::Ending;
  Start(safeQuit());
}

void ExitApplicationControl::GlobalForceQuit() {
  if (ExitApplicationControl* control = Finder::TryFind<ExitApplicationControl>()) {
    control->ForceQuit();
  } else {
    Platform::Main().Quit();
  }
}

Steps<Wait> ExitApplicationControl::ask() {
  const auto request = std::make_shared<ExitApplicationRequest>();
  if (auto* endorser = Finder::TryFind<SubscribableEndorser<ExitApplicationRequest>>())
    co_yield endorser->Endorse(request);
  if (!request->Denied) {
    ForceQuit();
  } else if (stage == Stage::Asking) {
    stage = Stage::Running;
  }
}

// Calls all quit handlers and then quits the program, even if some of the handlers fail.
Steps<Wait> ExitApplicationControl::safeQuit() {
  std::vector<RoutineHandle> blocking;
  for (IBlockingApplicationQuitHandler* handler : Scenes::Main().FindAll<IBlockingApplicationQuitHandler>())
    CatchAndLog([&] {
      if (CommandPtr command = handler->HandleBlockingApplicationQuit()) blocking.push_back(Start(std::move(command)));
    });
  // All blocking work has been started by now, so it overlaps instead of running one after
  // another.
  for (const RoutineHandle& work : blocking) co_yield work;

  for (IApplicationQuitHandler* handler : Scenes::Main().FindAll<IApplicationQuitHandler>())
    CatchAndLog([&] { handler->HandleApplicationQuit(); });
  // Must precede the call to quit, because the listener in `onEnable` refuses requests at any
  // other stage.
  stage = Stage::Approved;
  Platform::Main().Quit();
}

DESCRIBE_RECORD(ExitApplicationControl, void)

}  // namespace client::core
