#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/actions/action.h"
#include "engine/entities/entity.h"
#include "foundation/ids/typed_id.h"

namespace foundation {
struct TargetInformation;
}

namespace engine {

class CostAction;
class UndoNode;

// Something that a player can choose to do: an entity that says what it costs, which targets it asks for, and what
// happens then. Each kind of ability has a fixed identifier (GetAbilityID()), by which a resumed match finds its class
// again.
class AbilityDefinition : public Entity {
 public:
  AbilityDefinition(Match& match, std::string name, PlayerEntity* owningPlayer)
      : Entity(match, owningPlayer, nullptr, std::move(name)) {}
  AbilityDefinition(Match& match, const SerializedEntity& stored, Entity* parent) : Entity(match, stored, parent) {}

  virtual AbilityID GetAbilityID() const = 0;

  // Carries out the ability. The target of the context is a TargetResponseQueue: what the player has chosen for each
  // step of Targets().
  virtual Steps<ActionPtr> Action(Context context) = 0;
  // Returns the cost of the ability, which also tells whether it can be paid. Never null.
  virtual std::shared_ptr<CostAction> Cost(const Context& context) = 0;
  // Returns the steps in which the player chooses the targets of the ability. Parameters that this function sets in the
  // context are there for Action(), too.
  virtual std::vector<std::shared_ptr<TargetInformation>> Targets(Context& context);

  // Returns the entity that stands for this ability when the player is offered a choice of abilities.
  virtual EntityID GetSourceEntityID() const { return entityID; }
  // Returns the kind of selection that offers this ability, or nullopt if there is no special kind for it.
  virtual std::optional<std::string> GetAbilityKind() const { return std::nullopt; }

  std::shared_ptr<MutableAttributes> SerializeAttributes() const override;
  std::string ToString() const override;
};

// Implemented by abilities that can be continued: if a match is resumed while the ability runs, Resume() continues it,
// and the player doesn't have to choose it again.
class IResumableAbility {
 public:
  virtual ~IResumableAbility() = default;
  virtual Steps<ActionPtr> Resume() = 0;
};

// An ability that can undo what it has done, with the values that it has recorded on an undo node.
class IAbilityDefinitionWithUndo {
 public:
  virtual ~IAbilityDefinitionWithUndo() = default;
  virtual Steps<ActionPtr> Undo(UndoNode* undoNode, Context context) = 0;
};

}  // namespace engine
