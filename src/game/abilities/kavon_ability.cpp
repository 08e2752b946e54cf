/*
 * Sets up abilities, gives computer players a default answer, and turns lists of entities into
 * questions and answers back into lists. A new ability writes its kind into attributes, while a
 * restored one reads its identifier from them. Questions leave through entityListStep(), and
 * answers return through takeAnswer(), which consumes a shared queue, so steps have to be read in
 * the order in which they were asked.
 */
#include "game/abilities/kavon_ability.h"

#include "engine/actions/change_attribute.h"
#include "engine/ai_choice.h"
#include "engine/pickers/target_response_queue.h"
#include "foundation/attributes/core_attributes.h"
#include "foundation/messages/selection_request.h"
#include "game/attributes.h"
#include "game/entities/ai_judgement.h"

namespace game {

KavonAbilityDefinition::KavonAbilityDefinition(KavonMatch& match, const AbilityID& id, std::string name,
                                               const AbilityKind& kind)
    : AbilityDefinition(match, std::move(name), nullptr), match(match), abilityID(id) {
  // These test whether a value is present, not what it is, so an enumerator equal to 0 is still
  // written.
  if (kind.type) SetAttribute(KavonAttributes::AbilityType, kind.type);
  if (kind.phase) SetAttribute(KavonAttributes::Phase, kind.phase);
  if (!kind.traits.empty()) SetAttribute(KavonAttributes::CardTraits, kind.traits);
}

// The base class is initialized first, so the stored attributes are available when the identifier
// is read from them.
KavonAbilityDefinition::KavonAbilityDefinition(KavonMatch& match, const SerializedEntity& stored, Entity* parent)
    : AbilityDefinition(match, stored, parent),
      match(match),
      abilityID(GetAttributeValue(CoreAttributes::AbilityIDAttribute)) {}

std::shared_ptr<AIChoice> KavonAbilityDefinition::Evaluate(const KavonAIChoiceContext& context) {
  // A null selection fails both casts and gives nullptr, like a kind of question that isn't
  // handled here.
  if (dynamic_cast<SelectionWithTargetsRequired*>(context.selection.get())) {
    const auto choice = Make<AIChoiceSelectionWithTargets>(this, context, 1);
    choice->DefaultTarget();
    return choice;
  }
  if (dynamic_cast<CustomChoiceRequired*>(context.selection.get())) return Make<AIChoiceCustom>(this, context, 1);
  return nullptr;
}

ActionPtr KavonAbilityDefinition::SetChosenAbility() const {
  // Records the entity, not the AbilityID, so that two cards with the same ability can be told
  // apart.
  return ChangeAttribute(Player(), KavonAttributes::ChosenAbility, entityID);
}

ActionPtr KavonAbilityDefinition::ClearChosenAbility() const {
  return ChangeAttribute(Player(), KavonAttributes::ChosenAbility, EntityID::Empty);
}

std::shared_ptr<TargetInformation> KavonAbilityDefinition::entityListStep(std::vector<EntityID> targets,
                                                                          std::string_view prompt,
                                                                          TargetOptions options) const {
  const auto step = Make<EntityListTargetInformation>();
  step->accountID = Player().accountID;
  step->validTargets = std::move(targets);
  step->numberToSelect = options.max;
  step->minimumToSelect = options.min;
  step->forced = options.forced;
  step->overrideKind = std::move(options.kind);
  step->hintTargetMap = std::move(options.hints);
  step->attributes = std::move(options.attributes);
  // Without a prompt, the text variables are dropped as well.
  if (!prompt.empty()) step->targetPrompt = Make<LocalizableTextVariables>(prompt, std::move(options.textVariables));
  return step;
}

// The context is const, but the queue it points to still changes: a second call for the same step
// would take the answer to the next one.
std::vector<EntityID> KavonAbilityDefinition::takeAnswer(const Context& context) {
  auto* answers = context.TargetAs<TargetResponseQueue>();
  const auto answer = answers ? answers->Dequeue<EntityListTargetResponse>() : nullptr;
  return answer ? answer->entityList : std::vector<EntityID>();
}

}  // namespace game
