#pragma once

#include "engine/actions/entity_action.h"
#include "game/game.h"

// Items, crafting pieces and some cards are exhausted when they are used, and can't be used again until they are
// refreshed. Actions that are created without an entity work on the target of their context:
//
//   co_yield Targeting(Make<Unexhaust>(match), pieces);
namespace game {

// Marks an entity as exhausted. Undoing this action removes the mark. For example, Until() undoes an action when an
// event happens, so this exhausts a card until the end of the evening:
//
//   co_yield Until(Make<Exhaust>(card), Event("PostEveningEvent"));
class Exhaust : public EntityAction {
 public:
  explicit Exhaust(Match& match) : EntityAction(nullptr, match) {}
  explicit Exhaust(Entity& entity) : EntityAction(&entity, entity.match), exhausted(&entity) {}

 private:
  Steps<ActionPtr> execute() override;
  Steps<ActionPtr> undo(Context context) override;

  Entity* exhausted = nullptr;  // nullptr if the action was created without an entity
};

// Marks an entity as no longer exhausted. If it is damaged, it stays damaged. The players get a message even if the
// entity wasn't exhausted.
class Unexhaust : public EntityAction {
 public:
  explicit Unexhaust(Match& match) : EntityAction(nullptr, match) {}
  explicit Unexhaust(Entity& entity) : EntityAction(&entity, entity.match) {}

 private:
  Steps<ActionPtr> execute() override;
};

// Like Unexhaust, but an item of a wanderer also moves back to the place for its type, unless it is damaged.
class UnexhaustAndSortHUD : public EntityAction {
 public:
  explicit UnexhaustAndSortHUD(Match& match) : EntityAction(nullptr, match) {}
  explicit UnexhaustAndSortHUD(Entity& item) : EntityAction(&item, item.match) {}

 private:
  Steps<ActionPtr> execute() override;
};

}  // namespace game
