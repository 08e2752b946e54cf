#pragma once

#include <memory>
#include <string>
#include <vector>

#include "client/ui/moves/move_context.h"
#include "foundation/commands/command.h"
#include "framework/match/match.h"

namespace framework::match {

// What a preview of a move shows.
struct PathPreviewContext {
  std::string destinationPath;  // see cutscenes/pieces.h
  std::string sequenceName;
  // The pile where the units start. They are copies of pieces in this pile, or in the pile `dataSourcePath` if that is
  // set.
  Ref<ContainerView> startView;
  std::string dataSourcePath;
  std::vector<int> childIndices;
  // The path along which the units fly. If it isn't set, the pile where they start chooses one with AddPathToContext().
  TemplatePtr path;
  float postDelay = 1;    // how many seconds the units stay after the last has arrived
  bool hidePile = false;  // hides what lies at the destination during the preview

  RECORD(PathPreviewContext);
};

// Shows where entities would move, with temporary views that disappear when the command ends. Neither the entity tree
// nor the piles change.
class PathPreviewMoveCommand final : public Command {
 public:
  explicit PathPreviewMoveCommand(PathPreviewContext preview) : preview(std::move(preview)) {}

  // Returns whether all units have arrived, or the command no longer waits for them.
  bool HasArrived() const { return arrived; }

 private:
  Steps<Wait> execute() override;
  std::vector<Ref<UnitView>> createViews(ContainerView& start) const;

  const PathPreviewContext preview;
  bool arrived = false;
};

// Lets a button show the preview of a move: copies of pieces fly to the destination. If the start or the destination is
// out of sight, the camera shows the whole board. If the current question ends, the preview disappears as soon as the
// copies have arrived.
class PathPreview final : public Component {
 public:
  PathPreviewContext context;
  // Names the pile where the units start: see cutscenes/pieces.h. Used instead of `context.startView`, which can't be
  // set in a scene file.
  std::string startPath;

  void Play();

  RECORD(PathPreview);

 private:
  std::weak_ptr<PathPreviewMoveCommand> shown;
};

}  // namespace framework::match
