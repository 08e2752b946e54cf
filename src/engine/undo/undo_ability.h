#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/entities/ability.h"
#include "foundation/attributes/attributes.h"
#include "foundation/util/ordered_map.h"

namespace engine {

class IHasUndoableActions;

// The ability to take back one's latest step. A match has one, and adds it to the questions in which a player may
// choose it:
//
//   std::vector<Entity*> choices = clearings;
//   undo.AddUndoToSelection(choices, &player);
class UndoAbility : public AbilityDefinition {
 public:
  static const foundation::AbilityID AbilityID;

  explicit UndoAbility(IHasUndoableActions& match);
  UndoAbility(IHasUndoableActions& match, const SerializedEntity& stored, Entity* parent);

  // The ability itself, when the player can take back a step now; else none. The computer never can.
  UndoAbility* GetUndoForSelection(PlayerEntity* selectingPlayer);

  // These add the ability to what a player is offered, if the player can take back a step now. It is never added twice.
  using TargetMap = OrderedMap<EntityID, std::vector<std::shared_ptr<TargetInformation>>>;
  void AddUndoToSelection(TargetMap& targets, PlayerEntity* selectingPlayer);
  void AddUndoToSelection(std::vector<Entity*>& entities, PlayerEntity* selectingPlayer);
  void AddUndoToSelection(std::vector<AbilityDefinition*>& abilities, PlayerEntity* selectingPlayer);
  // A button is known by its attributes; this one may get more of them.
  void AddUndoToSelection(std::vector<std::shared_ptr<ReadOnlyAttributes>>& buttons, PlayerEntity* selectingPlayer,
                          const ReadOnlyAttributes& extraAttributes = {});

  foundation::AbilityID GetAbilityID() const override { return AbilityID; }
  std::optional<std::string> GetAbilityKind() const override { return "UndoAbility"; }
  Steps<ActionPtr> Action(Context context) override;
  std::shared_ptr<CostAction> Cost(const Context& context) override;
  std::vector<std::shared_ptr<TargetInformation>> Targets(Context& context) override;

 private:
  bool undoIsAvailable(PlayerEntity* selectingPlayer) const;

  IHasUndoableActions& matchWithUndos;
};

}  // namespace engine
