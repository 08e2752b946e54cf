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

// At fixed windows of a turn the player is offered all that can be activated, again and again, until the player passes
// or the window closes. The faction moves its turn location into the window and out of it.
namespace game {

// Runs what a player has picked of some abilities: pays for it, runs it on what was chosen for it, and makes all steps
// so far final unless the ability can be taken back.
class ReccuringAbilitySelection : public KavonAction {
 public:
  using KavonAction::KavonAction;

  // Stays false when the player passes: by an answer that names no ability, or by none at all.
  bool selectionMade = false;
  AbilityDefinition* selectedAbility = nullptr;

 private:
  Steps<ActionPtr> execute() override;
};

using AbilityList = std::vector<AbilityDefinition*>;
using AbilityPicker = TargetPicker<std::shared_ptr<EntityIDTargetResponses>>;

// A question for one of these abilities and its targets. The player may skip it, and may cancel the choice of targets
// unless the ability has a GeneralPhaseButton of its own.
std::shared_ptr<AbilityPicker> OfferAbilities(const AbilityList& abilities, KavonPlayerEntity& player,
                                              std::string_view prompt);
// The value of its StepTwoSelectionPhaseButton, for a question that is made otherwise.
OrderedMap<EntityID, PhaseButtonTypes> StepTwoPhaseButtons(const AbilityList& abilities);
// Whether there is more to choose than taking back a step.
bool HasMoreThanUndo(const AbilityList& abilities);
// The abilities of that type which the cards of an area offer, and the player can pay for now.
AbilityList CardAbilities(KavonPlayerEntity& player, const Entity& area, AbilityTypes type, const Context& context);
// What a faction is offered that has all of its daylight in one question: the abilities of its cards, then these of its
// own, and last the undo ability if there is a step to take back.
AbilityList DaylightAbilitiesWith(const AbilityList& own, KavonPlayerEntity& player, const Context& context);

// Asks for one of some abilities and runs it, or asks another question of that form. A pass is a step of its own:
// taking it back leads back to the question, and leaves what was done before.
//
//   const auto choice = Make<AbilityChoice>(player, OfferAbilities(abilities, player, prompt));
//   co_yield choice;
//   if (choice->passed) co_return;
class AbilityChoice : public KavonAction {
 public:
  enum class Pass {
    IsAStep,
    IsAStepAmongOthers,  // without an earlier step, it would make a question necessary that only offers to take it back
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

// A question that offers only to take back the latest step, and does so if the player wants; passing confirms. None
// when there is no such step.
std::shared_ptr<Picker> LastChanceToUndo(KavonPlayerEntity& player, std::string_view prompt);
// The same before the evening's draw, which makes the whole turn final.
std::shared_ptr<Picker> ConfirmEndOfTurn(KavonPlayerEntity& player);

// The cards and abilities that can be activated in birdsong, as long as the turn location stays. Without any, nothing
// is asked.
class BirdsongActivations : public KavonAction {
 public:
  explicit BirdsongActivations(KavonPlayerEntity& player, std::string prompt = Prompts::BirdsongActivations)
      : KavonAction(player.match), player(player), prompt(std::move(prompt)) {}

 private:
  Steps<ActionPtr> execute() override;

  KavonPlayerEntity& player;
  std::string prompt;
};

// Crafting and all else that can be activated at the start of daylight, as long as the turn location is
// Checkpoints::Daylight. The player is asked also when there is nothing, unless there is a step to take back.
class DaylightActivations : public KavonAction {
 public:
  explicit DaylightActivations(KavonPlayerEntity& player, std::string prompt = Prompts::DaylightActivations)
      : KavonAction(player.match), player(player), prompt(std::move(prompt)) {}

 private:
  Steps<ActionPtr> execute() override;

  KavonPlayerEntity& player;
  std::string prompt;
};

// Crafting alone, as long as the turn location stays. The player is asked at least once.
class CraftActivations : public KavonAction {
 public:
  // What happens when nothing is left to craft.
  enum class AdvanceMode {
    Auto,                    // the loop ends
    RequireSelection,        // the player is asked until passing
    RequireSelectionIfUndo,  // the same, as long as there is a step to take back
  };

  explicit CraftActivations(KavonPlayerEntity& player, AdvanceMode mode = AdvanceMode::Auto)
      : KavonAction(player.match), player(player), mode(mode) {}

 private:
  Steps<ActionPtr> execute() override;

  KavonPlayerEntity& player;
  AdvanceMode mode;
};

}  // namespace game
