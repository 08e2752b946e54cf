#pragma once

#include <functional>
#include <ostream>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "fuzz/damage.h"
#include "fuzz/hand.h"
#include "support/menus/hosted_match_test.h"

namespace client::menus {

// Ada's client at a service that has something of everything, and what she does there. Whatever the service does
// meanwhile, nothing here waits for ever or insists on a screen.
class VisitTest : public HostedMatchTest {
 public:
  // A way through the menus that begins at the landing.
  struct Errand {
    const char* name;
    // Returns whether it has reached its end. It gives up if another screen comes than it expects.
    bool (*run)(VisitTest& test);

    friend void PrintTo(const Errand& errand, std::ostream* out) { *out << errand.name; }
  };
  static std::span<const Errand> Errands();

 protected:
  VisitTest();
  ~VisitTest() override;

  // First ends the matches without Ada, because the others would play them to the end.
  void Launch() override;

  // Ends on the landing, with Ada signed in.
  void Arrive();
  // Reads messages, waits for spinners, leaves tables and presses Escape, until nothing is in front of the landing
  // menu. Returns whether that has worked.
  bool GoHome();
  // Ends all faults of the service, and brings the client back to where Arrive() has left it.
  void Recover();

  // The messages that GoHome() has put away.
  std::vector<std::string> told;
  // Makes the clock jump ahead in waits of more than 2 seconds.
  bool impatient = false;
  // No wait for a service may last longer, in seconds.
  static constexpr double longestWait = 100;
  bool runUntil(const std::function<bool()>& condition, double limit);
  // Runs for this many seconds, or until the program has closed.
  void runFor(double seconds);
  bool hasQuit = false;
  bool reach(std::string_view screen);
  bool press(std::string_view screen, std::string_view path);

  // Unless a test changes it, this is a quick hand with a mouse.
  Hand hand{static_cast<int>(fuzz::Seed())};
  // Presses something with `hand`.
  void use(std::string_view path);
  InputScript& script() { return Platform::Main().Script(); }

  // What they did, and what befell them.
  void note(const std::string& line);
  std::string diary;

 private:
  bool isWaiting() const;
  bool type(std::string_view screen, std::string_view field, const std::string& text);
  bool signIn();
  void signOut();
  standin::Account& stranger();

  int strangers = 0;
  Subscription quitting;
};

// The names of an object and all above it: "/Landing/Buttons/Play".
std::string WayTo(const SceneObject* object);

}  // namespace client::menus
