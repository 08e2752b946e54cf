/*
 * Waits for a failed save, shows one message, and then tries to save again at intervals until
 * nothing is left unsaved.
 */
#include "client/shell/saves/save_failure_alert.h"

#include <memory>

#include "client/shell/prompts/display_prompt.h"
#include "client/shell/saves/save_meta_data_provider.h"
#include "client/shell/scenes/whereabouts.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "platform/device/device.h"

namespace client::shell {
namespace {

constexpr RealSeconds untilNextAttempt{15};

bool isAnythingUnsaved() {
  return Device::Main().preferences.HasFailed() || Finder::FindOrThrow<SaveMetaDataProvider>().HasFailed();
}

bool canBeTold() { return Whereabouts::Now() != Place::Starting && Whereabouts::Now() != Place::EnteringMatch; }

}  // namespace

RoutineHandle SaveFailureAlert::Tell() {
  // While the message is open, a further call gets the running routine instead of opening a second
  // message.
  if (telling.Ended())
    telling = Execute(DisplayKavonPrompt(KavonModalScope::Application,
                                         std::make_shared<FlavoredDismissablePrompt>("match.save.failure")));
  return telling;
}

void SaveFailureAlert::onStart() { Start(watch()); }

Steps<Wait> SaveFailureAlert::watch() {
  for (;;) {
    co_yield Until{[] { return isAnythingUnsaved() && canBeTold(); }};
    // Not waited for, so the attempts below go on while the message is still open.
    Tell();
    while (isAnythingUnsaved()) {
      co_yield untilNextAttempt;
      Device::Main().preferences.Save();
      // This only starts a write, so its success is noticed one wait later: an attempt after 15
      // seconds that succeeds ends the loop after 30.
      Finder::FindOrThrow<SaveMetaDataProvider>().TryAgain();
    }
  }
}

DESCRIBE_RECORD(SaveFailureAlert, void)

}  // namespace client::shell
