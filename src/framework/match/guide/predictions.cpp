/*
 * Keeps the predictions made during a question and plays them backwards when it ends. The start of
 * a question drops what is left from before, and the end takes the whole list and executes its
 * rewind command.
 */
#include "framework/match/guide/predictions.h"

#include <utility>

#include "client/match/nodes/selection.h"
#include "foundation/commands/command_util.h"
#include "foundation/json/class_info.h"

namespace framework::match {
namespace {

Steps<Wait> rewind(std::vector<PredictionPtr> predictions) {
  for (const PredictionPtr& prediction : predictions)
    while (!prediction->Completed()) co_yield NextFrame{};
  // Later predictions may build on earlier ones: after A and B, B is undone first. Each prediction
  // stays in the list, and so alive, until its command has ended.
  for (; !predictions.empty(); predictions.pop_back())
    if (const CommandPtr command = predictions.back()->GetRewindCommand()) co_yield command;
}

}  // namespace

void PrescienceAuthority::onStart() {
  Selection& selection = Selection::Get();
  beginning = selection.SelectionBegan.Listen([this](RootSelection&) { Clear(); });
  ending = selection.SelectionEnded.Listen([this](RootSelection&) {
    if (const CommandPtr command = GetRewindCommandAndClear()) Execute(command);
  });
}

CommandPtr PrescienceAuthority::GetRewindCommandAndClear() {
  if (predictions.empty()) return nullptr;
  // Empties the member at once, so that a second call can't undo the same predictions again.
  return AsCommand(rewind(std::exchange(predictions, {})));
}

DESCRIBE_RECORD(PrescienceAuthority, void)

}  // namespace framework::match
