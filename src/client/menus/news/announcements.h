#pragma once

#include <string>
#include <vector>

#include "client/menus/menus.h"
#include "client/shell/service/rate_limit.h"
#include "foundation/json/class_info.h"
#include "runtime/component.h"
#include "runtime/event.h"

namespace platform {
class Label;
}

// Announcements that the operator of the services publishes apart from the news feed.
namespace client::menus {

// A banner with the message of the day, which is fetched from "versionURL". It stays hidden without that address, if
// there is no message, and if the user has dismissed this very message.
class ShowSystemMessageBehaviour final : public Component {
 public:
  // All three are inactive in the template. `urgencyContainer` marks a severe message, which can't be dismissed.
  // `dontShowAgain` is the button that dismisses any other.
  Ref<SceneObject> messageBox, urgencyContainer, dontShowAgain;
  Ref<Label> messageLabel;

  void Event_DontShowAgain();

  RECORD(ShowSystemMessageBehaviour);

 private:
  void onStart() override { Start(fetch()); }
  Steps<Wait> fetch();

  std::string shownDate;
};

// Shows the messages that a service pushes, one after the other and in front of everything else. If too many arrive, it
// shows only the first ones. It outlives the scenes.
class SystemMessageAlerts final : public Component {
 public:
  RECORD(SystemMessageAlerts);

 private:
  void onStart() override;
  void onDestroy() override { listening.clear(); }

  void announce(const std::string& keyOrText);

  std::vector<Subscription> listening;
  RateLimit interruptions;
};

}  // namespace client::menus
