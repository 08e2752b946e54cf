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

// Triggers are effects of entities that run in certain numbered phases of the game. Unlike reactions to events, they
// are saved with the match, in an attribute of the playmat.
struct Trigger {
  int phase = 0;
  EntityID source;  // the TriggerDefinition
  // Called when the game reaches `phase`. Not saved: in a match that is resumed, InitializeTrigger() sets it again.
  std::function<Steps<ActionPtr>(int phase, Context context)> onTrigger;

  RECORD(Trigger);
};
using TriggerPtr = std::shared_ptr<Trigger>;

// An entity whose effects run in certain phases. The TriggerPublisher has a Trigger for each phase.
class TriggerDefinition : public Entity {
 public:
  TriggerDefinition(Match& match, std::string name, PlayerEntity* owningPlayer)
      : Entity(match, owningPlayer, nullptr, std::move(name)) {}
  TriggerDefinition(Match& match, const SerializedEntity& stored, Entity* parent) : Entity(match, stored, parent) {}

  // The last phase that triggered the effects of this entity.
  int trigger = 0;

  // Sets the function `onTrigger` of a trigger whose `source` is this entity.
  virtual void InitializeTrigger(Trigger&) {}
  virtual Steps<ActionPtr> AbilityTriggered(EntityID) { co_return; }
  virtual Steps<ActionPtr> GetEffects(Context) { co_return; }
  virtual std::shared_ptr<CostAction> Cost(const Context& context) = 0;
  virtual EntityID GetEntityID() const = 0;

  // Runs all effects of this entity for a phase.
  virtual Steps<ActionPtr> OnPhase(int phase, Context context);

  SerializedEntity Serialize() override;

 protected:
  virtual std::string getSequenceName() const { return "OnEquip"; }
};

// Runs the triggers of a match, which are effects of entities, in their phases.
class TriggerPublisher {
 public:
  explicit TriggerPublisher(Match& match) : match(match) {}

  // Restores the triggers of a resumed match from an attribute of the playmat.
  void Init();
  // Adds a trigger, unless it has been added before.
  void AddSubscriber(const TriggerPtr& trigger);
  void RemoveSubscriber(const TriggerPtr& trigger);

  // Runs the triggers of a phase. No trigger may be added or removed before they have ended.
  Steps<ActionPtr> OnTrigger(int phase, Context context);

 private:
  void store();

  Match& match;
  OrderedMap<int, std::vector<TriggerPtr>> triggerMap;
};

}  // namespace engine
