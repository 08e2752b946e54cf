#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "client/match/prompts/selection_prompts.h"
#include "client/ui/prompts/prompt_behaviour.h"
#include "client/ui/views/unit_view.h"
#include "client/ui/wiring/model_events.h"
#include "platform/ui/live.h"

namespace platform {
class Button;
class Label;
}  // namespace platform

// The behaviours of the templates in content/prompts/match/.

namespace client::match {

// What every prompt of a question has: a button to leave it where that is allowed, and one to put it aside. Escape
// presses the first, unless that gives up something: then it goes on to what lies behind, and so to the settings.
class SelectionPromptBehaviour final : public PromptBehaviour<SelectionPrompt> {
 public:
  Ref<SceneObject> dismissButton;
  // It says what is given up, in place of "Cancel".
  bool dismissingGivesUp = false;
  // One of the two is shown: the prompt itself, or what holds the button that brings it back. Meanwhile keys and
  // gamepads reach the table, and that button.
  Ref<SceneObject> panel, handle;

  // One that is put aside now, or none. Whatever else covers the board steps aside with it.
  static SelectionPromptBehaviour* Minimized();
  void Event_MinimizingFunction();
  // Whether a question is open whose prompt has a button to leave it, so that no other is needed.
  static bool ShowsWayOut();

  RECORD(SelectionPromptBehaviour);

 private:
  void initialize() override;
  bool isAside() const { return handle && handle->ActiveSelf(); }

  // Cards that are looked at may lie beside the question, and either may be put aside.
  const Listed<SelectionPromptBehaviour> listed{*this};
};

// In a prompt about an entity: keeps its object where that is seen, if it has a view.
class EntityPositionPromptBehaviour final : public PromptBehaviour<SelectionPrompt> {
 public:
  // In the units of the prompt's canvas.
  vec3 offset{0};

  RECORD(EntityPositionPromptBehaviour);

 private:
  void initialize() override { onLateUpdate(); }
  void onLateUpdate() override;
};

// Shows each choice in a copy of `slot`, which is a view of that entity: it glows, takes the tap, and may draw the
// entity by observers of its own. Where it has a child "Place", the entity's usual face lies there, chosen by the
// PileFlavors beside this behaviour; a figure stands on "Feet" instead, if there is such a child.
class EntitiesPromptBehaviour : public PromptBehaviour<EntitiesPrompt> {
 public:
  // Inactive. Its copies become its siblings.
  Ref<SceneObject> slot;

  RECORD(EntitiesPromptBehaviour);

 protected:
  void initialize() override;

  std::vector<Ref<SceneObject>> slots;

 private:
  struct Face {
    Ref<UnitView> view;
    UnitPositionPtr place;
  };

  void onDestroy() override;
  void addFace(EntityComponent& choice, EntityView& slotView);

  std::vector<Face> faces;
};

// The same, page by page.
class SelectCardPromptBehaviour final : public EntitiesPromptBehaviour, public IPaginatedDisplay {
 public:
  int countPerPage = 3;
  Ref<SceneObject> noCardsText;
  // Shown only where there are several pages.
  Ref<Button> previousButton, nextButton;

  bool CanDecrementDisplay() const override { return currentPage > 0; }
  bool CanIncrementDisplay() const override { return (currentPage + 1) * countPerPage < std::ssize(slots); }
  void Event_DecrementDisplay() override { showPage(currentPage - CanDecrementDisplay()); }
  void Event_IncrementDisplay() override { showPage(currentPage + CanIncrementDisplay()); }
  std::uint64_t Version() const override { return turns; }

  RECORD(SelectCardPromptBehaviour);

 private:
  void initialize() override;
  void showPage(int page);

  int currentPage = 0;
  std::uint64_t turns = 0;
};

// The same for a MultiEntitySelectPrompt, with the button that confirms and a count of the picks.
class MultiEntitySelectPromptBehaviour final : public EntitiesPromptBehaviour {
 public:
  Ref<Button> button;
  Ref<Label> counter;

  void Event_CommitSelection();

  RECORD(MultiEntitySelectPromptBehaviour);

 private:
  void initialize() override;
  void onUpdate() override;
  MultiEntitySelectPrompt& asked() const { return dynamic_cast<MultiEntitySelectPrompt&>(*prompt); }
  bool mayConfirmNext() const;

  std::optional<std::vector<EntityID>> drawn;
  Subscription pointer;
};

class SelectIntegerForEntityPromptBehaviour final : public PromptBehaviour<SelectIntegerForEntityPrompt> {
 public:
  // Of the text that tells the number, {0}, and the greatest one, {1}.
  std::string descriptionKey;
  Ref<Label> description;
  Ref<Button> minusButton, plusButton, confirmButton;

  void Event_Increment() { dial(1); }
  void Event_Decrement() { dial(-1); }
  void Event_Resolve();

  RECORD(SelectIntegerForEntityPromptBehaviour);

 private:
  void initialize() override { dial(0); }
  void dial(int change);

  // A lesson's, at the button that leads to its number.
  Subscription pointer;
};

}  // namespace client::match
