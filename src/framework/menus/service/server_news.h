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

// The service that handles what the game server sends without being asked. Belongs on the GameServer's object. Does
// nothing if "game.cfg" names no such server.
class GameServerNews final : public Component {
 public:
  // Makes the game server the source of the user's notifications.
  void TakeOverNotifications() const;

  // Returns for how many seconds the user should still have to wait in a queue: 0 if that time has passed, and nullopt
  // if they aren't in a queue.
  std::optional<double> RemainingWait() const;

  RECORD(GameServerNews);

 private:
  void onAwake() override;
  void onStart() override;
  void onUpdate() override;
  void onDestroy() override { listening.clear(); }

  // Registers the device for push messages, so that notices reach the user while the program isn't running.
  Steps<Wait> registerDevice();
  // Called when the user isn't in a queue any more. If they were waiting, `tell` informs them.
  void endWait(void (QueuePopup::*tell)());

  // Holds back the server's messages while the scene changes, because nobody would hear them.
  Subscription quiet;
  // The user who waits in a queue, and the expected end of the wait.
  AccountID waiting;
  std::optional<double> waitEnds;
  std::uint64_t shownTexts = 0;
  RateLimit starts, refusals;
  std::vector<Subscription> listening;
};

VORN_ENUM(ServerNewsKind, MessageTitle, MessageBody, Achievement, Notices, Countdown, Queue, Connection);

// Shows one kind of news on a label, which is hidden if there are none.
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

// Shows the version of the game service on its object's label.
class ServerVersionNumberText final : public Component {
 public:
  std::string prefixLocaleKey = "login.versionPrefix";

  RECORD(ServerVersionNumberText);

 private:
  void onStart() override;
};

}  // namespace framework::menus
