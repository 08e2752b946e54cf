#pragma once

#include <optional>

#include "client/menus/menus.h"
#include "foundation/json/class_info.h"
#include "foundation/messages/game_session.h"
#include "runtime/component.h"
#include "runtime/event.h"

namespace client::menus {

// The service that follows the links which lead into an online match. A link brings its own login: the user is asked
// before it replaces another, and it ends with the match, when the remembered one is back. A link that comes at any
// other place waits for the menus.
class DeepLinks final : public Component {
 public:
  // Opens the game of the link that waits, if there is one, and says whether there is. That leaves any other scene than
  // the menus, even if it fails.
  bool GoStraightToGame();

  RECORD(DeepLinks);

 private:
  void onAwake() override;
  void onUpdate() override;
  void onDestroy() override { listening = nullptr; }

  std::optional<URLPayload> waiting;
  RoutineHandle following;
  Subscription listening;
};

}  // namespace client::menus
