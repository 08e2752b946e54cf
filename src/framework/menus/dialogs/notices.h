#pragma once

#include "framework/menus/menus.h"
#include "framework/ui/dialogs/dialog_renderer.h"

namespace platform {
class Label;
}

namespace framework::menus {

// Tells the user that this version of the program can't be used any more.
class UpgradeDialog final : public DialogRenderer {
 public:
  // Opens the page "UpgradeURL", which has the new version, and quits without asking.
  void Ok();

  RECORD(UpgradeDialog);
};

// Tells the user that they have entered or left the queue for a match, or that queuing has failed.
class QueuePopup final : public DialogRenderer, public IInterstitial {
 public:
  Ref<Label> title;

  // These functions show the popup in front of all other dialogs.
  void QueueSuccessful() { tell("playonline.enteredQueue"); }
  void QueueFailed() { tell("playonline.queueFailed"); }
  void QueueLeft() { tell("playonline.leftQueue"); }

  RECORD(QueuePopup);

 private:
  void tell(const char* key);
};

}  // namespace framework::menus
