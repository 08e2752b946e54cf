#pragma once

#include "engine/actions/entity_action.h"
#include "game/game.h"

// Items, crafting pieces and some cards are exhausted when they are used, and refreshed later. Where the entity is left
// out, the target of the context is meant: `co_yield Targeting(Make<Unexhaust>(match), pieces);`
namespace game {

// Undone, it refreshes: `co_yield Until(Make<Exhaust>(card), Event("PostEveningEvent"));`
class Exhaust : public EntityAction {
 public:
  explicit Exhaust(Match& match) : EntityAction(nullptr, match) {}
  explicit Exhaust(Entity& entity) : EntityAction(&entity, entity.match), exhausted(&entity) {}

 private:
  Steps<ActionPtr> execute() override;
  Steps<ActionPtr> undo(Context context) override;

  Entity* exhausted = nullptr;  // unless it is the target of the context
};

// What is damaged stays so. The players are told even when nothing was exhausted.
class Unexhaust : public EntityAction {
 public:
  explicit Unexhaust(Match& match) : EntityAction(nullptr, match) {}
  explicit Unexhaust(Entity& entity) : EntityAction(&entity, entity.match) {}

 private:
  Steps<ActionPtr> execute() override;
};

// Refreshes an item. That of a wanderer goes back to where it belongs, unless it is damaged.
class UnexhaustAndSortHUD : public EntityAction {
 public:
  explicit UnexhaustAndSortHUD(Match& match) : EntityAction(nullptr, match) {}
  explicit UnexhaustAndSortHUD(Entity& item) : EntityAction(&item, item.match) {}

 private:
  Steps<ActionPtr> execute() override;
};

}  // namespace game
