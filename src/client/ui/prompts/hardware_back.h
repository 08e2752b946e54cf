#pragma once

#include "client/ui/ui.h"
#include "platform/scene/scene_event.h"
#include "platform/ui/live.h"

namespace platform {
class Button;
}

namespace client::ui {

// Hears Escape, or a gamepad's button for going back, if it is the front-most of its kind: the one on the canvas that
// sorts highest, and of those the newest. Without listeners it keeps the key from those behind it.
//
// Nobody hears a key that ends typing or closes a list, nor one that comes while a prompt opens or closes.
class HardwareBackEvents final : public Component {
 public:
  SceneEvent<> onHardwareBack;
  // Return presses it, while it can be used and once it can have been seen. A selected control takes that key itself.
  Ref<Button> mainButton;

  RECORD(HardwareBackEvents);

 private:
  void onUpdate() override;
  bool isFrontMost() const;
  Steps<Wait> fireAfterUpdates(bool submits);

  const Listed<HardwareBackEvents> listed{*this};
  // The controls have had this frame's key by the time of the update, so it is the frame before that tells.
  bool keyWasTaken = false;
};

}  // namespace client::ui
