#pragma once

#include <algorithm>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/entities/ability.h"
#include "engine/pickers/picker.h"
#include "foundation/attributes/attributes.h"

namespace engine {

class IHasUndoableActions;

// The ability to undo one's latest step. A match has one of these, and adds it to the questions in which a player may
// choose it:
//
//   std::vector<Entity*> choices = clearings;
//   undo.AddUndoToSelection(choices, &player);
class UndoAbility : public AbilityDefinition {
 public:
  static const foundation::AbilityID AbilityID;

  explicit UndoAbility(IHasUndoableActions& match);
  UndoAbility(IHasUndoableActions& match, const SerializedEntity& stored, Entity* parent);

  // Returns this ability if the player can undo a step now, otherwise nullptr. Computer players never can.
  UndoAbility* GetUndoForSelection(PlayerEntity* selectingPlayer);

  // These functions add the ability to what a player is offered, if the player can undo a step now. It is never added
  // twice.
  void AddUndoToSelection(TargetMap& targets, PlayerEntity* selectingPlayer);
  template <class T>
  void AddUndoToSelection(std::vector<T*>& entities, PlayerEntity* selectingPlayer) {
    const bool isThere = std::ranges::find(entities, this) != entities.end();
    if (!isThere && undoIsAvailable(selectingPlayer)) entities.push_back(this);
  }
  // Adds a button that stands for this ability. The button gets the attribute TCAttributes::UndoAbility, with the ID of
  // this ability, and `extraAttributes`.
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
