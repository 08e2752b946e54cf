#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "support/menus/menus_test.h"
#include "support/service/with_service.h"

namespace client::menus {

// The whole client, set up for a stand-in `service`.
//
//   standin::Account& ada = LaunchSignedIn("Ada");
//   Click("Buttons/Online");
//   Await("Online Matches");
class OnlineTest : public standin::WithService<MenusTest> {
 protected:
  // Adds lines to "game.cfg", for the next launch.
  void Configure(const std::string& lines);
  // Waiting costs no time, though sockets are open: their other end is stepped by the same loop. Only a Worker
  // takes its real time.
  void Launch() override;
  // Makes an account, starts the client, and signs in. It ends on the landing menu. A later LaunchToLanding() signs in
  // by itself: AwaitSignIn() waits for that.
  standin::Account& LaunchSignedIn(const std::string& screenName);
  // From the landing menu and back to it, through the form, and the agreement if that comes.
  void SignIn(const standin::Account& account);
  // From any screen, without a form, as somebody who has accepted the agreement before.
  void SignInAtOnce(const standin::Account& account);
  // Until the landing menu stands free, with the client signed in and on the social service.
  void AwaitSignIn();

  // What the client could sign in with once more.
  std::string RememberedPassword();

  // Has the service take the analytics of the next launch.
  void CollectAnalytics();
  // The events that have come of those whose names begin so. Each is its name and then its other keys, in their order.
  std::vector<std::string> Reported(std::string_view prefix);

  // Of the next launch.
  double framesPerSecond = 30;

 private:
  Subscription hurrying;
};

}  // namespace client::menus
