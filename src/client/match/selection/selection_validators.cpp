/*
 * Computes the `Valid` flag of components that depend on the open question. StepValidator finds
 * the view above it at the start, then compares the responder's version and the view's entity in
 * each update, and calls judge() only if one of them has changed. The battle validator works
 * without this cache and reads the state of the match in each update.
 */
#include "client/match/selection/selection_validators.h"

#include <algorithm>

#include "client/match/data/playmat_data.h"
#include "client/match/data/selection_filters.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/moves/battle_form.h"
#include "client/match/nodes/choices.h"
#include "client/match/nodes/selection.h"
#include "client/match/prompts/selection_behaviours.h"
#include "client/match/selection/responder.h"
#include "foundation/commands/finder.h"
#include "platform/scene/scene_json.h"

namespace client::match {

void StepValidator::onStart() { view = Object().FindAbove<EntityView>(); }

void StepValidator::onUpdate() {
  const auto* responder = Finder::TryFind<KavonSelectionResponder>();
  const EntityComponent* entity = view ? view->Data() : nullptr;
  // `judgedVersion` is empty at first and equals no version, so the first update with a responder
  // judges even at version 0. Choices within a step don't change Version(), so a judge() must not
  // depend on them.
  if (!responder || (responder->Version() == judgedVersion && entity == judgedEntity)) return;
  judgedVersion = responder->Version();
  judgedEntity = entity;
  Valid = judge(Selection::Get().CurrentChoice(), entity);
}

bool AvailableSelectionValidator::judge(const SelectionNode* step, const EntityComponent* entity) const {
  return step && entity && Offers(*step, entity->ID());
}

bool SelectableChildValidator::judge(const SelectionNode* step, const EntityComponent* entity) const {
  const auto* list = step && entity ? step->As<IEntityListSelection>() : nullptr;
  return list && std::ranges::any_of(list->AvailableSelections(),
                                     [&](EntityID offered) { return MatchEntities()[offered].HasAncestor(entity); });
}

bool SelectionFilterValidator::judge(const SelectionNode* step, const EntityComponent* entity) const {
  // Without a step or an entity there is nothing to forbid, so the result is true, while the other
  // judges return false then.
  const SelectionFiltersData* filters = step && entity ? ActiveSelectionFilters() : nullptr;
  return !filters || filters->CanSelect(entity->ID(), *step);
}

bool selectionKindValidator::judge(const SelectionNode* step, const EntityComponent*) const {
  return step && step->Kind() == selectionKind;
}

// A battle can begin or a prompt be minimized without a new step, so waiting for a new version
// would miss it.
void InBattleValidator::onUpdate() {
  const KavonEntities* entities = TryMatchEntities();
  Valid = entities && entities->Playmat()->GetOne<CombatInfoData>().InBattle() && !UseQuickBattle() &&
          !SelectionPromptBehaviour::Minimized();
}

DESCRIBE_RECORD(AvailableSelectionValidator, void)
DESCRIBE_RECORD(SelectableChildValidator, void)
DESCRIBE_RECORD(SelectionFilterValidator, void)
DESCRIBE_RECORD(selectionKindValidator, void, MEMBER(selectionKind, "selectionKind"))
DESCRIBE_RECORD(InBattleValidator, void)

}  // namespace client::match
