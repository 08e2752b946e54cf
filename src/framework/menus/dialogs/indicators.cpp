/*
 * Builds decorators that wrap steps in a busy icon or in a wait for the game server. The three
 * icon decorators share withIcon() and differ only in the animator they choose and in how long the
 * icon stays at least.
 */
#include "framework/menus/dialogs/indicators.h"

#include <utility>

#include "client/shell/service/server_flows.h"
#include "client/shell/service/way_out.h"
#include "foundation/commands/finder.h"
#include "platform/scene/scene_json.h"

namespace framework::menus {
namespace {

constexpr int diskAccessSeconds = 3;

// `icon` is a pointer to a member, so that the caller can name an icon before any BusyIcons is at
// hand. The service is looked up each time that steps are decorated.
FailableDecorator withIcon(Ref<Animator> BusyIcons::* icon, int minDuration = 0) {
  return {[=](RoutinePtr steps) -> FailablePtr {
    const auto* icons = Finder::TryFind<BusyIcons>();
    // Exceptions are handled here as well, so the caller gets a FailablePtr with or without an
    // icon.
    if (!icons) return std::move(steps) | WithExceptionHandling();
    const Ref<IAnimator> animator = (icons->*icon).Get();
    return std::move(steps) | WithExceptionHandling() | WithAnimationParameter(animator, "Visible", true, minDuration);
  }};
}

}  // namespace

FailableDecorator WithSmallSpinner() { return withIcon(&BusyIcons::spinner); }

FailableDecorator WithConnectivityIcon() { return withIcon(&BusyIcons::connectivity); }

FailableDecorator WithDiskAccessIcon() { return withIcon(&BusyIcons::diskAccess, diskAccessSeconds); }

FailableDecorator WaitingForGameServer() {
  return {[](RoutinePtr steps) {
    return std::move(steps) | WithTimeLimit() | WithWayOut("framework.waiting", /*after=*/0);
  }};
}

DESCRIBE_RECORD(BusyIcons, void, MEMBER(spinner, "spinner"), MEMBER(connectivity, "connectivity"),
                MEMBER(diskAccess, "diskAccess"))

}  // namespace framework::menus
