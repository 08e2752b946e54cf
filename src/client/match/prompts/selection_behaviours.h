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

// Components for the templates in content/prompts/match/.

namespace client::match {

// The part that all prompts of questions share. It has a button to leave the question, if that is allowed, and a button
// to put the prompt aside. Escape also leaves the question. But if the player would give something up by leaving,
// Escape opens the settings instead.
class SelectionPromptBehaviour final : public PromptBehaviour<SelectionPrompt> {
 public:
  Ref<SceneObject> dismissButton;
  // Whether the player gives something up by leaving, such as the chance to ambush. If so, the template also gives the
  // button a text that says this, such as "No ambush" instead of "Cancel".
  bool dismissingGivesUp = false;
  // `panel` is the prompt itself. While the prompt is put aside, `handle` is shown instead, with a button that brings
  // the prompt back. Keys and gamepads then reach the table and that button.
  Ref<SceneObject> panel, handle;

  // Returns a prompt that the player has put aside to look at the board, or nullptr.
  static SelectionPromptBehaviour* Minimized();
  // Returns whether a question is put aside. Then the view of a running battle is hidden, too. Cards that are only
  // shown don't count, because the player may have put them aside long before the battle.
  static bool QuestionIsAside();
  void Event_MinimizingFunction();
  // Returns whether an open prompt shows a button to leave its question, so that no other such button is needed.
  static bool ShowsWayOut();
  // Returns the text of the button with which the player gives up what an open prompt offers, such as "No ambush".
  // Returns an empty text if there is no such button.
  static std::string GivingUp();

  RECORD(SelectionPromptBehaviour);

 private:
  void initialize() override;
  bool hasWayOut() const { return !isAside() && dismissButton && dismissButton->ActiveSelf(); }
  bool isAside() const { return handle && handle->ActiveSelf(); }

  // Lets the static functions find all open prompts. There may be several, because a prompt that only shows cards can
  // be open at the same time as the prompt of a question. Either of them may be put aside.
  const Listed<SelectionPromptBehaviour> listed{*this};
};

// For a prompt about an entity: keeps this object at the place where the entity is seen, if it has a view.
class EntityPositionPromptBehaviour final : public PromptBehaviour<SelectionPrompt> {
 public:
  // This object's distance from the entity, in units of the prompt's canvas.
  vec3 offset{0};

  RECORD(EntityPositionPromptBehaviour);

 private:
  void initialize() override { onLateUpdate(); }
  void onLateUpdate() override;
};

// Shows each entity of the prompt in a copy of `slot`. The copy is a view of the entity: it glows, receives taps, and
// may have observers that draw the entity.
//
// If the slot has a child "Place", the entity is also shown there as it looks elsewhere in the match, for example as a
// card. The component PileFlavors on the same object as this one selects that look. Warriors and pawns are shown at the
// child "Feet" instead, if there is one.
class EntitiesPromptBehaviour : public PromptBehaviour<EntitiesPrompt> {
 public:
  // An inactive object that is copied for each choice. The copies become its siblings.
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

// Like EntitiesPromptBehaviour, but shows the choices page by page.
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

// Like EntitiesPromptBehaviour, but for a MultiEntitySelectPrompt, with a button to confirm and a counter of the picks.
class MultiEntitySelectPromptBehaviour final : public EntitiesPromptBehaviour {
 public:
  Ref<Button> button;
  Ref<Label> counter;
  // Whether the player gains what they pick, or can take it back with Undo. By keys, the confirm button is then always
  // selected after the last pick.
  bool isHarmless = false;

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
  // The key of the text that shows the current number, {0}, and the greatest allowed number, {1}.
  std::string descriptionKey;
  Ref<Label> description, confirmText;
  Ref<Button> minusButton, plusButton, confirmButton, allButton;

  void Event_Increment() { dial(1); }
  void Event_Decrement() { dial(-1); }
  void Event_Resolve();
  // Confirms the greatest allowed number, whatever the current one is.
  void Event_ResolveAll();

  RECORD(SelectIntegerForEntityPromptBehaviour);

 private:
  void initialize() override { dial(0); }
  void dial(int change);

  // While this exists, a lesson points at the button that the player should press next.
  Subscription pointer;
};

}  // namespace client::match
