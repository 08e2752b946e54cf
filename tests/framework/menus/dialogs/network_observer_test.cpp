/*
 * Takes the network away from a dialog with a network observer and counts how often it reports
 * this: once for each time the dialog shows, and not while it is hidden.
 */
#include "framework/menus/dialogs/network_observer.h"

#include "client/online/platform_client_test.h"
#include "foundation/commands/finder.h"

namespace framework::menus {
namespace {

class NetworkObserverTest : public PlatformClientTest {};

TEST_F(NetworkObserverTest, TellsOnceForEachTimeThatTheDialogShows) {
  SceneObject& updates = Create("Updates");
  updates.SetTag(Finder::Tag);
  updates.Add<UpdateManager>();
  SceneObject& object = Create("Dialog");
  object.Add<ManagedDataProvider>();
  DialogRendererViewModel& dialog = object.Add<DialogRenderer>().GetViewModel();
  int told = 0;
  const Subscription telling = object.Add<NetworkObserver>().OnDisconnect.Listen([&] { ++told; });
  // Where nothing should be told, this waits out the whole three seconds.
  const auto runUntilTold = [&](int times) { return RunUntil([&] { return told >= times; }, 3); };

  SetNetwork(Reachability::None);
  EXPECT_FALSE(runUntilTold(1)) << "It doesn't show";
  dialog.SetShowing(true);
  EXPECT_TRUE(runUntilTold(1));
  // Collapsing isn't a new showing, so the count stays at one.
  dialog.SetCollapsed(true);
  EXPECT_FALSE(runUntilTold(2));
  dialog.SetShowing(false);
  // The dialog stays hidden for two frames, so that showing it again counts as a new time.
  RunFrame();
  RunFrame();
  dialog.SetShowing(true);
  EXPECT_TRUE(runUntilTold(2));
  EXPECT_EQ(TakeComplaints().size(), 2u) << "There are no prompts here";
}

}  // namespace
}  // namespace framework::menus
