#pragma once

#include <cstddef>
#include <string>
#include <utility>
#include <vector>

#include "client/ui/ui.h"
#include "foundation/json/class_info.h"
#include "runtime/component.h"
#include "runtime/event.h"

// When a person goes back to a screen that was built again meanwhile, the button by which they left it is selected.

namespace client::ui {

// Records by which screens the person has come to the current one. It is on the event system's object.
class SelectionTrail final : public Component {
 public:
  // The path from the top of a screen to a control. Each step is a name, and how many earlier siblings have that name.
  // An index wouldn't do, since dialogs change their order.
  using Place = std::vector<std::pair<std::string, std::size_t>>;

  // Records that a screen opens. If the person goes back to an earlier screen, forgets all screens after it.
  //
  // Returns the controls that the person pressed on `screen` when it was open before. The most recent press comes
  // first. Some of these controls may not exist now, for example because they were in a dialog. So the caller should
  // select the first control of the list that exists.
  std::vector<Place> Enter(const std::string& screen);
  // Records a press on the screen that was entered last.
  void Note(Place pressed);

  RECORD(SelectionTrail);

 private:
  struct Stop {
    std::string screen;
    std::vector<Place> pressed;
  };

  std::vector<Stop> stops;
};

// Records the presses on a screen in the SelectionTrail. When the screen opens again, the control that was pressed last
// is selected. This component belongs on the top object of the screen, which must also have a CreateInputContext.
class SelectionTrailStop final : public Component {
 public:
  RECORD(SelectionTrailStop);

 private:
  void onStart() override;

  Subscription presses;
};

}  // namespace client::ui
