#pragma once

#include <memory>
#include <utility>
#include <vector>

#include "engine/pickers/target_picker.h"

namespace engine {

// Lets a player press one of some buttons. The picked target is the index of the button, or -1 when none was pressed.
template <class Button>
class ButtonPicker : public TargetPicker<int> {
 public:
  using Buttons = std::vector<std::shared_ptr<Button>>;

  ButtonPicker(Buttons buttons, Match& match) : TargetPicker(match), buttons(std::move(buttons)) {}

  // Returns an empty list if the answer names a button that doesn't exist.
  std::vector<int> ParseResponse(const Value& answer) override;

 protected:
  Buttons buttons;
};

// Offers buttons with a text. The player must press one of them, even if `forced` is false.
class SelectedCustomChoice : public ButtonPicker<LocalizableText> {
 public:
  using ButtonPicker::ButtonPicker;

  Steps<ActionPtr> PickTargets() override;
};

// Offers buttons that are described by attributes. For example, a button for a card has the attributes of the card.
class ArchetypeCustomChoice : public ButtonPicker<ReadOnlyAttributes> {
 public:
  using ButtonPicker::ButtonPicker;

  Steps<ActionPtr> PickTargets() override;
};

}  // namespace engine
