/*
 * Keeps triggers grouped by phase and runs those of a phase one after another. Each change to the
 * groups is written to the playmat as one flat list, from which Init() rebuilds them when a match
 * is resumed.
 */
#include "engine/entities/trigger.h"

#include <algorithm>

#include "engine/match/match.h"
#include "engine/tc_attributes.h"
#include "foundation/attributes/core_attributes.h"
#include "foundation/json/json.h"
#include "foundation/messages/match_state.h"

namespace engine {

// clang-format off
DESCRIBE_RECORD(Trigger, void,
                MEMBER(phase, "phase"),
                MEMBER(source, "source"))
// clang-format on

Steps<ActionPtr> TriggerDefinition::OnPhase(int phase, Context context) {
  // Set before the effects run, so that they can tell which phase it is.
  trigger = phase;
  co_yield Each(GetEffects(context));
  co_yield Each(AbilityTriggered(context.source->entityID));
}

SerializedEntity TriggerDefinition::Serialize() {
  SetAttribute(CoreAttributes::EntityIDAttribute, GetEntityID());
  return Entity::Serialize();
}

void TriggerPublisher::Init() {
  for (const TriggerPtr& trigger : match.playmat->GetAttributeValue(TCAttributes::Triggers, {})) {
    // A restored trigger has no function yet. Its source must already be in the table and be a
    // TriggerDefinition, otherwise the cast throws std::bad_cast.
    dynamic_cast<TriggerDefinition&>(*match.entities.at(trigger->source)).InitializeTrigger(*trigger);
    triggerMap[trigger->phase].push_back(trigger);
  }
}

void TriggerPublisher::AddSubscriber(const TriggerPtr& trigger) {
  std::vector<TriggerPtr>& subscribers = triggerMap[trigger->phase];
  // Compares pointers, so two separate triggers with the same phase and source are both kept.
  if (std::ranges::find(subscribers, trigger) == subscribers.end()) subscribers.push_back(trigger);
  store();
}

void TriggerPublisher::RemoveSubscriber(const TriggerPtr& trigger) {
  // Searches only the list of the trigger's current phase, so `phase` mustn't change while it is
  // subscribed.
  if (auto* subscribers = triggerMap.Find(trigger->phase)) std::erase(*subscribers, trigger);
  store();
}

Steps<ActionPtr> TriggerPublisher::OnTrigger(int phase, Context context) {
  const std::vector<TriggerPtr>* subscribers = triggerMap.Find(phase);
  if (!subscribers) co_return;
  for (const TriggerPtr& trigger : *subscribers) {
    co_yield Each(trigger->onTrigger(phase, context));
  }
}

void TriggerPublisher::store() {
  std::vector<TriggerPtr> triggers;
  for (const auto& [phase, subscribers] : triggerMap) {
    triggers.insert(triggers.end(), subscribers.begin(), subscribers.end());
  }
  match.playmat->SetAttribute(TCAttributes::Triggers, std::move(triggers));
}

}  // namespace engine
