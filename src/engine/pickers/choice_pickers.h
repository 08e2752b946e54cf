#pragma once

#include <memory>
#include <utility>
#include <vector>

#include "engine/pickers/target_picker.h"

namespace engine {

// Lets a player press one of some buttons. The target is the index of the button, or -1 when none was pressed.
template <class Button>
class ButtonPicker : public TargetPicker<int> {
 public:
  using Buttons = std::vector<std::shared_ptr<Button>>;

  ButtonPicker(Buttons buttons, Match& match) : TargetPicker(match), buttons(std::move(buttons)) {}

  // An answer that names a button which isn't there is no use.
  std::vector<int> ParseResponse(const Value& answer) override;

 protected:
  Buttons buttons;
};

// Buttons with a text. The player can't decline.
class SelectedCustomChoice : public ButtonPicker<LocalizableText> {
 public:
  using ButtonPicker::ButtonPicker;

  Steps<ActionPtr> PickTargets() override;
};

// Buttons that are described by attributes, such as those of a card.
class ArchetypeCustomChoice : public ButtonPicker<ReadOnlyAttributes> {
 public:
  using ButtonPicker::ButtonPicker;

  Steps<ActionPtr> PickTargets() override;
};

}  // namespace engine
