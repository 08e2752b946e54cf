#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/actions/action.h"
#include "engine/entities/entity.h"
#include "foundation/ids/typed_id.h"
#include "foundation/json/class_info.h"
#include "foundation/util/ordered_map.h"

namespace engine {

class CostAction;

// Triggers are effects of entities that run at numbered phases. Unlike reactions to events, they are saved with the
// match: the playmat keeps who waits for which phase.
struct Trigger {
  int phase = 0;
  EntityID source;  // the trigger definition
  // What happens at that phase. Not saved: the definition sets it anew in a match that is resumed.
  std::function<Steps<ActionPtr>(int phase, Context context)> onTrigger;

  RECORD(Trigger);
};
using TriggerPtr = std::shared_ptr<Trigger>;

// An entity whose effects run at the phases that it subscribed to.
class TriggerDefinition : public Entity {
 public:
  TriggerDefinition(Match& match, std::string name, PlayerEntity* owningPlayer)
      : Entity(match, owningPlayer, nullptr, std::move(name)) {}
  TriggerDefinition(Match& match, const SerializedEntity& stored, Entity* parent) : Entity(match, stored, parent) {}

  // The phase at which the definition was triggered last.
  int trigger = 0;

  // Binds a trigger to this definition: sets its onTrigger.
  virtual void InitializeTrigger(Trigger&) {}
  virtual Steps<ActionPtr> AbilityTriggered(EntityID) { co_return; }
  virtual Steps<ActionPtr> GetEffects(Context) { co_return; }
  virtual std::shared_ptr<CostAction> Cost(const Context& context) = 0;
  virtual EntityID GetEntityID() const = 0;

  // All that the definition does at a phase.
  virtual Steps<ActionPtr> OnPhase(int phase, Context context);

  SerializedEntity Serialize() override;

 protected:
  virtual std::string getSequenceName() const { return "OnEquip"; }
};

// Who waits for which phase.
class TriggerPublisher {
 public:
  explicit TriggerPublisher(Match& match) : match(match) {}

  // Takes over what the playmat of a resumed match has kept.
  void Init();
  // A trigger that is there already isn't added again.
  void AddSubscriber(const TriggerPtr& trigger);
  void RemoveSubscriber(const TriggerPtr& trigger);

  // What the subscribers do at a phase. None may come or go while this is walked.
  Steps<ActionPtr> OnTrigger(int phase, Context context);

 private:
  void store();

  Match& match;
  OrderedMap<int, std::vector<TriggerPtr>> triggerMap;
};

}  // namespace engine
