#include "client/match/selection/offers.h"

#include <algorithm>
#include <vector>

#include "client/match/data/selection_filters.h"
#include "client/match/model/entity_kinds.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/nodes/choice_roots.h"
#include "client/match/nodes/entity_roots.h"
#include "engine/tc_attributes.h"
#include "foundation/attributes/core_attributes.h"
#include "foundation/localization/localizer.h"
#include "game/attributes.h"
#include "game/entities/entity_names.h"

namespace client::match {

EntityID UndoAbilityID() {
  const KavonEntities* entities = TryMatchEntities();
  const EntityComponent* undo = entities ? entities->GetPlaymatPile(EntityNames::UndoAbility) : nullptr;
  return undo ? undo->ID() : EntityID();
}

bool Offers(const SelectionNode& node, EntityID entity) {
  const auto* list = node.As<IEntityListSelection>();
  return list && std::ranges::count(list->AvailableSelections(), entity) > 0;
}

EntityID ChosenFirst(const SelectionNode& node) {
  const auto* first = node.IsRoot() ? nullptr : node.Root().As<IEntityListSelection>();
  const std::vector<EntityID> chosen = first ? first->PreviousSelections() : std::vector<EntityID>();
  return chosen.empty() ? EntityID() : chosen.back();
}

PhaseButtonTypes GetCurrentPhaseState(const SelectionNode& node) {
  const ReadOnlyAttributes& attributes = node.Root().Attributes();
  if (node.IsRoot()) return attributes.GetAttributeValue(KavonAttributes::GeneralPhaseButton, PhaseButtonTypes::None);

  const auto byFirstStep = attributes.GetAttributeValue(KavonAttributes::StepTwoSelectionPhaseButton);
  const PhaseButtonTypes* type = byFirstStep ? byFirstStep->Find(ChosenFirst(node)) : nullptr;
  return type ? *type : PhaseButtonTypes::None;
}

// Returns whether the player may leave the step. MayCancel() isn't enough to decide that. In some questions, the first
// step is answered automatically, and the player begins with the second one. For that step, MayCancel() can return true
// even if the player must answer it, for example when they place the keep. Such a step can only be left if the rules
// name the phase button "Cancel" or "Skip".
bool MayLeave(const SelectionNode& node) {
  const PhaseButtonTypes named = GetCurrentPhaseState(node);
  const bool meant = node.IsRoot() || LeadsBack(node) || node.MayAdvance() || named == PhaseButtonTypes::Cancel ||
                     named == PhaseButtonTypes::Skip;
  if (!node.MayCancel() || !meant) return false;

  const SelectionFiltersData* filters = ActiveSelectionFilters();
  if (!filters || filters->CanCancel(node)) return true;
  // A card that was dropped beside its target must be able to go back to the hand.
  const EntityComponent* first = MatchEntities().Find(filters->FilteredEntity(node.Root()));
  return !node.IsRoot() && first && Is(*first, KavonEntityFlags::Card);
}

bool LeadsBack(const SelectionNode& node) {
  const auto* question = node.Parent() ? node.Parent()->As<SelectionWithTargetsNode>() : nullptr;
  return node.Parent() && !(question && question->IgnoreFirst());
}

std::string WordsForPartners(const SelectionNode& node) {
  auto prompt = node.Prompt();
  if (!prompt || prompt->id.empty()) prompt = node.Root().Prompt();
  const std::string key = (prompt ? prompt->id : "") + ".partner";
  return L::Has(key) ? key : "";
}

std::optional<int> UndoButtonOf(const SelectionNode& node) {
  const auto* choice = node.As<IArchetypeCustomChoice>();
  for (int index = 0; choice && index < std::ssize(choice->Buttons()); ++index)
    if (choice->Buttons()[index]->GetAttributeValue(TCAttributes::UndoAbility)) return index;
  return std::nullopt;
}

bool OffersUndo(const SelectionNode& node) {
  if (const auto* prices = node.As<EbblingPricesRequiredNode>()) return prices->CanUndoFromNode();
  return UndoButtonOf(node) || Offers(node, UndoAbilityID());
}

bool HasNothingToChoose(const SelectionNode& node) {
  const auto* list = node.As<IEntityListSelection>();
  return list && std::ranges::all_of(list->AvailableSelections(), [](EntityID id) { return id == UndoAbilityID(); });
}

void AnswerWithUndo(SelectionNode& node) {
  node.Cancelled();
  if (node.As<EbblingPricesRequiredNode>()) return node.Root().Cancel();
  if (const std::optional<int> button = UndoButtonOf(node)) {
    node.As<IArchetypeCustomChoice>()->Select(*button);
  } else {
    // The undo is one of the entities that the step offers. If the step requires several, this also chooses others
    // until there are enough. The rules ignore those.
    auto& list = *node.As<IEntityListSelection>();
    list.Select(UndoAbilityID());
    while (!node.MayAdvance() && !list.AvailableSelections().empty()) list.Select(list.AvailableSelections().front());
  }
  node.Root().Advance();
}

bool LessonKeepsBack(EntityID offered) {
  const EntityComponent* ability = MatchEntities().Find(offered);
  if (!ability || !Is(*ability, KavonEntityFlags::Ability) || offered == UndoAbilityID()) return false;
  const EntityComponent* owner = ability->Parent() ? ability->Parent()->Parent() : nullptr;
  // The ability of a wanderer's character card counts as one of the player's own, unlike that of a crafted card.
  if (owner && owner->Parent() && owner->Parent()->EntityName() == EntityNames::ActiveCardArea)
    owner = owner->Parent()->Parent();
  if (!owner) return false;
  const auto taught = owner->GetAttributeValue(KavonAttributes::OverridePossibleAvailableSelections, {});
  return !taught.empty() &&
         std::ranges::count(taught, ability->GetAttributeValue(CoreAttributes::AbilityIDAttribute)) == 0;
}

const SelectionFiltersData* MatchSelectionFilters() {
  const KavonEntities* entities = TryMatchEntities();
  const EntityComponent* holder = entities ? entities->SelectionFilters() : nullptr;
  return holder ? holder->TryGetOne<SelectionFiltersData>() : nullptr;
}

const SelectionFiltersData* ActiveSelectionFilters() {
  const SelectionFiltersData* filters = MatchSelectionFilters();
  return filters && filters->FiltersActive() ? filters : nullptr;
}

}  // namespace client::match
