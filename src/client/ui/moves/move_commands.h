#pragma once

#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "client/ui/moves/move_context.h"
#include "foundation/commands/command.h"

namespace client::ui {

struct Flight;

// Moves views into slots of their destination, all at once or, if the context has a `stagger`, one after the other. The
// command may end before all views have arrived: the path on which a view flies decides how long the command waits for
// this view. The command doesn't change the entity tree.
//
//   auto move = std::make_shared<EntitiesMovedGroupCommand>(std::make_shared<MoveContext>("Draw", &deck, &hand));
//   move->AddView(0, *deck.Views().back());
//   co_yield move;
class MirrelMoveCommand : public Command {
 public:
  const MoveContextPtr context;

  // Adds a view to the move. `positionInParent` is its slot in the destination.
  void AddView(int positionInParent, UnitView& view);

 protected:
  explicit MirrelMoveCommand(MoveContextPtr context) : context(std::move(context)) {}

  // Moves the views of the context to their slots. The context's `Path` must have been chosen before.
  Steps<Wait> moveViews();
  // Called when the destination has reserved a slot for the view, but before the view moves there. Returns whether the
  // view flies to the slot now.
  virtual bool setsOff(UnitView& view) = 0;
  // Called before a view flies. May change its flight and the context's path.
  virtual void aim(UnitView&, Flight&) {}
  // Returns where the views go, relative to the parent objects of their slots.
  virtual std::vector<LocalTransform> placesIn(ContainerView& dest) const { return dest.GetPositionsFor(*context); }
  // Called at the end of the move, when the command no longer waits for any view. By default, this arranges all views
  // of the destination, unless the move also began there.
  virtual void settle(ContainerView& dest) const;
};

// Makes new entities appear in their container.
class EntitiesIntroducedGroupCommand final : public MirrelMoveCommand {
 public:
  explicit EntitiesIntroducedGroupCommand(MoveContextPtr context) : MirrelMoveCommand(std::move(context)) {}

  // Adds a new view for the entity to the move, unless the destination already has one. The view is hidden until its
  // turn.
  void CreateView(EntityComponent& entity);

  // Call this if a later move of the same sequence moves some of the new views again. These views then stay hidden
  // until the later move begins to move them.
  void HandOverTo(const MoveContext& laterMove);
  // Makes a view visible.
  void Release(const UnitView& view);

 private:
  struct Hidden {
    const UnitView* view;
    UnitPositionPtr request;
    bool handedOver = false;
  };

  Steps<Wait> execute() override;
  bool setsOff(UnitView& view) override;

  std::vector<Hidden> hidden;
};

// Moves views to another container, or to other slots of the same one.
class EntitiesMovedGroupCommand final : public MirrelMoveCommand {
 public:
  explicit EntitiesMovedGroupCommand(MoveContextPtr context) : MirrelMoveCommand(std::move(context)) {}

  // Call this if `introduction` runs first and creates some of the views that this move moves. These views then stay
  // hidden until this move begins to move them. Call it after the last AddView().
  void Follow(std::shared_ptr<EntitiesIntroducedGroupCommand> introduction);

  std::string ToString() const override;

 private:
  Steps<Wait> execute() override;
  bool setsOff(UnitView& view) override;

  std::vector<std::shared_ptr<EntitiesIntroducedGroupCommand>> introductions;
};

// Moves views to a place chosen by the caller instead of the places of their slots. They stay there until the
// destination lays out its views again.
class EntityExplicitMovedCommand final : public MirrelMoveCommand {
 public:
  // Only the place and the parent of `position` are used. If `context` already has a `Path`, no other one is chosen.
  EntityExplicitMovedCommand(MoveContextPtr context, UnitPosition position)
      : MirrelMoveCommand(std::move(context)), position(std::move(position)) {}

 private:
  Steps<Wait> execute() override;
  bool setsOff(UnitView&) override { return true; }
  std::vector<LocalTransform> placesIn(ContainerView& dest) const override;
  void settle(ContainerView&) const override {}

  const UnitPosition position;
};

}  // namespace client::ui
