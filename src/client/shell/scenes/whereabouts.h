#pragma once

#include <memory>

#include "client/shell/shell.h"
#include "foundation/commands/finder.h"
#include "foundation/json/class_info.h"
#include "foundation/util/enum_names.h"

namespace client::shell {

VORN_ENUM(Place, Starting, Landing, Menu, WaitingRoom, EnteringMatch, Match, Results);

// The service that knows where the user is. Whoever opens a screen tells it, and whatever would interrupt the user or
// lead them elsewhere asks.
class Whereabouts final : public Component {
 public:
  static Place Now() { return find().entering.use_count() > 1 ? Place::EnteringMatch : find().place; }
  // On a screen of the menus, with no match on its way.
  static bool InMenus() { return Now() == Place::Landing || Now() == Place::Menu || Now() == Place::WaitingRoom; }
  // They may be open anywhere.
  static bool InSettings() { return find().settings.use_count() > 1; }

  static void Arrive(Place place) { find().place = place; }
  // The user counts as entering a match, or as in the settings, for as long as somebody keeps the answer.
  [[nodiscard]] static Subscription EnterMatch() { return find().entering; }
  [[nodiscard]] static Subscription OpenSettings() { return find().settings; }

  RECORD(Whereabouts);

 private:
  static Whereabouts& find() { return Finder::FindOrThrow<Whereabouts>(); }

  Place place = Place::Starting;
  const Subscription entering = std::make_shared<bool>(), settings = std::make_shared<bool>();
};

}  // namespace client::shell
