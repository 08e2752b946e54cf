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

// How the operator's word reaches the player outside the news.
namespace client::menus {

// A banner with the message of the day, which lies at "versionURL". Without one, when it can't be had, and when the
// person has put away that very message, nothing shows.
class ShowSystemMessageBehaviour final : public Component {
 public:
  // These are off in the template. The second marks a severe message, which can't be put away; the third puts away any
  // other.
  Ref<SceneObject> messageBox, urgencyContainer, dontShowAgain;
  Ref<Label> messageLabel;

  void Event_DontShowAgain();

  RECORD(ShowSystemMessageBehaviour);

 private:
  void onStart() override { Start(fetch()); }
  Steps<Wait> fetch();

  std::string shownDate;
};

// The service that shows the messages which a service pushes, one after the other and in front of all else. Of a flood
// it shows the first. It outlives the scenes.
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
