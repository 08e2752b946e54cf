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

// Something that a player can choose to do: an entity that says what it costs, which targets it asks for, and what then
// happens. Its kind has a fixed identifier, by which a resumed match finds the class again.
class AbilityDefinition : public Entity {
 public:
  AbilityDefinition(Match& match, std::string name, PlayerEntity* owningPlayer)
      : Entity(match, owningPlayer, nullptr, std::move(name)) {}
  AbilityDefinition(Match& match, const SerializedEntity& stored, Entity* parent) : Entity(match, stored, parent) {}

  virtual AbilityID GetAbilityID() const = 0;

  // What happens. The target of the context is the queue of what the player chose for Targets(), step by step.
  virtual Steps<ActionPtr> Action(Context context) = 0;
  // Whether a context can pay for the ability, and how it does. Never none.
  virtual std::shared_ptr<CostAction> Cost(const Context& context) = 0;
  // What the player is asked for when the ability is chosen, one step after the other. What this writes into the
  // context, Action() finds there.
  virtual std::vector<std::shared_ptr<TargetInformation>> Targets(Context& context);

  // On whose behalf the player chooses.
  virtual EntityID GetSourceEntityID() const { return entityID; }
  // The kind of the selection that offers the ability; it may have none.
  virtual std::optional<std::string> GetAbilityKind() const { return std::nullopt; }

  std::shared_ptr<MutableAttributes> SerializeAttributes() const override;
  std::string ToString() const override;
};

// An ability that goes on where it stood when a player comes back, instead of being chosen again.
class IResumableAbility {
 public:
  virtual ~IResumableAbility() = default;
  virtual Steps<ActionPtr> Resume() = 0;
};

// An ability that can take back what it noted down on an undo node.
class IAbilityDefinitionWithUndo {
 public:
  virtual ~IAbilityDefinitionWithUndo() = default;
  virtual Steps<ActionPtr> Undo(UndoNode* undoNode, Context context) = 0;
};

}  // namespace engine
