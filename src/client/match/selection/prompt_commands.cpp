/*
 * Lets the player answer a step of a question in a prompt that shows temporary copies. The offer
 * functions record each copy in `choices` with the entity or button it stands for, and prepare()
 * then hands the copies to the prompt, so it must come after them. runPrompt() displays the
 * prompt, highlights what can be chosen and waits. Meanwhile, submitSelection() receives the taps:
 * PickOneCommand resolves the prompt with the first valid one, and PickManyCommand toggles copies.
 * Their idle() then turns the result into an answer or declines.
 */
#include "client/match/selection/prompt_commands.h"

#include <algorithm>

#include "client/core/data/value_data.h"
#include "client/core/scene/or_throw.h"
#include "client/match/data/piece_data.h"
#include "client/match/data/presentation_data.h"
#include "client/match/data/selection_filters.h"
#include "client/match/model/entity_kinds.h"
#include "client/match/nodes/entity_target_nodes.h"
#include "client/match/selection/hints.h"
#include "client/match/selection/responder.h"
#include "game/attributes.h"

namespace client::match {

EntityComponent& PromptSelectionCommand::add(EntityComponent& copy, EntityID entity, int index) {
  choices.push_back({&temporary(copy), entity, index});
  return copy;
}

EntityComponent& PromptSelectionCommand::offerEntity(EntityID offered) {
  const EntityComponent& entity = entities[offered];
  // An ability must have a parent and a grandparent, since OrThrow() guards both. Only the look
  // comes from the grandparent: the choice and the ReferencedEntityID keep the ID of the ability.
  const EntityComponent& shown =
      Is(entity, KavonEntityFlags::Ability) ? OrThrow(OrThrow(entity.Parent()).Parent()) : entity;
  // The copy of a player gets another name, so that it doesn't count as a player of the match.
  const std::string name = Is(shown, KavonEntityFlags::Player) ? "SeatChoice" : shown.EntityName();
  EntityComponent& copy = entities.CreateTemporaryEntity(name, shown.Attributes(), shown.OwningPlayerID());
  copy.Composition()->Add<IDComponent<ReferencedEntityID>>(ReferencedEntityID(offered.Value()));
  return add(copy, offered, -1);
}

EntityComponent& PromptSelectionCommand::offerButton(int index, std::string entityName) {
  const ReadOnlyAttributes& button = *nodeAs<IArchetypeCustomChoice>().Buttons().at(index);
  EntityComponent& copy = entities.CreateTemporaryEntity(std::move(entityName), button);
  copy.Composition()->Add<EntityIndexData>(index);
  // For a disabled button, the choice gets -1, which choosable() rejects, while the copy's
  // EntityIndexData still has the real index.
  return add(copy, {}, button.GetAttributeValue(KavonAttributes::Disabled, false) ? -1 : index);
}

EntityComponent& PromptSelectionCommand::showEntity(const EntityComponent& entity,
                                                    const ReadOnlyAttributes* attributes) {
  const ReadOnlyAttributes& shown = attributes ? *attributes : entity.Attributes();
  // With an empty entity and the index -1, choosable() never returns this copy.
  return add(entities.CreateTemporaryEntity(entity.EntityName(), shown, entity.OwningPlayerID()), {}, -1);
}

void PromptSelectionCommand::offerEntities() {
  for (const EntityID& offered : list().AvailableSelections())
    if (offered != UndoAbilityID()) offerEntity(offered);
}

std::vector<EntityComponent*> PromptSelectionCommand::offerButtons(
    const std::function<std::string(const ReadOnlyAttributes&)>& nameOf) {
  // The undo button leaves a gap: if button 1 of three is the undo, the result holds copies for
  // buttons 0 and 2. A position in the result is therefore not always a button index. Without an
  // undo, UndoButtonOf() returns nullopt, which differs from every index.
  const auto& buttons = nodeAs<IArchetypeCustomChoice>().Buttons();
  std::vector<EntityComponent*> copies;
  for (int index = 0; index < std::ssize(buttons); ++index)
    if (index != UndoButtonOf(Node())) copies.push_back(&offerButton(index, nameOf(*buttons[index])));
  return copies;
}

std::vector<EntityComponent*> PromptSelectionCommand::offerButtons(const std::string& entityName) {
  return offerButtons([&](const ReadOnlyAttributes&) { return entityName; });
}

void PromptSelectionCommand::prepare(std::shared_ptr<EntitiesPrompt> made, KavonModalScope where,
                                     std::vector<std::string> flavors) {
  const auto* buttons = Node().As<IArchetypeCustomChoice>();
  // `asked` and the `prompt` of the derived command are the same object, so resolving `prompt`
  // there also concerns the one that runPrompt() displays.
  asked = std::move(made);
  scope = where;
  asked->TemplateLookupTags = std::move(flavors);
  asked->PromptData = Compose(BasicName(promptText()), IDComponent(buttons ? buttons->SourceEntity() : EntityID()));
  for (const Choice& choice : choices) asked->Choices.push_back(choice.copy);
}

const PromptSelectionCommand::Choice* PromptSelectionCommand::choosable(EntityID copy) const {
  const auto choice = std::ranges::find(choices, copy, [](const Choice& each) { return each.copy->ID(); });
  // An ID that belongs to no copy gives nullptr, which PickOneCommand::idle() treats as declining.
  if (choice == choices.end()) return nullptr;
  const bool allowed = choice->entity ? responder.ValidateSelection(choice->entity)
                                      : choice->index >= 0 && responder.ValidateSelection(choice->index);
  return allowed ? &*choice : nullptr;
}

Steps<Wait> PromptSelectionCommand::runPrompt() {
  // Added only now, so that FactionData which enterNode() has put into the prompt takes
  // precedence.
  if (!asked->PromptData->Has<FactionData>()) asked->PromptData->Add<FactionData>(std::optional(localFaction()));
  display(scope, asked);
  co_yield Each(untilNoticed());

  // The callback shares ownership of the pointer, so it can stop the pointing without accessing
  // the command.
  keep(Subscription(this, [held = pointer](void*) { held->reset(); }));
  co_yield Each(whenSeen());
  // The choices are highlighted only now, because nothing can be chosen until the lesson has spoken.
  const SelectionFiltersData* filters = ActiveSelectionFilters();
  for (const Choice& choice : choices) {
    const EntityID copy = choice.copy->ID();
    if (choosable(copy)) {
      hint(copy, Hints::Strong);
      // Entity choices and buttons are steered by different filters. If several choices pass, the
      // last one becomes `wanted`.
      if (filters && (choice.entity ? bool(filters->FilteredEntity(Node())) : bool(filters->FilteredInt())))
        wanted = copy;
    } else if (filters) {
      // Without an active lesson, a copy that can't be chosen simply gets no highlight.
      hint(copy, Hints::Filtered);
    }
  }
  if (wanted) *pointer = pointAt(wanted);
  co_yield Each(untilResolved());
}

bool PickOneCommand::submitSelection(EntityID copy) {
  // Once the prompt is resolved, a further tap can't replace the result.
  if (prompt->Resolved() || !choosable(copy)) return false;
  prompt->Resolve(copy);
  return true;
}

Steps<Wait> PickOneCommand::idle() {
  co_yield Each(runPrompt());
  // The choice is validated again, because the wait lies between the tap and the answer.
  const Choice* chosen = choosable(prompt->Result);
  if (!chosen) {
    decline();
  } else if (chosen->entity) {
    answer(chosen->entity);
  } else {
    answer(chosen->index);
  }
}

MultiEntitySelectPrompt& PickManyCommand::ask(KavonModalScope where, std::vector<std::string> flavors,
                                              const std::string& casualtyFlavor) {
  prepare(prompt = std::make_shared<MultiEntitySelectPrompt>(), where, std::move(flavors));
  const int offered =
      static_cast<int>(std::ranges::count_if(choices, [](const Choice& each) { return bool(each.entity); }));
  prompt->MinToSelect = list().MinToSelect();
  // A negative maximum means no limit, so with four offered entities, -1 becomes 4. Buttons and
  // copies that are only shown don't count.
  prompt->MaxToSelect = list().MaxToSelect() < 0 ? offered : list().MaxToSelect();
  prompt->ShowCounter = true;
  if (const auto* knapsack = Node().As<KnapsackEntityListTargetNode>()) {
    prompt->Weights = knapsack->Weights();
    prompt->Weights->erase(UndoAbilityID());
  } else {
    // If the step asks for three but only two copies are offered, the minimum becomes 2, as the
    // player could never reach 3. A knapsack keeps its minimum, because weights aren't bounded by
    // the number of copies.
    prompt->MinToSelect = std::min(prompt->MinToSelect, offered);
  }
  // submitSelection() needs this component on the tapped copy, so all choices must be added before
  // ask().
  for (const Choice& choice : choices) choice.copy->Composition()->Add<CasualtyStatusData>(casualtyFlavor);
  keep(Subscription(this, [held = marks](void*) { held->clear(); }));
  return *prompt;
}

bool PickManyCommand::submitSelection(EntityID copy) {
  const Choice* choice = choosable(copy);
  if (prompt->Resolved() || !choice) return false;
  // While the responder reports the copy as just chosen, another tap counts as handled but doesn't
  // undo the choice.
  if (prompt->Contains(copy) && responder.HasJustChosen(copy)) return true;
  // With a maximum of 5 and a count of 4, a copy of weight 2 would make 6, so it stays unselected.
  // A copy that is already selected always becomes unselected.
  const bool picked = !prompt->Contains(copy) && prompt->Count() + prompt->EntityWeight(copy) <= prompt->MaxToSelect;
  prompt->SetSelected(copy, picked);
  (*marks)[copy] = picked ? KavonHintManager::Get().Hold(copy, Hints::Discard) : nullptr;
  // The lesson stops pointing once its choice is picked, and points again if the player takes it
  // back.
  if (copy == wanted) *pointer = picked ? nullptr : pointAt(copy);
  choice->copy->GetOne<CasualtyStatusData>().SetDead(picked);
  UpdateManager::Get().Add(choice->copy);
  return true;
}

Steps<Wait> PickManyCommand::idle() {
  co_yield Each(runPrompt());
  // An empty result is still an answer if the step may advance with nothing chosen.
  if (prompt->Dismissed() || (prompt->Result().empty() && !Node().MayAdvance())) co_return decline();
  // The rules get the originals instead of the copies, and the question advances once, after all
  // of them are selected.
  for (const EntityID& copy : prompt->Result()) list().Select(RealID(entities[copy]));
  Node().Root().Advance();
}

}  // namespace client::match
