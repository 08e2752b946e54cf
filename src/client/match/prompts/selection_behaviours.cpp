/*
 * Runs the prompts in which a player answers by picking entities, looking through pages of cards
 * or setting a number. The prompt object holds the answer and its limits. The components draw from
 * it, change it and finally resolve it, so what is on the screen follows the prompt. Leaving a
 * question and putting it aside are handled apart from its contents, by SelectionPromptBehaviour.
 * The subclasses of EntitiesPromptBehaviour call its initialize() before their own steps, because
 * it makes the slots.
 */
#include "client/match/prompts/selection_behaviours.h"

#include <algorithm>

#include "client/core/data/value_data.h"
#include "client/match/input/initial_selection.h"
#include "client/match/model/entity_kinds.h"
#include "client/match/selection/responder.h"
#include "client/match/selection/surroundings.h"
#include "client/ui/moves/spaces.h"
#include "client/ui/navigation/axial_navigator.h"
#include "client/ui/navigation/create_input_context.h"
#include "client/ui/navigation/input_context.h"
#include "client/ui/prompts/hardware_back.h"
#include "client/ui/views/view_manager.h"
#include "foundation/commands/finder.h"
#include "foundation/localization/localizer.h"
#include "platform/scene/scene_json.h"
#include "platform/scene/transform.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "runtime/object_path.h"

namespace client::match {

// Runs when the prompt is set up and again after each toggle in Event_MinimizingFunction(), so it
// must stay repeatable.
void SelectionPromptBehaviour::initialize() {
  const bool mayDismiss = Prompt()->MayDismiss();
  if (dismissButton) dismissButton->SetActive(mayDismiss);
  const auto& step = Prompt()->Step;
  // A prompt without a step asks nothing, so closing it costs nothing. For a step that doesn't
  // lead back, it takes a dismiss button that gives nothing up. With a "No ambush" button,
  // `dismissingGivesUp` is true, so Escape is not handled here.
  const bool isHarmless = !step || LeadsBack(*step) || (dismissButton && !dismissingGivesUp);
  // While the prompt is put aside, Escape is meant for the table.
  OrThrow(Object().Find<HardwareBackEvents>()).SetEnabled(mayDismiss && isHarmless && !isAside());
}

SelectionPromptBehaviour* SelectionPromptBehaviour::Minimized() {
  const auto& all = Listed<SelectionPromptBehaviour>::All();
  // IsLive() comes first, so the state of a listed prompt is read only while it is live. If
  // several are aside, the first in the list is returned.
  const auto found = std::ranges::find_if(all, [](const auto* each) { return IsLive(*each) && each->isAside(); });
  return found == all.end() ? nullptr : *found;
}

bool SelectionPromptBehaviour::QuestionIsAside() {
  return std::ranges::any_of(Listed<SelectionPromptBehaviour>::All(),
                             [](const auto* each) { return IsLive(*each) && each->isAside() && each->Prompt()->Step; });
}

bool SelectionPromptBehaviour::ShowsWayOut() {
  return std::ranges::any_of(Listed<SelectionPromptBehaviour>::All(),
                             [](const auto* each) { return IsLive(*each) && each->hasWayOut(); });
}

std::string SelectionPromptBehaviour::GivingUp() {
  for (const SelectionPromptBehaviour* each : Listed<SelectionPromptBehaviour>::All())
    if (IsLive(*each) && each->hasWayOut() && each->dismissingGivesUp)
      return OrThrow(each->dismissButton->FindBelow<Label>()).Text();
  return {};
}

void SelectionPromptBehaviour::Event_MinimizingFunction() {
  // isAside() reads whether `handle` is active, so the new state must be worked out before the
  // handle changes, and initialize() must run after it.
  const bool aside = !isAside();
  panel->SetActive(!aside);
  handle->SetActive(aside);
  OrThrow(Object().Find<CreateInputContext>()).SetEnabled(!aside);
  initialize();  // decides again whether Escape closes the prompt
  // If a pointer has put a question aside, keys begin at the button that brings it back, and not where they were
  // before.
  if (!aside || !Prompt()->Step || SelectedControl()) return;
  OrThrow(handle->FindBelow<InitialSelectionForcePriority>()).Force();
  if (auto* contexts = FindOnEventSystem<InputContextManager>()) contexts->RefreshSelection();
}

void EntityPositionPromptBehaviour::onLateUpdate() {
  const DataComposition* about = prompt ? prompt->PromptData.get() : nullptr;
  const auto* id = about ? about->TryGetOne<IDComponent<EntityID>>() : nullptr;
  const EntityView* view = id ? ViewManager::Get().Find(id->ID) : nullptr;
  // Without a prompt, an ID or a view, the object simply stays where it was last put.
  if (!view) return;
  // The view may hang elsewhere in the scene, so its place is first converted to the coordinates
  // of this object's parent, which SetLocalPosition() needs.
  const vec3 seen = PlaceUnder(view->Object(), OrThrow(Object().Parent())).position;
  TransformOf(*this).SetLocalPosition(seen + offset);
}

void EntitiesPromptBehaviour::initialize() {
  ViewManager& views = ViewManager::Get();
  for (EntityComponent* choice : Prompt()->Choices) {
    SceneObject& made = Copy(*slot, slot->Parent());
    // The slot that serves as the pattern is inactive, so its copy has to be switched on.
    made.SetActive(true);
    slots.emplace_back(&made);
    EntityView& view = OrThrow(made.Find<EntityView>());
    view.Init(choice, nullptr);
    // An entity that already has a view, for example on the board, keeps that one as its
    // registered view. Lookups through the ViewManager then still lead there, and not into the
    // prompt.
    if (!views.HasViewFor(choice->ID())) views.AddView(view);
    addFace(*choice, view);
  }
}

void EntitiesPromptBehaviour::addFace(EntityComponent& choice, EntityView& slotView) {
  const bool stands = Is(choice, KavonEntityFlags::Warrior | KavonEntityFlags::Pawn);
  // A warrior is put at "Feet" if the slot has that child, and otherwise at "Place". A card goes
  // straight to "Place". If neither is found, the slot view remains without a face.
  SceneObject* place = stands ? FindChild(slotView.Object(), "Feet") : nullptr;
  if (!place) place = FindChild(slotView.Object(), "Place");
  if (!place) return;
  UnitView& unit = PoolManager::Get().Spawn<UnitView>(ViewManager::Get().defaultUnit, nullptr, place);
  // Units on this layer don't glow when they can be chosen. Their slot does.
  unit.Layer = ViewLayers::UI;
  unit.Init(&choice, nullptr);
  faces.push_back({&unit, unit.Request({.Requester = this, .Parent = place})});
}

// The faces were spawned through the PoolManager and are ended here explicitly. A view may be gone
// by now, so each reference is tested first.
void EntitiesPromptBehaviour::onDestroy() {
  for (const Face& face : faces)
    if (face.view) face.view->DestroyNow();
}

void SelectCardPromptBehaviour::initialize() {
  EntitiesPromptBehaviour::initialize();
  if (noCardsText) noCardsText->SetActive(slots.empty());
  // With 3 per page, 3 slots need no arrows, but 4 slots do.
  for (const Ref<Button>& arrow : {previousButton, nextButton})
    arrow->Object().SetActive(std::ssize(slots) > countPerPage);
  showPage(0);
}

void SelectCardPromptBehaviour::showPage(int page) {
  currentPage = page;
  // Integer division gives the page of a slot: with 3 per page, indices 0 to 2 are on page 0, and
  // 3 to 5 on page 1. `countPerPage` must not be 0.
  for (int index = 0; index < std::ssize(slots); ++index) slots[index]->SetActive(index / countPerPage == page);
  // Counts each call, even one that stays on the same page because there is no further one.
  // Version() returns this number.
  ++turns;
}

void MultiEntitySelectPromptBehaviour::initialize() {
  EntitiesPromptBehaviour::initialize();
  if (counter) counter->Object().SetActive(asked().ShowCounter);
  // `drawn` is still empty here and so differs from any result, even one without picks. This call
  // therefore sets up the button and the counter at once.
  onUpdate();
}

void MultiEntitySelectPromptBehaviour::onUpdate() {
  // Compares the picked IDs and not just their number, so exchanging one pick for another also
  // redraws.
  if (!prompt || drawn == asked().Result()) return;
  // Must be worked out before `drawn` is replaced. It is false for the first drawing and when a
  // pick is undone, so the selection jumps to the confirm button only after a new pick.
  const bool hasPicked = drawn && asked().Result().size() > drawn->size();
  drawn = asked().Result();
  button->SetInteractable(asked().Resolvable());
  // There may be fewer choices than the limit: with 3 choices and a limit of 5, the third pick
  // already leaves nothing more to add.
  const bool isFull = asked().Count() == asked().MaxToSelect || drawn->size() == asked().Choices.size();
  // With keys or a gamepad, the last pick is still selected, and another press would undo it. So this selects the
  // confirm button instead. But a player who keeps pressing could then confirm by accident, and lose something.
  // mayConfirmNext() prevents that.
  if (hasPicked && isFull && asked().Resolvable() && SelectedControl() && mayConfirmNext() &&
      SelectIfAllowed(button.Get()))
    OrThrow(FindOnEventSystem<InputContextManager>()).PressGuard.Change(*button);
  auto* lessons = Finder::TryFind<ISelectionLessons>();
  // A question that can be confirmed with no picks at all still gets no pointer until something is
  // picked.
  const bool isNext =
      lessons && KavonSelectionResponder::Get().FiltersActive() && asked().Resolvable() && !drawn->empty();
  // Assigning nullptr drops the earlier pointer, for example after a pick is undone.
  pointer = isNext ? lessons->PointAt(button->Object()) : nullptr;
  if (counter)
    counter->SetText(
        L::LT("prompts.choice.counter", {std::to_string(asked().Count()), std::to_string(asked().MaxToSelect)}));
}

// Returns whether the confirm button may be selected: if the picks are harmless, the question can be left, a lesson
// guides the choice, or the player has moved the selection within the prompt.
bool MultiEntitySelectPromptBehaviour::mayConfirmNext() const {
  const auto* navigator = FindOnEventSystem<AxialSelectionNavigator>();
  // Only a move that ended on a control below this object counts. Without a navigator there is no
  // such move, and the other three conditions decide.
  const Selectable* reached = navigator ? navigator->LastMove().to.Get() : nullptr;
  return isHarmless || asked().MayDismiss() || KavonSelectionResponder::Get().FiltersActive() ||
         (reached && reached->Object().IsBelow(Object()));
}

void MultiEntitySelectPromptBehaviour::Event_CommitSelection() { asked().Resolve(); }

// All changes of the number pass through here. initialize() calls it with 0, which draws the texts
// and buttons without touching the selection.
void SelectIntegerForEntityPromptBehaviour::dial(int change) {
  SelectIntegerForEntityPrompt& asked = *Prompt();
  asked.SetResult(asked.Result() + change);
  // When the player has set the number with a pointer, or comes back to the prompt after putting it aside, keys begin
  // at the button that confirms this number. Elsewhere, a press could confirm another number.
  if (change != 0) {
    OrThrow(Object().Find<CreateInputContext>()).initialSelectionPriority = {confirmButton.Get()};
    if (!SelectedControl()) OrThrow(FindOnEventSystem<InputContextManager>()).RefreshSelection();
  }
  // Reads the number back from the prompt, so the texts and buttons show what it really holds.
  const int number = asked.Result();
  description->SetText(L::LT(descriptionKey, {std::to_string(number), std::to_string(asked.MaxToSelect)}));
  confirmText->SetText(L::LT("prompts.movenumber.confirm", {std::to_string(number)}));
  // With a range from 1 to 4, minus is disabled at 1 and plus at 4.
  minusButton->SetInteractable(number > asked.MinToSelect);
  plusButton->SetInteractable(number < asked.MaxToSelect);
  // The rest applies only if the prompt accepts one particular number.
  if (!asked.FilteredChoice) return;
  const int wanted = *asked.FilteredChoice;
  const bool wantsAll = wanted == asked.MaxToSelect;
  confirmButton->SetInteractable(number == wanted);
  allButton->SetInteractable(wantsAll);
  // If 2 is wanted of at most 4, the pointer is on plus at 1, on minus at 3 and on confirm at 2.
  // If 4 is wanted, it is on the button for all, whatever the number is.
  const Ref<Button> next = wantsAll          ? allButton
                           : number < wanted ? plusButton
                           : number > wanted ? minusButton
                                             : confirmButton;
  if (auto* lessons = Finder::TryFind<ISelectionLessons>()) pointer = lessons->PointAt(next->Object());
}

void SelectIntegerForEntityPromptBehaviour::Event_Resolve() {
  // If the responder rejects the number, the prompt isn't resolved, and the player can choose
  // again.
  if (KavonSelectionResponder::Get().ValidateSelection(Prompt()->Result())) Prompt()->Resolve();
}

void SelectIntegerForEntityPromptBehaviour::Event_ResolveAll() {
  // From 2 with a maximum of 5, this dials by 3. Event_Resolve() then applies the same check as
  // for a number set by hand.
  dial(Prompt()->MaxToSelect - Prompt()->Result());
  Event_Resolve();
}

// The two records that name EntitiesPromptBehaviour as their base don't repeat `slot`, which is
// described there.
DESCRIBE_RECORD(SelectionPromptBehaviour, void, MEMBER(dismissButton, "dismissButton"),
                MEMBER(dismissingGivesUp, "dismissingGivesUp"), MEMBER(panel, "panel"), MEMBER(handle, "handle"),
                OPERATION(Event_MinimizingFunction, "Event_MinimizingFunction"))
DESCRIBE_RECORD(EntityPositionPromptBehaviour, void, MEMBER(offset, "offset"))
DESCRIBE_RECORD(EntitiesPromptBehaviour, void, MEMBER(slot, "slot"))
DESCRIBE_RECORD(SelectCardPromptBehaviour, EntitiesPromptBehaviour, MEMBER(countPerPage, "countPerPage"),
                MEMBER(noCardsText, "noCardsText"), MEMBER(previousButton, "previousButton"),
                MEMBER(nextButton, "nextButton"), OPERATION(Event_DecrementDisplay, "Event_DecrementDisplay"),
                OPERATION(Event_IncrementDisplay, "Event_IncrementDisplay"))
DESCRIBE_RECORD(MultiEntitySelectPromptBehaviour, EntitiesPromptBehaviour, MEMBER(button, "button"),
                MEMBER(counter, "counter"), MEMBER(isHarmless, "isHarmless"),
                OPERATION(Event_CommitSelection, "Event_CommitSelection"))
DESCRIBE_RECORD(SelectIntegerForEntityPromptBehaviour, void, MEMBER(descriptionKey, "descriptionKey"),
                MEMBER(description, "description"), MEMBER(confirmText, "confirmText"),
                MEMBER(minusButton, "minusButton"), MEMBER(plusButton, "plusButton"),
                MEMBER(confirmButton, "confirmButton"), MEMBER(allButton, "allButton"),
                OPERATION(Event_Increment, "Event_Increment"), OPERATION(Event_Decrement, "Event_Decrement"),
                OPERATION(Event_Resolve, "Event_Resolve"), OPERATION(Event_ResolveAll, "Event_ResolveAll"))

}  // namespace client::match
