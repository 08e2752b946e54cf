/*
 * Shows the player's abilities as buttons and turns presses into choices or cancellations. The
 * container fills its two rows when its data changes or a selection step is entered, and reuses
 * existing views. Each button compares its ability with the current step: it can be submitted, is
 * in progress, or is neither, and then its tooltip may say why. Buttons report to a hinter above
 * them, which updates its animator once per frame at most.
 */
#include "client/match/hud/ability_buttons.h"

#include <algorithm>
#include <string_view>
#include <utility>

#include "client/core/scene/or_throw.h"
#include "client/match/model/entity_kinds.h"
#include "client/match/nodes/selection.h"
#include "client/match/renderers/entity_values.h"
#include "client/match/renderers/value_renderers.h"
#include "client/match/selection/offers.h"
#include "foundation/attributes/core_attributes.h"
#include "foundation/localization/localizable_text.h"
#include "foundation/localization/localizer.h"
#include "game/attributes.h"
#include "game/content/ability_ids.h"
#include "game/factions/ebbling/ebbling_prompts.h"
#include "game/factions/fenlow/fenlow_prompts.h"
#include "game/factions/ostrel/ostrel_prompts.h"
#include "game/factions/vessa/vessa_prompts.h"
#include "game/match/prompts.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/button.h"

namespace client::match {
namespace {

// Returns whether the ability can normally be chosen in this question. If so, but it isn't offered now, the player
// lacks something that it requires.
bool isOfferedIn(const SelectionNode& step, const EntityComponent& ability) {
  // Compares only the start of the question's ID, so longer IDs with the same beginning match too.
  // Without a question, each comparison is false.
  const auto asks = [question = step.Prompt()](std::string_view prompt) {
    return question && question->id.starts_with(prompt);
  };
  const auto type = ability.GetAttributeValue(KavonAttributes::AbilityType);
  const auto phase = ability.GetAttributeValue(KavonAttributes::Phase);
  // The first three questions accept any ability. The others also require that the ability's phase
  // or type fits.
  return asks(OstrelPrompts::Daylight) || asks(Prompts::WendrikDaylight) || asks(EbblingPrompts::Daylight) ||
         (asks(FenlowPrompts::Daylight) && phase == Phases::Daylight) ||
         (asks(FenlowPrompts::Evening) && phase == Phases::Evening) ||
         (asks(VessaPrompts::Birdsong) && type == AbilityTypes::BirdsongActivated) ||
         (asks(VessaPrompts::Daylight) && type == AbilityTypes::DaylightActivated);
}

}  // namespace

void AbilityButtonsHinter::UpdateSelectableState(EntityID ability, bool selectable) {
  selectable ? void(currentlySelectable.insert(ability)) : void(currentlySelectable.erase(ability));
}

void AbilityButtonsHinter::onUpdate() {
  // The new count is stored in the same step as the comparison. If one ability replaces another
  // between two updates, the count stays the same and the animator isn't touched, which is fine
  // because its flag wouldn't change.
  if (std::exchange(oldSelectableCount, currentlySelectable.size()) != currentlySelectable.size())
    animator->SetBool(param, !currentlySelectable.empty());
}

EntityComponent* AbilityButton::ability() const {
  const auto* view = Object().FindAbove<EntityView>();
  return view ? view->Data() : nullptr;
}

bool AbilityButton::CanSubmit() const {
  const SelectionNode* step = Selection::Get().CurrentChoice();
  // Only the root step of a question accepts an ability. In later steps, the same button can at
  // most cancel.
  return Model() && ability() && step && step->IsRoot() && Model()->EntityIsSelectable(*ability(), false);
}

// Returns whether the player has chosen the ability and has yet to answer its further steps. These are later steps of
// the same question, or separate questions.
bool AbilityButton::inProgress() const {
  const SelectionNode* step = Selection::Get().CurrentChoice();
  // An ability that can be submitted now counts as not in progress, even if the player's
  // ChosenAbility still names it. So the two marks are never active together.
  if (!Model() || !step || !ability() || CanSubmit()) return false;
  const EntityComponent* player = GetParentPlayer(*ability());
  // The first test covers later steps of the same question. The second covers separate questions,
  // where only the player's attribute still tells which ability was chosen.
  return ChosenFirst(*step) == ability()->ID() ||
         (player && player->GetAttributeValue(KavonAttributes::ChosenAbility) == ability()->ID());
}

// Returns whether a press may cancel the current step. Returns false if canceling would cost the player something, such
// as a crafted card in a battle. The player can only do that with a button whose label says so.
bool AbilityButton::canCancel() const {
  if (!inProgress() || !Model()->MayLeave()) return false;
  // inProgress() has returned true, so the model and the current choice exist here.
  const SelectionNode& step = *Selection::Get().CurrentChoice();
  return LeadsBack(step) || GetCurrentPhaseState(step) == PhaseButtonTypes::Cancel;
}

void AbilityButton::dirtyUpdate() {
  if (auto* button = Object().Find<Button>()) button->SetInteractable(CanSubmit() || canCancel());
  if (offeredMark) offeredMark->SetActive(CanSubmit());
  if (chosenMark) chosenMark->SetActive(inProgress());
  tellHinter(CanSubmit());
}

void AbilityButton::onDisable() {
  ResponderView::onDisable();
  // A disabled button must withdraw its ability. Otherwise, the ID would stay in the hinter's set
  // and the animator would go on showing that something can be used.
  tellHinter(false);
}

void AbilityButton::tellHinter(bool selectable) const {
  if (auto* hinter = Object().FindAbove<AbilityButtonsHinter>(); hinter && ability())
    hinter->UpdateSelectableState(ability()->ID(), selectable);
}

void AbilityButton::Event_Click() {
  if (CanSubmit()) {
    Model()->AttemptSubmitSelection(ability()->ID());
  } else if (canCancel() && !Model()->HasJustChosen(ability()->ID())) {
    Model()->AttemptCancel();
  }
}

std::string AbilityButton::GetLocalizedTooltip() {
  const SelectionNode* step = Selection::Get().CurrentChoice();
  // In a lesson that allows only certain choices, don't say what the player lacks, because it may be nothing.
  if (!ability() || !Model() || Model()->FiltersActive() || !step || inProgress() || CanSubmit()) return {};
  std::string lacking = isOfferedIn(*step, *ability()) ? "tooltip.ability." + ability()->EntityName() + ".off"
                                                       : "tooltip.ability.notinthisstep";
  // A text for the local faction takes precedence over the general one. For an ability named X,
  // "tooltip.ability.X.off.{LocalFaction}" is filled in and tried first, then
  // "tooltip.ability.X.off". If neither has a text, the tooltip is empty.
  if (const std::string own = EntityValues().Fill(*ability(), lacking + ".{LocalFaction}"); L::Has(own)) lacking = own;
  if (!L::Has(lacking)) return {};
  return OrThrow(Object().Find<EntityTooltip>()).GetLocalizedTooltip() + "<br>" + L::LT(lacking);
}

void AbilityButtonsContainer::start() {
  // The second row depends on the current step, which can change without a new version of the
  // observed data.
  steps = Selection::Get().NodeEntered.Listen([this](SelectionNode&) {
    if (Model()) versionChanged();
  });
}

std::vector<EntityComponent*> AbilityButtonsContainer::lastingAbilities() const {
  std::vector<EntityComponent*> abilities = Model()->PossibleAbilities();
  // Claiming a dominance card is so rarely possible that its button has no permanent place.
  std::erase_if(abilities, [](const EntityComponent* ability) {
    return ability->ID() == UndoAbilityID() ||
           ability->GetAttributeValue(CoreAttributes::AbilityIDAttribute) == game::abilities::ClaimDominanceAbility;
  });
  return abilities;
}

std::vector<EntityComponent*> AbilityButtonsContainer::passingAbilities() const {
  const SelectionNode* step = Selection::Get().CurrentChoice();
  const auto* own = Data()->TryGetOne<AbilityData>();
  if (!step || !own) return {};
  std::vector<EntityComponent*> abilities = own->Abilities();
  std::erase_if(abilities, [&, lasting = lastingAbilities()](const EntityComponent* ability) {
    const bool asked = Offers(*step, ability->ID()) || ChosenFirst(*step) == ability->ID();
    // An ability with a lasting button is left out. buttonFor() finds views by ability, so filling
    // the second row would otherwise pull that button out of the first.
    return !asked || LessonKeepsBack(ability->ID()) || std::ranges::count(lasting, ability);
  });
  return abilities;
}

void AbilityButtonsContainer::versionChanged() {
  std::vector<Ref<EntityView>> wanted;
  const auto fill = [&](SceneObject& row, const std::vector<EntityComponent*>& abilities) {
    row.SetActive(!abilities.empty());
    for (std::size_t index = 0; index < abilities.size(); ++index) {
      EntityView& view = buttonFor(*abilities[index], row);
      // Reused and new views alike get their place from the list, so the row follows its order.
      view.Object().SetSiblingIndex(index);
      wanted.emplace_back(&view);
    }
  };
  fill(Object(), lastingAbilities());
  fill(*passing, passingAbilities());
  // `views` takes over the wanted list, while the loop runs over the former one, including views
  // that buttonFor() has just added. Those that neither row wants any more are destroyed. `wanted`
  // is copied, not moved, because the loop still searches it.
  for (const Ref<EntityView>& view : std::exchange(views, wanted))
    if (view && !std::ranges::count(wanted, view)) view->Object().Destroy();
}

EntityView& AbilityButtonsContainer::buttonFor(EntityComponent& ability, SceneObject& row) {
  for (const Ref<EntityView>& view : views) {
    if (!view || view->Data() != &ability) continue;
    // An ability can change rows, for example when it becomes a lasting one. Its view then moves
    // instead of being created again.
    if (view->Object().Parent() != &row) view->Object().SetParent(&row);
    return *view;
  }
  auto& view = OrThrow(OrThrow(button.get()).Instantiate(&row).Find<EntityView>());
  view.Init(&ability, Parent());
  // Registered at once, so that a later call finds this view instead of creating a second one.
  views.emplace_back(&view);
  return view;
}

DESCRIBE_RECORD(AbilityButtonsHinter, void, MEMBER(animator, "animator"), MEMBER(param, "param"))
DESCRIBE_RECORD(AbilityButton, void, MEMBER(offeredMark, "offeredMark"), MEMBER(chosenMark, "chosenMark"),
                OPERATION(Event_Click, "Event_Click"))
DESCRIBE_RECORD(AbilityButtonsContainer, void, MEMBER(button, "button"), MEMBER(passing, "passing"))

}  // namespace client::match
