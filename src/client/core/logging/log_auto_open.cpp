/*
 * Listens to the LogDispatcher while enabled, and sets the animator's parameter for failures that
 * shouldOpen() lets through.
 */
#include "client/core/logging/log_auto_open.h"

#include "client/core/scene/or_throw.h"
#include "foundation/commands/animator.h"
#include "runtime/scene_object.h"

namespace client::core {

bool LogAutoOpen::shouldOpen() const {
  const auto* control = Object().Find<IDebugLogOpenControl>();
  return !control || control->ShouldOpen();
}

void LogAutoOpen::onEnable() {
  listening = OrThrow(Object().FindAbove<LogDispatcher>()).OnLogMessageReceived.Listen([this](const LogEntry& entry) {
    // Looked up for each entry, so an animator added after onEnable() is found too.
    IAnimator* animator = Object().Find<IAnimator>();
    if (animator && IsFailure(entry.Kind) && shouldOpen()) animator->SetBool(openParam, true);
  });
}

}  // namespace client::core
