#include "client/match/hud/ability_buttons.h"

#include <algorithm>
#include <utility>

#include "client/match/model/entity_kinds.h"
#include "client/match/nodes/selection.h"
#include "foundation/attributes/core_attributes.h"
#include "game/attributes.h"
#include "game/content/ability_ids.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/button.h"

namespace client::match {

EntityComponent* AbilityButton::ability() const {
  const auto* view = Object().FindAbove<EntityView>();
  return view ? view->Data() : nullptr;
}

bool AbilityButton::CanSubmit() const {
  const SelectionNode* step = Selection::Get().CurrentChoice();
  return Model() && ability() && step && step->IsRoot() && Model()->EntityIsSelectable(*ability(), false);
}

// Its further steps are either nodes below the one that chose it, or questions of their own.
bool AbilityButton::inProgress() const {
  const SelectionNode* step = Selection::Get().CurrentChoice();
  if (!Model() || !step || !ability() || CanSubmit()) return false;
  const EntityComponent* player = GetParentPlayer(*ability());
  return ChosenFirst(*step) == ability()->ID() ||
         (player && player->GetAttributeValue(KavonAttributes::ChosenAbility) == ability()->ID());
}

void AbilityButton::dirtyUpdate() {
  OrThrow(Object().Find<Button>()).SetInteractable(CanSubmit() || canCancel());
  if (offeredMark) offeredMark->SetActive(CanSubmit());
  if (chosenMark) chosenMark->SetActive(inProgress());
}

void AbilityButton::Event_Click() {
  if (CanSubmit()) {
    Model()->AttemptSubmitSelection(ability()->ID());
  } else if (canCancel()) {
    Model()->AttemptCancel();
  }
}

void AbilityButtonsContainer::start() {
  steps = Selection::Get().NodeEntered.Listen([this](SelectionNode&) {
    if (Model()) versionChanged();
  });
}

std::vector<EntityComponent*> AbilityButtonsContainer::abilitiesToShow() const {
  std::vector<EntityComponent*> abilities = Model()->PossibleAbilities();
  // Claiming a dominance card is so rarely possible that it keeps no place.
  std::erase_if(abilities, [](const EntityComponent* ability) {
    return ability->ID() == UndoAbilityID() ||
           ability->GetAttributeValue(CoreAttributes::AbilityIDAttribute) == game::abilities::ClaimDominanceAbility;
  });
  const SelectionNode* step = Selection::Get().CurrentChoice();
  const auto* own = Data()->TryGetOne<AbilityData>();
  if (!step || !own) return abilities;
  for (EntityComponent* ability : own->Abilities()) {
    const bool asked = Offers(*step, ability->ID()) || ChosenFirst(*step) == ability->ID();
    if (asked && !LessonKeepsBack(ability->ID()) && !std::ranges::count(abilities, ability))
      abilities.push_back(ability);
  }
  return abilities;
}

void AbilityButtonsContainer::versionChanged() {
  const std::vector<EntityComponent*> abilities = abilitiesToShow();
  Object().SetActive(!abilities.empty());
  std::vector<Ref<EntityView>> wanted;
  for (EntityComponent* ability : abilities) {
    EntityView& view = buttonFor(*ability);
    view.Object().SetSiblingIndex(wanted.size());
    wanted.emplace_back(&view);
  }
  for (const Ref<EntityView>& view : std::exchange(views, wanted))
    if (view && !std::ranges::count(wanted, view)) view->Object().Destroy();
}

EntityView& AbilityButtonsContainer::buttonFor(EntityComponent& ability) {
  for (const Ref<EntityView>& view : views)
    if (view && view->Data() == &ability) return *view;
  auto& view = OrThrow(OrThrow(button.get()).Instantiate(&Object()).Find<EntityView>());
  view.Init(&ability, Parent());
  views.emplace_back(&view);
  return view;
}

DESCRIBE_RECORD(AbilityButton, void, MEMBER(offeredMark, "offeredMark"), MEMBER(chosenMark, "chosenMark"),
                OPERATION(Event_Click, "Event_Click"))
DESCRIBE_RECORD(AbilityButtonsContainer, void, MEMBER(button, "button"))

}  // namespace client::match
