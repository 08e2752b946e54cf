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
  // Where the units set off, and whose children they stand for unless there is another source.
  Ref<ContainerView> startView;
  std::string dataSourcePath;
  std::vector<int> childIndices;
  // In place of the one that such a move has.
  TemplatePtr path;
  float postDelay = 1;    // they stay so long after the last has arrived
  bool hidePile = false;  // what lies at the destination isn't seen meanwhile

  RECORD(PathPreviewContext);
};

// Shows with passing views where entities would go; neither the tree nor the piles notice. They go with the command.
class PathPreviewMoveCommand final : public Command {
 public:
  explicit PathPreviewMoveCommand(PathPreviewContext preview) : preview(std::move(preview)) {}

  // All are at their places.
  bool HasArrived() const { return arrived; }

 private:
  Steps<Wait> execute() override;
  std::vector<Ref<UnitView>> createViews(ContainerView& start) const;

  const PathPreviewContext preview;
  bool arrived = false;
};

// For buttons: shows a preview, until the question is answered that is open now.
class PathPreview final : public Component {
 public:
  PathPreviewContext context;
  // In place of the context's view, which scene files can't name.
  std::string startPath;

  void Play();

  RECORD(PathPreview);

 private:
  std::weak_ptr<PathPreviewMoveCommand> shown;
};

}  // namespace framework::match
