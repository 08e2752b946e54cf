#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "support/menus/menus_test.h"
#include "support/service/with_service.h"

namespace client::menus {

// Runs the whole client with `service`, a stand-in for the online services.
//
//   standin::Account& ada = LaunchSignedIn("Ada");
//   Click("Buttons/Online");
//   Await("Online Matches");
class OnlineTest : public standin::WithService<MenusTest> {
 protected:
  // Adds lines to "game.cfg", for the next launch.
  void Configure(const std::string& lines);
  // Starts the client. From then on, waiting costs no time even while sockets are open, because the main loop also runs
  // the server at their other end. Only the work of a Worker, on its own thread, takes real time.
  void Launch() override;
  // Creates an account, starts the client, and signs in. Afterwards, the landing menu is open. After a later
  // LaunchToLanding(), the client signs in by itself, and AwaitSignIn() waits for that.
  standin::Account& LaunchSignedIn(const std::string& screenName);
  // Signs in through the form on the landing menu, accepts the agreement if it appears, and returns to the landing
  // menu.
  void SignIn(const standin::Account& account);
  // Signs in from any screen without the form, as a user who has accepted the agreement before.
  void SignInAtOnce(const standin::Account& account);
  // Runs until the client is signed in and connected to the social service, and the landing menu or the news are open.
  void AwaitSignIn();

  // Returns the password that the client has stored for the next sign-in.
  std::string RememberedPassword();

  // Makes the service accept the analytics of the next launch.
  void CollectAnalytics();
  // Returns the events received so far whose names begin with `prefix`. Each is a text such as "NAME: KEY1 KEY2", with
  // the event's name and its other keys, but without their values.
  std::vector<std::string> Reported(std::string_view prefix);

  // Takes effect at the next launch.
  double framesPerSecond = 30;

 private:
  Subscription hurrying;
};

}  // namespace client::menus
