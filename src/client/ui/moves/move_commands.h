#pragma once

#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "client/ui/moves/move_context.h"
#include "foundation/commands/command.h"

namespace client::ui {

struct Flight;

// Takes the views of a move into their slots of its destination, one after the other. It ends when all have unblocked,
// which may be before they have arrived. The entity tree is not its matter.
//
//   auto move = std::make_shared<EntitiesMovedGroupCommand>(std::make_shared<MoveContext>("Draw", &deck, &hand));
//   move->AddView(0, *deck.Views().back());
//   co_yield move;
class MirrelMoveCommand : public Command {
 public:
  const MoveContextPtr context;

  // One more that comes to the destination.
  void AddView(int positionInParent, UnitView& view);

 protected:
  explicit MirrelMoveCommand(MoveContextPtr context) : context(std::move(context)) {}

  // Everything that follows the choice of the path.
  Steps<Wait> moveViews();
  // A view is in its new slot. Answers whether it travels there.
  virtual bool setsOff(UnitView& view) = 0;
  // It is about to: a last word on its way, and on the context's path.
  virtual void aim(UnitView&, Flight&) {}
  // Where the views go, each under the object of its slot.
  virtual std::vector<LocalTransform> placesIn(ContainerView& dest) const { return dest.GetPositionsFor(*context); }
  // All have unblocked.
  virtual void settle(ContainerView& dest) const;
};

// New entities appear in their container.
class EntitiesIntroducedGroupCommand final : public MirrelMoveCommand {
 public:
  explicit EntitiesIntroducedGroupCommand(MoveContextPtr context) : MirrelMoveCommand(std::move(context)) {}

  // Makes the entity's view, unless the destination has one. It is hidden until its turn.
  void CreateView(EntityComponent& entity);

  // A later move of the same sequence takes these views further: they stay hidden until it does.
  void HandOverTo(const MoveContext& laterMove);
  // Lets a view be seen.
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

// Views change their container, or their place within one.
class EntitiesMovedGroupCommand final : public MirrelMoveCommand {
 public:
  explicit EntitiesMovedGroupCommand(MoveContextPtr context) : MirrelMoveCommand(std::move(context)) {}

  // Takes over the views that it has in common with an earlier introduction. Call it once it has all its views.
  void Follow(std::shared_ptr<EntitiesIntroducedGroupCommand> introduction);

  std::string ToString() const override;

 private:
  Steps<Wait> execute() override;
  bool setsOff(UnitView& view) override;

  std::vector<std::shared_ptr<EntitiesIntroducedGroupCommand>> introductions;
};

// Views go where the caller says, whatever their destination would do with them. They stay there until that lays its
// views out anew.
class EntityExplicitMovedCommand final : public MirrelMoveCommand {
 public:
  // Of the position the place and the parent count. A path that the context has already stays.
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
