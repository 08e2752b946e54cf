#pragma once

#include <cstddef>
#include <string>
#include <utility>
#include <vector>

#include "client/ui/ui.h"
#include "foundation/json/class_info.h"
#include "runtime/component.h"
#include "runtime/event.h"

// Whoever goes back to a screen that was built anew meanwhile finds the button selected that had led on from there.

namespace client::ui {

// The way by which the person has come to the screen that shows. It stands beside the event system.
class SelectionTrail final : public Component {
 public:
  // From the top of a screen down: a name, and how many siblings of that name come before. Dialogs change their order.
  using Place = std::vector<std::pair<std::string, std::size_t>>;

  // Goes on to a screen, or back to it, which forgets all that came after. Answers what was pressed there, the last
  // first: where a screen has several dialogs, each finds its own.
  std::vector<Place> Enter(const std::string& screen);
  // What is pressed on the screen that was entered last.
  void Note(Place pressed);

  RECORD(SelectionTrail);

 private:
  struct Stop {
    std::string screen;
    std::vector<Place> pressed;
  };

  std::vector<Stop> stops;
};

// At the top of a screen, beside its input context.
class SelectionTrailStop final : public Component {
 public:
  RECORD(SelectionTrailStop);

 private:
  void onStart() override;

  Subscription presses;
};

}  // namespace client::ui
