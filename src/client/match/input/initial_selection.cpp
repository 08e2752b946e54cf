#include "client/match/input/initial_selection.h"

#include <algorithm>
#include <utility>

#include "client/core/scene/or_throw.h"
#include "client/match/data/presentation_data.h"
#include "client/match/hud/undo_button.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/nodes/selection.h"
#include "client/match/selection/hints.h"
#include "client/match/selection/offers.h"
#include "client/match/sequences/watching.h"
#include "client/ui/navigation/axial_navigator.h"
#include "client/ui/navigation/create_input_context.h"
#include "client/ui/views/entity_view.h"
#include "foundation/attributes/core_attributes.h"
#include "foundation/commands/finder.h"
#include "game/attributes.h"
#include "game/content/ability_ids.h"
#include "game/entities/entity_names.h"
#include "platform/scene/scene_json.h"
#include "runtime/clock.h"

namespace client::match {
namespace {

constexpr double justNow = 3;

// Returns the entity of the control's view; nullptr if it has none, or outside of a match.
const EntityComponent* entityAbove(const Component& priority) {
  const auto* view = priority.Object().FindAbove<EntityView>();
  return view && Finder::TryFind<KavonSelectionResponder>() ? view->Data() : nullptr;
}

// Returns whether choosing the target would harm a partner or a wanderer's ally, for example in a battle, which can't
// be undone.
bool wouldHitPartner(const EntityComponent& target) {
  const auto isPartners = [](const EntityComponent* piece) {
    const EntityComponent* owner = MatchEntities().GetPlayerByAccount(piece->OwningPlayerID());
    return owner && (IsPartner(*owner) || RelationshipTo(*owner) > 3);
  };
  const SelectionNode* step = Selection::Get().CurrentChoice();
  if (!step) return false;
  // A revolt spares nobody in its clearing.
  if (step->Kind() == "RevoltSelection") return std::ranges::any_of(target.Children(), isPartners);
  return isPartners(&target) && !WordsForPartners(*step).empty();
}

}  // namespace

void InputContextAutoSelection::start() {
  SetModel(&KavonSelectionResponder::Get());
  taps = Model()->OnAttemptSubmitSelection.Listen([this](EntityID tapped) {
    if (tapped == UndoAbilityID()) undo = SelectedControl();
  });
}

void InputContextAutoSelection::dirtyUpdate() {
  selecting.Stop();
  const double now = Clock::Main().UnscaledTime();
  if (std::exchange(waits, !Model()->HasSelection())) {
    pause = now - leftAt;
  } else {
    leftAt = now;
  }
  if (Model()->HasSelection()) selecting = Start(selectAnew());
}

Steps<Wait> InputContextAutoSelection::selectAnew() {
  const auto& table = OrThrow(Object().Find<CreateInputContext>());
  auto& contexts = OrThrow(FindOnEventSystem<InputContextManager>());
  const auto isShown = [&] { return Model()->AsksInPrompt() ? Model()->HasOpenPrompt() : table.IsActive(); };
  bool wasElsewhere = false;
  for (; !Model()->TakesInput() || !isShown(); co_yield NextFrame{}) wasElsewhere = wasElsewhere || !table.IsActive();
  // The buttons know only in the next frame whether they can be used.
  co_yield NextFrame{};
  const double waited = std::exchange(pause, 0);
  const bool hasTakenBack = bool(undo);
  if (keepsUndo()) co_return contexts.PressGuard.End();
  const Selectable* const before = SelectedControl();
  // While a question is asked in a prompt, nothing on the table is worth selecting: the only control there is the
  // button that opens the prompt again after the player has put it aside.
  if (!Model()->AsksInPrompt()) {
    if (!table.IsActive() || (!wasElsewhere && personHasJustMoved())) co_return;
    contexts.RefreshSelection();
  }

  // If the new question surprises the player, a key press in the next moment is ignored, because it was meant for
  // something else. There are two such cases:
  //
  // - The player has just used Undo, and may press it more often than there are steps to undo.
  // - The question comes after a long pause or on another player's turn, and no prompt has announced it.
  //
  // If `waited` is 0, the player's own press has opened the next step of the same question, so presses count at once.
  const bool surprises =
      hasTakenBack || (!Model()->AsksInPrompt() && (waited > justNow || (waited > 0 && !IsOwnTurn())));
  if (waited == 0) {
    contexts.PressGuard.End();
  } else if (surprises) {
    contexts.PressGuard.Begin();
  } else if (SelectedControl() != before) {
    contexts.PressGuard.Follow();
  }
}

// Returns whether the player has moved the selection to the current control in the last few seconds, after answering
// the last step. If so, the selection stays there when the next step opens.
bool InputContextAutoSelection::personHasJustMoved() const {
  const auto& [movedAt, movedTo] = OrThrow(FindOnEventSystem<AxialSelectionNavigator>()).LastMove();
  return IsUsable(SelectedControl()) && movedTo.Get() == SelectedControl() && movedAt > leftAt &&
         Clock::Main().UnscaledTime() - movedAt < justNow;
}

// If the player has just used Undo, selects it again and returns true. The player may press again to undo another step,
// and that press must not choose something else.
bool InputContextAutoSelection::keepsUndo() {
  const Ref<Selectable> pressed = std::exchange(undo, nullptr);
  return IsUsable(pressed.Get()) && pressed->Object().Find<UndoButton>() &&
         OrThrow(FindOnEventSystem<AxialSelectionNavigator>()).LastMove().at < leftAt && SelectIfAllowed(pressed.Get());
}

int InitialSelectionFilteredPriority::getPriority() const {
  const EntityComponent* entity = entityAbove(*this);
  if (!entity || !ActiveSelectionFilters()) return 0;
  const KavonSelectionResponder& responder = KavonSelectionResponder::Get();
  const auto* button = entity->TryGetOne<EntityIndexData>();
  const bool wanted = button ? responder.ValidateSelection(button->Index) : responder.ValidateSelection(entity->ID());
  return wanted ? inFilterPriority : 0;
}

int InitialSelectionHighlightedPriority::getPriority() const {
  const EntityComponent* shown = entityAbove(*this);
  // Claiming a dominance card costs another card, and is so rarely wanted that the selection never starts there.
  if (!shown || shown->GetAttributeValue(CoreAttributes::AbilityIDAttribute) == game::abilities::ClaimDominanceAbility)
    return 0;
  const EntityComponent* entity = MatchEntities().Find(RealID(*shown));
  const bool offered = shown->Has<EntityIndexData>()
                           ? !shown->GetAttributeValue(KavonAttributes::Disabled, false)
                           : entity && KavonSelectionResponder::Get().EntityIsSelectable(*entity);
  if (!offered) return 0;
  // The initial selection prefers the phase button to a control with this priority, but Tab still leads to the control.
  constexpr int last = 1;
  // Choosing the dominance card would activate it, and the player would no longer score points.
  if (entity && MayActivateDominance() &&
      std::ranges::count(entity->GetAttributeValue(KavonAttributes::CardTraits, {}), CardTrait::DominanceCard) > 0)
    return last;
  // Select the phase button rather than a partner's piece, because a hasty press does less harm there. If the player
  // must choose something, the phase button does nothing, so the piece only comes after other choices.
  if (entity && wouldHitPartner(*entity))
    return KavonSelectionResponder::Get().MayLeave() ? last : inAvailableSelectionPriority - 1;
  // Choosing this would cause an outrage, which costs the player a card for good. So other choices come first.
  const auto* icons = entity ? entity->TryGetOne<HintIconData>() : nullptr;
  const auto hints = icons ? icons->GetNewStyleHints(entity->ID()) : nullptr;
  if (hints && hints->GetAttributeValue(KavonAttributes::WillCauseOutrage, false))
    return inAvailableSelectionPriority - 1;
  // A card in play is offered throughout the daylight phase, and using it may cost a warrior for good. So other choices
  // come first.
  const bool isInPlay = entity && entity->Parent() && entity->Parent()->EntityName() == EntityNames::PersistentArea;
  return inAvailableSelectionPriority - isInPlay;
}

void InitialSelectionLastSelectedPriority::onStart() {
  if (auto* responder = Finder::TryFind<KavonSelectionResponder>())
    listening = responder->OnAttemptSubmitSelection.Listen([this](EntityID tapped) { lastTapped = tapped; });
}

int InitialSelectionLastSelectedPriority::getPriority() const {
  const EntityComponent* entity = entityAbove(*this);
  return entity && entity->ID() == lastTapped ? lastSelectedPriority : 0;
}

DESCRIBE_RECORD(InputContextAutoSelection, void)
DESCRIBE_RECORD(InitialSelectionFilteredPriority, void, MEMBER(inFilterPriority, "inFilterPriority"))
DESCRIBE_RECORD(InitialSelectionHighlightedPriority, void,
                MEMBER(inAvailableSelectionPriority, "inAvailableSelectionPriority"))
DESCRIBE_RECORD(InitialSelectionLastSelectedPriority, void, MEMBER(lastSelectedPriority, "lastSelectedPriority"))
DESCRIBE_RECORD(InitialSelectionChildIndexPriority, void)
DESCRIBE_RECORD(InitialSelectionForcePriority, void, OPERATION(Force, "Force"))

}  // namespace client::match
