#pragma once

#include <optional>

#include "client/menus/menus.h"
#include "foundation/json/class_info.h"
#include "foundation/messages/game_session.h"
#include "runtime/component.h"
#include "runtime/event.h"

namespace client::menus {

// The service that follows links into an online match. A link brings its own login. If that would replace another
// account, the user is asked first. After the match, the remembered account signs in again. A link that arrives during
// a match waits until the user is back in the menus.
class DeepLinks final : public Component {
 public:
  // If a link has arrived, starts to open its match and returns true. Returns false if there is no link, or if it can't
  // be followed before the menus are open. If opening the match fails during start-up, the menus open.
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
