#pragma once

#include "client/match/match.h"
#include "foundation/json/class_info.h"
#include "platform/animation/animator.h"
#include "runtime/component.h"

namespace client::match {

// Beside the toggle that opens a wanderer's satchel, in which the items then have their names.
class WendrikSatchelToggle final : public Component {
 public:
  // Its boolean "Show" opens the satchel.
  Ref<Animator> animator;

  // The toggle follows.
  void Event_ToggleShown(bool show);

  RECORD(WendrikSatchelToggle);
};

// Lets anything else open it, where there is one.
class ShowWendrikSatchel final : public Component {
 public:
  void Event_ShowSatchel();

  RECORD(ShowWendrikSatchel);
};

}  // namespace client::match
