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

// None also outside of a match.
const EntityComponent* entityAbove(const Component& priority) {
  const auto* view = priority.Object().FindAbove<EntityView>();
  return view && Finder::TryFind<KavonSelectionResponder>() ? view->Data() : nullptr;
}

// Such as by a battle, which nothing takes back.
bool wouldHitPartner(const EntityComponent& target) {
  const auto isPartners = [](const EntityComponent* piece) {
    const EntityComponent* owner = MatchEntities().GetPlayerByAccount(piece->OwningPlayerID());
    return owner && IsPartner(*owner);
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
  // By then the buttons know whether they can be used.
  co_yield NextFrame{};
  const double waited = std::exchange(pause, 0);
  const bool hasTakenBack = bool(undo);
  if (keepsUndo()) co_return contexts.PressGuard.End();
  const Selectable* const before = SelectedControl();
  // Of a question in a prompt, the table has only the way back to one that was put aside.
  if (!Model()->AsksInPrompt()) {
    if (!table.IsActive() || (!wasElsewhere && personHasJustMoved())) co_return;
    contexts.RefreshSelection();
  }

  // The steps of one question follow at once, and answer the person's own presses.
  // A prompt has let the person look since it opened. Who takes back one step after the other may press once too often.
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

// While points fly, for example: those keys must not be lost. What they did in a prompt was no choice on the table.
bool InputContextAutoSelection::personHasJustMoved() const {
  const auto& [movedAt, movedTo] = OrThrow(FindOnEventSystem<AxialSelectionNavigator>()).LastMove();
  return IsUsable(SelectedControl()) && movedTo.Get() == SelectedControl() && movedAt > leftAt &&
         Clock::Main().UnscaledTime() - movedAt < justNow;
}

// Whoever has taken a step back may go on with the one before it. That press must not begin something else. After
// another step, it isn't Undo that they mean.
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
  // Claiming a dominance card costs another one, and is so rarely meant that nobody begins there.
  if (!shown || shown->GetAttributeValue(CoreAttributes::AbilityIDAttribute) == game::abilities::ClaimDominanceAbility)
    return 0;
  const EntityComponent* entity = MatchEntities().Find(RealID(*shown));
  const bool offered = shown->Has<EntityIndexData>()
                           ? !shown->GetAttributeValue(KavonAttributes::Disabled, false)
                           : entity && KavonSelectionResponder::Get().EntityIsSelectable(*entity);
  if (!offered) return 0;
  // Behind the button in the corner, and still what Tab leads to.
  constexpr int last = 1;
  // A dominance card would be activated, and end the person's scoring.
  if (entity && MayActivateDominance() &&
      std::ranges::count(entity->GetAttributeValue(KavonAttributes::CardTraits, {}), CardTrait::DominanceCard) > 0)
    return last;
  // The button does nothing where somebody must be chosen.
  if (entity && wouldHitPartner(*entity))
    return KavonSelectionResponder::Get().MayLeave() ? last : inAvailableSelectionPriority - 1;
  // Nothing brings back the card that an outrage costs.
  const auto* icons = entity ? entity->TryGetOne<HintIconData>() : nullptr;
  const auto hints = icons ? icons->GetNewStyleHints(entity->ID()) : nullptr;
  if (hints && hints->GetAttributeValue(KavonAttributes::WillCauseOutrage, false))
    return inAvailableSelectionPriority - 1;
  // A card in play is offered with every question of the day, and may cost a warrior for good: own deeds come first.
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
