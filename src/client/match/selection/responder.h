#pragma once

#include <cstdint>
#include <memory>

#include "client/match/selection/offers.h"
#include "client/ui/entities/entity_component.h"
#include "foundation/attributes/versioned_model.h"
#include "foundation/commands/command.h"
#include "runtime/component.h"

namespace client::match {

class KavonSelectionCommand;

// The service through which a person answers questions. For each step of a question it runs the command for the step's
// kind. Taps on entities and the HUD's buttons go through this service, which checks them against a lesson's filters.
class KavonSelectionResponder final : public Component, public IVersionedModel {
 public:
  static KavonSelectionResponder& Get();

  // Changes with each new step, and when the question ends.
  std::uint64_t Version() const override { return version; }
  // Like Version(), but also changes with each choice within a step, which may affect MayAdvance() and HasUndo().
  std::uint64_t ChoiceVersion() const { return version + choices; }

  bool HasSelection() const;
  // Returns whether the player can answer the current question with a tap now. Returns false if there is no question,
  // during a camera flight, a lesson's explanations or a dialog, and just after the question has surprised the player.
  bool TakesInput() const;

  // Whether the current step is answered in a prompt, not on the table.
  bool AsksInPrompt() const;
  // Returns whether the prompt of the current step has opened.
  bool HasOpenPrompt() const;

  // Returns whether the previous step's command still has to finish, for example with a camera flight.
  bool IsLeaving() const { return leaving && !leaving->Completed(); }

  // The Attempt functions return whether they had an effect. Taps that come too early are refused, not kept for later.
  bool AttemptSubmitSelection(EntityID entity);
  bool AttemptCancel();
  // Returns whether the current tap on the entity is still part of the double click that has chosen it. Such a tap
  // doesn't undo the choice.
  bool HasJustChosen(EntityID entity) const;
  // Finishes the current step if that is allowed, and otherwise tries to cancel it. Unlike AttemptSubmitSelection() and
  // AttemptCancel(), it checks TakesInput() only if the step is answered in a prompt.
  bool AttemptAdvance();

  // These return whether the player may finish or leave the current step, and false if no question is open.
  // MayAdvance() doesn't check whether a lesson allows it.
  bool MayAdvance() const;
  bool MayLeave() const;

  // FiltersActive() returns whether a lesson restricts what the player can do now. The Validate functions return
  // whether the lesson allows an action, and always true without such a restriction. For a temporary copy of an entity,
  // the original is checked. A card is also allowed if one of its abilities is.
  bool FiltersActive() const;
  bool ValidateSelection(EntityID entity) const;
  bool ValidateSelection(int number) const;
  bool ValidateAdvance() const;

  // Returns whether the player can choose the entity now, or with `recurseAbilities` one of its abilities.
  bool EntityIsSelectable(const EntityComponent& entity, bool recurseAbilities = true) const;
  // Returns whether choosing the entity in the first step of the question leads to another step.
  bool EntityHasLeafSelection(const EntityComponent& entity, bool recurseAbilities = true) const;

  bool AdvanceWouldEndTurn() const;
  // Returns whether the current step offers the undo. Sets `selectionCount` to the number of choices in this step, or
  // to -1 if that is unknown.
  bool HasUndo(int* selectionCount = nullptr) const;

  // Raised with the entity of each tap, even if the tap is refused.
  Event<EntityID> OnAttemptSubmitSelection;
  // Raised with the step whose text the prompt line should show, and with nullptr when that step is over.
  Event<const SelectionNode*> OnPromptLine;

  RECORD(KavonSelectionResponder);

 private:
  void onLateUpdate() override;
  void onDestroy() override { interrupt(); }
  void present(SelectionNode& node);
  void interrupt();

  std::shared_ptr<SelectionNode> cachedChoice;
  std::shared_ptr<KavonSelectionCommand> command;
  CommandPtr leaving;
  bool presentAgain = false;
  std::uint64_t version = 0;
  std::uint64_t choices = 0;
  EntityID chosen;
  double chosenAt = 0;
};

}  // namespace client::match
