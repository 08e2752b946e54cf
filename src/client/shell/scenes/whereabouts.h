#pragma once

#include <memory>

#include "client/shell/shell.h"
#include "foundation/commands/finder.h"
#include "foundation/json/class_info.h"
#include "foundation/util/enum_names.h"

namespace client::shell {

VORN_ENUM(Place, Starting, Landing, Menu, WaitingRoom, EnteringMatch, Match, Results);

// The service that knows where in the program the user is. Code that opens a screen calls Arrive(). Code that would
// interrupt the user, or lead them elsewhere, asks this service first.
class Whereabouts final : public Component {
 public:
  static Place Now() { return find().entering.use_count() > 1 ? Place::EnteringMatch : find().place; }
  // Returns whether the user is on a screen of the menus, and isn't about to enter a match.
  static bool InMenus() { return Now() == Place::Landing || Now() == Place::Menu || Now() == Place::WaitingRoom; }
  // The settings can be opened anywhere, so they aren't a Place.
  static bool InSettings() { return find().settings.use_count() > 1; }

  static void Arrive(Place place) { find().place = place; }
  // While the returned Subscription exists, the user counts as entering a match, or as being in the settings.
  [[nodiscard]] static Subscription EnterMatch() { return find().entering; }
  [[nodiscard]] static Subscription OpenSettings() { return find().settings; }

  RECORD(Whereabouts);

 private:
  static Whereabouts& find() { return Finder::FindOrThrow<Whereabouts>(); }

  Place place = Place::Starting;
  const Subscription entering = std::make_shared<bool>(), settings = std::make_shared<bool>();
};

}  // namespace client::shell
