/*
 * Runs steps that the user can leave: if they take longer than `after` seconds, a prompt opens,
 * and closing it stops them. Steps and prompt run side by side, while runUntilLeft() checks each
 * frame whether either has ended.
 */
#include "client/shell/service/way_out.h"

#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "foundation/commands/command_util.h"

namespace client::shell {
namespace {

Steps<Wait> runUntilLeft(FailablePtr steps, PromptPtr wayOut, double after) {
  const RoutineHandle running = Execute(steps);
  const RoutineHandle offering =
      Execute(AsCommand(RealSeconds{after}) | Then(DisplayKavonPrompt(KavonModalScope::Application, wayOut)));
  // Only the deleter matters here. It stops both routines however this one ends, so neither the
  // steps nor the prompt outlives it.
  const Subscription ending(wayOut.get(), [running, offering](void*) {
    running.Stop();
    offering.Stop();
  });
  while (!running.Ended() && !wayOut->Resolved()) co_yield NextFrame{};
}

}  // namespace

FailableDecorator WithWayOut(LocalizedString message, double after) {
  return {[message = std::move(message), after](RoutinePtr steps) {
    const FailablePtr leavable = std::move(steps) | WithExceptionHandling();
    const auto wayOut =
        std::make_shared<FlavoredDismissablePrompt>(message, LocalizedString(), std::vector<std::string>{"WayOut"});
    return runUntilLeft(leavable, wayOut, after) | Validate([leavable](const auto&) {
             return leavable->Completed() ? leavable->Status() : ErrorInfo(CoreErrors::GENERIC_INTERRUPTION);
           });
  }};
}

}  // namespace client::shell
