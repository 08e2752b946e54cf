#pragma once

#include "client/ui/ui.h"
#include "platform/scene/scene_event.h"
#include "platform/ui/live.h"

namespace platform {
class Button;
}

namespace client::ui {

// Raises an event when Escape, or a gamepad's button for going back, is pressed. If there are several of these
// components, only the one in front receives the key, even if nobody listens to its event. This is the one whose canvas
// has the highest `sortingOrder`. If several have the same order, it is the newest.
//
// Keys that end typing or close a list are ignored, and so are those that come while a prompt opens or closes.
class HardwareBackEvents final : public Component {
 public:
  SceneEvent<> onHardwareBack;
  // The button that is clicked when "Submit" is pressed, for example the Return key. If a control is selected, "Submit"
  // acts on that control instead. The button isn't clicked while it can't be used, or if it has appeared so recently
  // that the user can't have seen it yet.
  Ref<Button> mainButton;

  RECORD(HardwareBackEvents);

 private:
  void onUpdate() override;
  bool isFrontMost() const;
  Steps<Wait> fireAfterUpdates(bool submits);

  const Listed<HardwareBackEvents> listed{*this};
  // Whether a text field or an open list received the keys in the previous frame. The state in this frame wouldn't
  // help: the key that is pressed now may already have ended the typing or closed the list.
  bool keyWasTaken = false;
};

}  // namespace client::ui
