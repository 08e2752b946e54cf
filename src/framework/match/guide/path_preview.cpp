/*
 * Shows a move in advance with temporary views that fly from one pile to another and then vanish.
 * PathPreview::Play finds the start, wraps a PathPreviewMoveCommand in a prediction for the
 * PrescienceAuthority, and executes it. The command creates the views, places them in the start
 * pile and launches them one by one. The flights report back through shared records, because they
 * can outlast the command.
 */
#include "framework/match/guide/path_preview.h"

#include <cstddef>
#include <utility>

#include "client/core/scene/or_throw.h"
#include "client/match/camera/camera_locations.h"
#include "client/match/moves/kavon_move_context.h"
#include "client/ui/moves/path_animator.h"
#include "client/ui/views/view_manager.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "framework/match/cutscenes/pieces.h"
#include "framework/match/guide/predictions.h"
#include "platform/scene/scene_json.h"
#include "platform/scene/transform.h"
#include "runtime/log.h"

namespace framework::match {
namespace {

ContainerView* containerAt(const std::string& path) {
  const EntityComponent* pile = PieceAt(path);
  return pile ? ViewManager::Get().FindContainer(pile->ID()) : nullptr;
}

// The temporary views that fly in a preview. When the preview ends, the views that have arrived are destroyed at once,
// and the others when they arrive. If the preview is interrupted, all are destroyed at once.
struct Passing {
  struct View {
    Ref<UnitView> unit;
    UnitPositionPtr place;
    bool arrived = false;
  };
  std::vector<View> views;
  bool over = false;

  // Each reference is emptied before its view is destroyed, so that a later End or Arrive can't
  // destroy it again. If two of three views have arrived at End(false), those two go now, and the
  // third goes in its own Arrive, which finds `over` set.
  void End(bool all) {
    over = true;
    for (View& view : views)
      if (view.unit && (all || view.arrived)) std::exchange(view.unit, nullptr)->DestroyNow();
  }
  void Arrive(std::size_t at) {
    views[at].arrived = true;
    if (over && views[at].unit) std::exchange(views[at].unit, nullptr)->DestroyNow();
  }
};

Steps<Wait> end(CommandPtr preview) {
  preview->MarkCompleted();
  co_return;
}

class ShownPreview final : public IPrediction {
 public:
  explicit ShownPreview(std::shared_ptr<PathPreviewMoveCommand> command) : command(std::move(command)) {}

  // Arrival is enough: the prediction needn't wait for the delay that follows it in execute.
  bool Completed() const override { return command->HasArrived() || command->Completed(); }
  // Rewinding moves nothing back. It only marks the preview as completed.
  CommandPtr GetRewindCommand() override { return AsCommand(end(command)); }

 private:
  const std::shared_ptr<PathPreviewMoveCommand> command;
};

}  // namespace

std::vector<Ref<UnitView>> PathPreviewMoveCommand::createViews(ContainerView& start) const {
  std::vector<Ref<UnitView>> views;
  // Without a path of its own, the data comes from the start pile.
  EntityComponent* source = preview.dataSourcePath.empty() ? start.Data() : PieceAt(preview.dataSourcePath);
  if (!source) return views;
  // Don't register the new views: the view manager must keep finding the views that the entities already have.
  const bool registers = std::exchange(start.registers, false);
  for (const int index : preview.childIndices) {
    // With three children, the indices 0 to 2 are valid. A wrong index is logged and skipped, and
    // the other views are still created.
    if (index >= 0 && std::cmp_less(index, source->Children().size())) {
      views.emplace_back(&start.CreateView(*source->Children()[index]));
    } else {
      LogError("[PathPreviewMoveCommand] Could not create view! Data for index {} is out of range!", index);
    }
  }
  start.registers = registers;
  return views;
}

Steps<Wait> PathPreviewMoveCommand::execute() {
  const Ref<ContainerView> start = preview.startView;
  const Ref<ContainerView> dest = containerAt(preview.destinationPath);
  // Nothing has been created yet, so there is nothing to clean up.
  if (!start || !dest) co_return;
  const auto context = std::make_shared<KavonMoveContext>(preview.sequenceName, start.Get(), dest.Get());
  for (const Ref<UnitView>& view : createViews(*start))
    context->AddView(static_cast<int>(context->slots.size()), *view);
  if (context->views.empty()) co_return;
  start->AddPathToContext(*context);
  // Comes after AddPathToContext, so that a path given in the preview wins over that of the start
  // pile.
  if (preview.path) context->Path = preview.path;

  // Places the temporary views in the pile `start`, as if they had been there all the time.
  const std::vector<LocalTransform> origins = start->GetPositionsFor(*context);
  std::vector<UnitPositionPtr> waiting;
  for (std::size_t at = 0; at < context->views.size(); ++at) {
    UnitView& view = *context->views[at];
    SceneObject& slot = start->ContainerForViewAndSlot(view, context->slots[at]);
    // The parent is set first, because the position is local to the slot.
    view.Object().SetParent(&slot);
    origins[at].ApplyToTransform(view.Object());
    waiting.push_back(view.Request({.Position = origins[at], .Parent = &slot}));
  }

  std::vector<UnitPositionPtr> hidden;
  for (UnitView* view : preview.hidePile ? dest->Views() : std::vector<UnitView*>())
    hidden.push_back(
        view->Request({.Parent = view->Object().Parent(), .MoveLayer = MoveLayers::Hidden, .Show = false}));

  const std::vector<LocalTransform> places = dest->GetPositionsFor(*context);
  const auto passing = std::make_shared<Passing>();
  // Cleans up if the coroutine is destroyed before its end. After a normal end, `over` is already
  // set, and this does nothing.
  const Subscription ending(passing.get(), [passing](void*) {
    if (!passing->over) passing->End(/*all=*/true);
  });
  // The number of flights that still hold up the command. Shared with the callbacks, which may run
  // when the coroutine is gone.
  const auto blocking = std::make_shared<int>(0);
  for (std::size_t at = 0; at < context->views.size(); ++at) {
    UnitView* view = context->views[at].Get();
    // The view or the pile may have been destroyed during the pause between two launches.
    if (!view || !dest) continue;
    SceneObject& slot = dest->ContainerForViewAndSlot(*view, context->slots[at]);
    passing->views.push_back(
        {view, view->Request({.Position = places[at], .Parent = &slot, .MoveLayer = MoveLayers::SecondaryMove})});
    ++*blocking;
    Flight flight{.parent = &slot, .place = places[at]};
    flight.onUnblock = [blocking] { --*blocking; };
    // The index is that in `passing`, not `at`, because skipped views aren't stored there. If the
    // first view is gone, the second has `at` 1 but index 0.
    flight.onComplete = [passing, index = passing->views.size() - 1] { passing->Arrive(index); };
    Fly(*context, *view, std::move(flight));
    if (context->HasStagger()) co_yield Seconds{context->GetStagger()};
  }
  while (*blocking > 0) co_yield NextFrame{};
  // All flights have unblocked by now, but some may not be complete. That is why End below spares
  // the views that are still flying.
  arrived = true;
  co_yield Seconds{preview.postDelay};
  hidden.clear();
  passing->End(/*all=*/false);
}

void PathPreview::Play() {
  CameraLocationManager& camera = CameraLocationManager::Get();
  const auto isInSight = [&](const std::string& path) {
    const EntityView* place = ViewAt(path);
    // A place without a view counts as in sight, so it doesn't move the camera.
    return !place || camera.SeesWell(TransformOf(*place).Position());
  };
  if (!isInSight(startPath) || !isInSight(context.destinationPath)) Execute(camera.GoToFullBoardCommand());
  // Only one preview runs at a time. The camera may have been moved even if this one is refused.
  if (const auto last = shown.lock(); last && !last->Completed()) return;
  PathPreviewContext preview = context;
  // Looked up for each play and set in a copy, so `context` stays as it was configured. If no
  // container is found, the command ends at once.
  preview.startView = containerAt(startPath);
  const auto command = std::make_shared<PathPreviewMoveCommand>(std::move(preview));
  shown = command;
  Finder::FindOrThrow<PrescienceAuthority>().Add(std::make_shared<ShownPreview>(command));
  Execute(command);
}

DESCRIBE_RECORD(PathPreviewContext, void, MEMBER(destinationPath, "destinationPath"),
                MEMBER(sequenceName, "sequenceName"), MEMBER(dataSourcePath, "dataSourcePath"),
                MEMBER(childIndices, "childIndices"), MEMBER(path, "path"), MEMBER(postDelay, "postDelay"),
                MEMBER(hidePile, "hidePile"))
DESCRIBE_RECORD(PathPreview, void, MEMBER(context, "context"), MEMBER(startPath, "startPath"), OPERATION(Play, "Play"))

}  // namespace framework::match
