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

// The service through which a person answers. For each step of a question it runs the command of that step's kind, and
// it stands between that command and all taps and buttons, which it holds against a lesson's filters.
class KavonSelectionResponder final : public Component, public IVersionedModel {
 public:
  static KavonSelectionResponder& Get();

  // Moves with each new step, and when the question ends.
  std::uint64_t Version() const override { return version; }
  // Also moves with each choice within a step, which may change what MayAdvance() and HasUndo() answer.
  std::uint64_t ChoiceVersion() const { return version + choices; }

  bool HasSelection() const;
  // Whether taps count now: a command runs, and neither the camera, a lesson nor a dialog holds it up.
  bool TakesInput() const;

  // Whether the current step is answered in a prompt, not on the table.
  bool AsksInPrompt() const;
  // Whether that has opened.
  bool HasOpenPrompt() const;

  // Whether the last step has yet to end.
  bool IsLeaving() const { return leaving && !leaving->Completed(); }

  // Each answers whether it had an effect. What comes too early is refused, not kept for later.
  bool AttemptSubmitSelection(EntityID entity);
  bool AttemptCancel();
  // Whether another tap on it still belongs to the double click that has chosen it, and so doesn't take it back.
  bool HasJustChosen(EntityID entity) const;
  // Goes on where it may, and otherwise back.
  bool AttemptAdvance();

  // Of the current step; false without a question. The first is only what the rules allow.
  bool MayAdvance() const;
  bool MayLeave() const;

  // What a lesson allows: everything, outside of one. A copy counts as its original, a card as any of its abilities.
  bool FiltersActive() const;
  bool ValidateSelection(EntityID entity) const;
  bool ValidateSelection(int number) const;
  bool ValidateAdvance() const;

  // Whether the current step offers the entity, or with `recurseAbilities` one of its abilities.
  bool EntityIsSelectable(const EntityComponent& entity, bool recurseAbilities = true) const;
  // Whether choosing it as the first step leads to a further one.
  bool EntityHasLeafSelection(const EntityComponent& entity, bool recurseAbilities = true) const;

  bool AdvanceWouldEndTurn() const;
  // Whether UndoAbilityID() may be submitted. `selectionCount` gets how many choices the step has, or -1.
  bool HasUndo(int* selectionCount = nullptr) const;

  // With each tap, also one that is refused.
  Event<EntityID> OnAttemptSubmitSelection;
  // For the prompt line: with the step whose prompt it should show, and with none when that is over.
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
