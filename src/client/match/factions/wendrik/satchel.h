#pragma once

#include "client/match/match.h"
#include "foundation/json/class_info.h"
#include "platform/animation/animator.h"
#include "runtime/component.h"

namespace client::match {

// Opens and closes a wanderer's satchel. Belongs on the same object as the Toggle that the player clicks for this. The
// open satchel shows the names of the items.
class WendrikSatchelToggle final : public Component {
 public:
  // Its boolean "Show" opens the satchel.
  Ref<Animator> animator;

  // Opens or closes the satchel, and sets the toggle accordingly.
  void Event_ToggleShown(bool show);

  RECORD(WendrikSatchelToggle);
};

// Lets another control, such as a button, open the satchel. Does nothing if there is no satchel.
class ShowWendrikSatchel final : public Component {
 public:
  void Event_ShowSatchel();

  RECORD(ShowWendrikSatchel);
};

}  // namespace client::match
