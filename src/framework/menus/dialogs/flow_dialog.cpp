/*
 * Runs a game screen as a command and stays in show() until it ends, then moves on or back
 * depending on its outcome.
 */
#include "framework/menus/dialogs/flow_dialog.h"

#include "client/shell/scenes/change_scene.h"
#include "platform/scene/scene_json.h"

namespace framework::menus {

Steps<Wait> FlowDialog::show() {
  const Ref<FlowDialog> self = this;
  const CommandPtr running = flow();
  const RoutineHandle handle = ExecuteInScene(running);
  while (!handle.Ended()) co_yield NextFrame{};
  // Going on needs both a next dialog and a flow that hasn't failed. A failed sign-in therefore
  // never leads to the dialog behind LoginForm.
  if (self) ContinueTo() && !StatusOf(running).Failed() ? ContinueOrHide(/*setReturnTo=*/true) : GoBack();
}

DESCRIBE_RECORD(LoginForm, DialogRenderer)
DESCRIBE_RECORD(MultiplayerGameSelect, DialogRenderer)
DESCRIBE_RECORD(FriendListMenu, DialogRenderer)
DESCRIBE_RECORD(LeaderboardDialog, DialogRenderer)
DESCRIBE_RECORD(FeedBackDialog, DialogRenderer)
DESCRIBE_RECORD(SettingsDialog, DialogRenderer)

}  // namespace framework::menus
