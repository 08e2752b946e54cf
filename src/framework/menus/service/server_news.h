#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "client/shell/service/rate_limit.h"
#include "foundation/ids/typed_id.h"
#include "foundation/json/class_info.h"
#include "foundation/util/enum_names.h"
#include "framework/menus/menus.h"
#include "runtime/component.h"
#include "runtime/event.h"

namespace platform {
class Label;
}

namespace framework::menus {

class QueuePopup;

// The service that acts on what the game server sends without being asked. It stands beside the hub of that, and does
// nothing where "game.cfg" names no such server.
class GameServerNews final : public Component {
 public:
  // From then on it is the game server that keeps the user's notifications.
  void TakeOverNotifications() const;

  // In seconds: how long the user should still have to wait in a queue, 0 once that has passed; none when they are in
  // none.
  std::optional<double> RemainingWait() const;

  RECORD(GameServerNews);

 private:
  void onAwake() override;
  void onStart() override;
  void onUpdate() override;
  void onDestroy() override { listening.clear(); }

  // So that notices reach the user while the program doesn't run.
  Steps<Wait> registerDevice();
  // Nobody waits in a queue any more. Who did is told so.
  void endWait(void (QueuePopup::*tell)());

  // While the scene changes. Nobody would hear the server's messages.
  Subscription quiet;
  // Who waits in a queue, and until when.
  AccountID waiting;
  std::optional<double> waitEnds;
  std::uint64_t shownTexts = 0;
  RateLimit starts, refusals;
  std::vector<Subscription> listening;
};

VORN_ENUM(ServerNewsKind, MessageTitle, MessageBody, Achievement, Notices, Countdown, Queue, Connection);

// Shows one kind of them on a label, which is hidden while there are none.
class ServerNewsText final : public Component {
 public:
  ServerNewsKind kind = ServerNewsKind::MessageTitle;
  Ref<Label> label;

  RECORD(ServerNewsText);

 private:
  void onStart() override { onUpdate(); }
  void onUpdate() override;
  std::string text() const;

  std::string shown;
};

// On a label: the version of the game service.
class ServerVersionNumberText final : public Component {
 public:
  std::string prefixLocaleKey = "login.versionPrefix";

  RECORD(ServerVersionNumberText);

 private:
  void onStart() override;
};

}  // namespace framework::menus
