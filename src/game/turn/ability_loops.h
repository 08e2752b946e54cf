#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/pickers/target_picker.h"
#include "game/match/kavon_action.h"
#include "game/match/prompts.h"

namespace foundation {
struct EntityIDTargetResponses;
}

// At certain points of a turn, called windows, the player is offered everything that can be activated. The question is
// repeated until the player passes or the window closes. A window is open while the player's turn location has a
// certain value: see checkpoints.h. The turn gets this value before the window, and another one afterwards.
namespace game {

// Runs the ability that the player has picked. It pays for the ability, runs it on the targets that were chosen, and
// makes all steps so far final unless the ability can be undone or canceled.
class ReccuringAbilitySelection : public KavonAction {
 public:
  using KavonAction::KavonAction;

  // Whether the player has chosen an ability. False if the player has passed.
  bool selectionMade = false;
  AbilityDefinition* selectedAbility = nullptr;

 private:
  Steps<ActionPtr> execute() override;
};

using AbilityList = std::vector<AbilityDefinition*>;
using AbilityPicker = TargetPicker<std::shared_ptr<EntityIDTargetResponses>>;

// Creates a question for one of these abilities and its targets. The player may skip the question. While choosing the
// targets, the player has a button to cancel. An ability can replace this button with its attribute GeneralPhaseButton.
std::shared_ptr<AbilityPicker> OfferAbilities(const AbilityList& abilities, KavonPlayerEntity& player,
                                              std::string_view prompt);
// Returns for each ability the button that is shown while the player chooses the ability's targets. OfferAbilities()
// uses these buttons. If you create a question in another way, store them in its attribute StepTwoSelectionPhaseButton.
OrderedMap<EntityID, PhaseButtonTypes> StepTwoPhaseButtons(const AbilityList& abilities);
// Returns whether there is anything to choose besides undoing a step.
bool HasMoreThanUndo(const AbilityList& abilities);
// Returns the abilities of this type that the player can pay for now and that belong to cards in `area`.
AbilityList CardAbilities(KavonPlayerEntity& player, const Entity& area, AbilityTypes type, const Context& context);
// Returns the abilities for the main question of daylight: those of the player's cards, then `own`, and last the undo
// ability if there is a step to undo.
AbilityList DaylightAbilitiesWith(const AbilityList& own, KavonPlayerEntity& player, const Context& context);

// Asks the player to choose an ability, and runs it. To do something else with the answer, replace `answerAction`. A
// pass is recorded as a step of its own, so that undoing it returns to the question and keeps everything that was done
// before.
//
//   const auto choice = Make<AbilityChoice>(player, OfferAbilities(abilities, player, prompt));
//   co_yield choice;
//   if (choice->passed) co_return;
class AbilityChoice : public KavonAction {
 public:
  enum class Pass {
    IsAStep,
    // The pass can be undone (IsAStep) if there is an earlier step to undo, otherwise it can't (IsFinal). This way, a
    // pass alone doesn't make ConfirmEndOfTurn() ask another question.
    IsAStepAmongOthers,
    IsFinal,
  };

  AbilityChoice(KavonPlayerEntity& player, std::shared_ptr<AbilityPicker> pick, Pass pass = Pass::IsAStep)
      : KavonAction(player.match), player(player), pick(std::move(pick)), pass(pass) {}

  ActionPtr answerAction = Make<ReccuringAbilitySelection>(match);
  bool passed = false;

 private:
  Steps<ActionPtr> execute() override;

  KavonPlayerEntity& player;
  std::shared_ptr<AbilityPicker> pick;
  Pass pass;
};

// Returns a question that only offers to undo the latest step, and undoes it if the player wants; passing confirms the
// step. Returns nullptr if there is no step to undo.
std::shared_ptr<Picker> LastChanceToUndo(KavonPlayerEntity& player, std::string_view prompt);
// Returns a question whether to undo the latest step or to end the turn, or nullptr if there is no step to undo.
std::shared_ptr<Picker> ConfirmEndOfTurn(KavonPlayerEntity& player);

// Offers the cards and abilities that can be activated in birdsong, as long as the turn stays at the same checkpoint.
// If there are none, the player isn't asked.
class BirdsongActivations : public KavonAction {
 public:
  explicit BirdsongActivations(KavonPlayerEntity& player, std::string prompt = Prompts::BirdsongActivations)
      : KavonAction(player.match), player(player), prompt(std::move(prompt)) {}

 private:
  Steps<ActionPtr> execute() override;

  KavonPlayerEntity& player;
  std::string prompt;
};

// Offers crafting and everything else that can be activated at the start of daylight, as long as the turn location is
// Checkpoints::Daylight. If nothing can be activated when this action begins, there are two cases:
// - If there is a step to undo, the player isn't asked.
// - Otherwise, a question without choices tells the player that there is nothing to do.
class DaylightActivations : public KavonAction {
 public:
  explicit DaylightActivations(KavonPlayerEntity& player, std::string prompt = Prompts::DaylightActivations)
      : KavonAction(player.match), player(player), prompt(std::move(prompt)) {}

 private:
  Steps<ActionPtr> execute() override;

  KavonPlayerEntity& player;
  std::string prompt;
};

// Lets the player craft cards at the end of the turn, until the player passes or nothing is left to craft. The player
// is asked at least once. This also ends if an undo returns to an earlier part of the turn, or if the game is over.
class CraftActivations : public KavonAction {
 public:
  // What happens when nothing is left to craft.
  enum class AdvanceMode {
    Auto,                    // the action ends
    RequireSelection,        // the player is asked again, and has to pass
    RequireSelectionIfUndo,  // like RequireSelection, but only while there is a step to undo
  };

  explicit CraftActivations(KavonPlayerEntity& player, AdvanceMode mode = AdvanceMode::Auto)
      : KavonAction(player.match), player(player), mode(mode) {}

 private:
  Steps<ActionPtr> execute() override;

  KavonPlayerEntity& player;
  AdvanceMode mode;
};

}  // namespace game
