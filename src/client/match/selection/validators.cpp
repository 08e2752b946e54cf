/*
 * Sets `Valid` on components that depend on the state of a match. The camera and battle validators
 * read the scene anew at each update. The judge() functions belong to NodeValidator's derived
 * classes: its onUpdate() looks up the current step and passes it to judge() only if it isn't the
 * step that was judged last, or if the validator has been disabled since. Where a validator
 * concerns an entity, entityOf() takes it from the nearest EntityView above.
 */
#include "client/match/selection/validators.h"

#include <algorithm>

#include "client/match/camera/camera_locations.h"
#include "client/match/data/game_options_data.h"
#include "client/match/data/playmat_data.h"
#include "client/match/data/selection_filters.h"
#include "client/match/lessons/tutorial_effects.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/moves/battle_form.h"
#include "client/match/nodes/choices.h"
#include "client/match/nodes/selection.h"
#include "client/match/prompts/selection_behaviours.h"
#include "client/match/pump/match_hub.h"
#include "client/match/selection/offers.h"
#include "foundation/commands/finder.h"
#include "platform/scene/scene_json.h"

namespace client::match {
namespace {

// Returns null if there is no view above the validator, so callers must check the result.
const EntityComponent* entityOf(const Component& validator) {
  const auto* view = validator.Object().FindAbove<EntityView>();
  return view ? view->Data() : nullptr;
}

}  // namespace

void CameraStationaryValidator::onUpdate() {
  // Without a camera manager in the scene, the camera counts as stationary.
  const auto* camera = Finder::TryFind<CameraLocationManager>();
  Valid = !camera || !camera->MoveCommandRunning();
}

void InBattleValidator::onUpdate() {
  Valid = TryMatchEntities() && InBattleScene() && !SelectionPromptBehaviour::QuestionIsAside();
}

void QuickBattleValidator::onUpdate() {
  const KavonEntities* entities = TryMatchEntities();
  Valid = entities && entities->Playmat()->GetOne<CombatInfoData>().InBattle() && UseQuickBattle();
}

void NodeValidator::onUpdate() {
  const auto* selection = Finder::TryFind<Selection>();
  SelectionNode* node = selection ? selection->CurrentChoice() : nullptr;
  if (hasJudged && judged.lock().get() == node) return;
  hasJudged = true;
  // `judged` is a weak pointer, so the validator doesn't keep a finished step alive.
  judged = node ? node->Share() : nullptr;
  Valid = judge(node);
}

bool AvailableSelectionValidator::judge(const SelectionNode* node) {
  const EntityComponent* entity = entityOf(*this);
  return entity && node && Offers(*node, entity->ID());
}

bool SelectableChildValidator::judge(const SelectionNode* node) {
  const EntityComponent* holder = entityOf(*this);
  const auto* list = node ? node->As<IEntityListSelection>() : nullptr;
  if (!holder || !list) return false;
  // If the view's pile holds A and B, a step that offers B and C makes this valid through B, and a
  // step that offers only C doesn't. Offered IDs without an entity in the tree are passed over.
  return std::ranges::any_of(list->AvailableSelections(), [&](const EntityID& id) {
    const EntityComponent* offered = MatchEntities().Find(id);
    return offered && offered->HasAncestor(holder);
  });
}

bool TutorialSelectionAvailableValidator::judge(const SelectionNode* node) {
  const auto* lesson = Finder::TryFind<TutorialEffects>();
  return !KavonMatchHub::Get().Options().IsTutorial() || SelectableChildValidator::judge(node) ||
         (lesson && lesson->AwaitsCallToAction());
}

bool SelectionFilterValidator::judge(const SelectionNode* node) {
  const EntityComponent* entity = entityOf(*this);
  // Unlike the validators above, this one is valid if the step, the entity or the filters are
  // missing.
  const SelectionFiltersData* filters = node && entity ? ActiveSelectionFilters() : nullptr;
  return !filters || filters->CanSelect(entity->ID(), *node);
}

DESCRIBE_RECORD(AlphaValidator, void, MEMBER(canvasGroup, "canvasGroup"),
                MEMBER(inValidAlphaValid, "inValidAlphaValid"))
DESCRIBE_RECORD(CameraStationaryValidator, void)
DESCRIBE_RECORD(InBattleValidator, void)
DESCRIBE_RECORD(QuickBattleValidator, void)
DESCRIBE_RECORD(selectionKindValidator, void, MEMBER(selectionKind, "selectionKind"))
DESCRIBE_RECORD(AvailableSelectionValidator, void)
DESCRIBE_RECORD(SelectableChildValidator, void)
DESCRIBE_RECORD(TutorialSelectionAvailableValidator, SelectableChildValidator)
DESCRIBE_RECORD(SelectionFilterValidator, void)

}  // namespace client::match
