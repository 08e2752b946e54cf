/*
 * Drives the open question from frame to frame. A late update compares the current step with the
 * cached one, interrupts the old command and has SelectionCommands create the next one. Taps and
 * buttons come in through the Attempt functions, which hand them to the command or to the root of
 * the question, and a later late update picks up the change of step that follows. The queries read
 * the current step afresh, and the Validate functions consult the lesson's filters for it.
 */
#include "client/match/selection/responder.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "client/match/data/piece_data.h"
#include "client/match/data/selection_filters.h"
#include "client/match/host/varne_match.h"
#include "client/match/model/entity_kinds.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/nodes/choices.h"
#include "client/match/nodes/selection.h"
#include "client/match/selection/selection_command.h"
#include "foundation/commands/finder.h"
#include "foundation/json/json.h"
#include "game/attributes.h"
#include "platform/ui/pointer_events.h"
#include "runtime/clock.h"
#include "runtime/log.h"

namespace client::match {
namespace {

SelectionNode* currentStep() { return Selection::Get().CurrentChoice(); }

// Returns the filters by which a lesson limits the choices, or nullptr if there are none or no question is open.
const SelectionFiltersData* steering() { return currentStep() ? ActiveSelectionFilters() : nullptr; }

// Tests the entity's own ID first, and its abilities only if that fails and recursion is wanted.
// An entity without AbilityData is judged by its own ID alone.
template <class Test>
bool itOrAnAbility(const EntityComponent& entity, bool recurseAbilities, Test test) {
  const auto* abilities = recurseAbilities ? entity.TryGetOne<AbilityData>() : nullptr;
  return test(entity.ID()) || (abilities && std::ranges::any_of(abilities->EntityIDs(), test));
}

}  // namespace

KavonSelectionResponder& KavonSelectionResponder::Get() { return Finder::FindOrThrow<KavonSelectionResponder>(); }

void KavonSelectionResponder::onLateUpdate() {
  SelectionNode* const node = currentStep();
  // The flag is cleared before the early return, so one request leads to one presentation at most.
  const bool again = std::exchange(presentAgain, false);
  if (node == cachedChoice.get() && !again) return;

  // A new step raises `version`, and the same step shown again raises `choices`. ChoiceVersion()
  // is their sum, so it grows by one here in both cases.
  ++(node == cachedChoice.get() ? choices : version);
  // Sharing the node keeps it alive, so a later step can't get the same address and be mistaken
  // for this one.
  cachedChoice = node ? node->Share() : nullptr;
  // The old command must clean up before the next one is created, because the new one waits for
  // the exit command that interrupt() stores in `leaving`.
  interrupt();
  if (node) present(*node);
}

void KavonSelectionResponder::present(SelectionNode& node) {
  const SelectionFiltersData* filters = MatchSelectionFilters();
  // If the lesson answers the step itself, no command is created, and TakesInput() stays false for
  // it.
  if (filters && filters->AutoSelectActive() && filters->AutoSelectIfNeeded(node)) return;
  // interrupt() has already cleared `command`. If Create() throws, it is still nullptr, and the
  // step is reported below like one of an unknown kind.
  CatchAndLog([&] { command = SelectionCommands::Create(node); });
  if (command) {
    Start(command);
  } else {
    LogError("No matching selection command found for {} with Kind {}", TypeName(typeid(node)), node.Kind());
    ReportStuckMatch();
  }
}

void KavonSelectionResponder::interrupt() {
  const auto ended = std::exchange(command, nullptr);
  if (!ended) return;
  ended->Interrupted();
  // Without a new exit command the old one is kept. If step A is still flying out when step B is
  // interrupted before it was shown, step C still waits for A's flight.
  if (ended->Exit()) leaving = ended->Exit();
}

bool KavonSelectionResponder::HasSelection() const { return currentStep(); }
bool KavonSelectionResponder::TakesInput() const { return command && command->TakesInput(); }
bool KavonSelectionResponder::AsksInPrompt() const { return command && command->HasPrompt(); }
bool KavonSelectionResponder::HasOpenPrompt() const { return command && command->HasOpenPrompt(); }
bool KavonSelectionResponder::MayAdvance() const { return currentStep() && currentStep()->MayAdvance(); }
bool KavonSelectionResponder::MayLeave() const { return currentStep() && match::MayLeave(*currentStep()); }

bool KavonSelectionResponder::AttemptSubmitSelection(EntityID entity) {
  OnAttemptSubmitSelection.Raise(entity);
  // This must be asked before the tap is submitted, because `chosen` and `chosenAt` are
  // overwritten below.
  const bool again = HasJustChosen(entity);
  if (!command || !command->SubmitSelection(entity)) return false;
  ++choices;
  // The second tap of a double click counts as a success, but doesn't move `chosenAt`. Otherwise a
  // series of quick taps would prolong the double click without end.
  if (again) return true;
  chosen = entity;
  chosenAt = Clock::Main().UnscaledTime();
  return true;
}

bool KavonSelectionResponder::HasJustChosen(EntityID entity) const {
  // A second tap soon after the first is part of a double click. A later tap is meant to undo the choice.
  return chosen == entity && platform::PressStartTime() - chosenAt < platform::slowestDoubleClick;
}

// If canceling only clears the choice in the current step, this step stays current, and must be presented again.
bool KavonSelectionResponder::AttemptCancel() {
  if (!command || !MayLeave() || !command->CancelSelection()) return false;
  return presentAgain = true;
}

bool KavonSelectionResponder::AttemptAdvance() {
  if (AsksInPrompt() && !TakesInput()) return false;
  // Finishing comes before canceling. If the step may advance but the lesson forbids it, control
  // goes on to the attempt to cancel below.
  if (MayAdvance() && ValidateAdvance()) {
    currentStep()->Root().Advance();
    return true;
  }
  if (!MayLeave()) return false;
  // This goes straight to the root and not through the command, so the command is still running.
  // The flag makes the next late update interrupt it even if the step stays the same.
  currentStep()->Root().Cancel();
  return presentAgain = true;
}

bool KavonSelectionResponder::FiltersActive() const { return ActiveSelectionFilters(); }

bool KavonSelectionResponder::ValidateSelection(EntityID id) const {
  const SelectionFiltersData* filters = steering();
  // This dereferences `filters` and the current step, so it may be called only after the null
  // check below. steering() returns filters only while a step is open.
  const auto allowed = [&](EntityID each) { return filters->CanSelect(each, *currentStep()); };
  if (!filters || allowed(id)) return true;
  const EntityComponent* entity = MatchEntities().Find(id);
  if (!entity) return false;
  // A temporary copy is judged by its original's ID alone, without a look at abilities.
  if (RealID(*entity) != id) return allowed(RealID(*entity));
  // The entity's own ID has already been refused here, so only an ability can still allow it.
  // Players are excluded, so an allowed ability of a player doesn't make the player a valid
  // choice.
  return itOrAnAbility(*entity, !Is(*entity, KavonEntityFlags::Player), allowed);
}

bool KavonSelectionResponder::ValidateSelection(int number) const {
  return !steering() || steering()->CanSelect(number, *currentStep());
}

bool KavonSelectionResponder::ValidateAdvance() const { return !steering() || steering()->MustAdvance(); }

bool KavonSelectionResponder::EntityIsSelectable(const EntityComponent& entity, bool recurseAbilities) const {
  // The same ID must be both offered and allowed. A card that is offered but forbidden doesn't
  // pass because of an ability that is allowed but not offered.
  return currentStep() && itOrAnAbility(entity, recurseAbilities, [&](EntityID id) {
           return Offers(*currentStep(), id) && ValidateSelection(id);
         });
}

bool KavonSelectionResponder::EntityHasLeafSelection(const EntityComponent& entity, bool recurseAbilities) const {
  const SelectionNode* root = Selection::Get().CurrentOffer().get();
  return root && itOrAnAbility(entity, recurseAbilities, [&](EntityID id) {
           return Offers(*root, id) && root->As<IEntityListSelection>()->PeekNode(id);
         });
}

bool KavonSelectionResponder::AdvanceWouldEndTurn() const {
  const SelectionNode* node = currentStep();
  return node && node->Attributes().GetAttributeValue(KavonAttributes::ThisWillEndTurnIfPassed, false);
}

bool KavonSelectionResponder::HasUndo(int* selectionCount) const {
  // Without an undo ability the node counts as missing, so the result is false and the count is
  // -1, even if a step is open.
  const SelectionNode* node = UndoAbilityID() ? currentStep() : nullptr;
  int count = -1;
  if (const auto* list = node ? node->As<IEntityListSelection>() : nullptr) {
    count = static_cast<int>(list->AvailableSelections().size());
  } else if (node && UndoButtonOf(*node)) {
    count = static_cast<int>(node->As<IArchetypeCustomChoice>()->Buttons().size());
  }
  // The count is written even if the function then returns false. A list of three entities without
  // an undo gives 3 and false.
  if (selectionCount) *selectionCount = count;
  return node && OffersUndo(*node);
}

DESCRIBE_RECORD(KavonSelectionResponder, void)

}  // namespace client::match
