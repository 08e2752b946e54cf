#pragma once

#include "framework/menus/menus.h"
#include "framework/ui/dialogs/dialog_renderer.h"

namespace platform {
class Label;
}

namespace framework::menus {

// This version can't be used any more.
class UpgradeDialog final : public DialogRenderer {
 public:
  // Opens the page "UpgradeURL", where the new one is, and quits without asking.
  void Ok();

  RECORD(UpgradeDialog);
};

// How it stands with the queue for a match.
class QueuePopup final : public DialogRenderer, public IInterstitial {
 public:
  Ref<Label> title;

  // Each shows it in front of what there is.
  void QueueSuccessful() { tell("playonline.enteredQueue"); }
  void QueueFailed() { tell("playonline.queueFailed"); }
  void QueueLeft() { tell("playonline.leftQueue"); }

  RECORD(QueuePopup);

 private:
  void tell(const char* key);
};

}  // namespace framework::menus
