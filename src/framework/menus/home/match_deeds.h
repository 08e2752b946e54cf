#pragma once

#include "foundation/json/class_info.h"
#include "foundation/messages/message.h"
#include "framework/menus/menus.h"
#include "runtime/component.h"

namespace framework::menus {

// Belongs on the MatchTimeline's object. Tells the challenge tracker what the people at this device do.
class MatchDeeds final : public Component {
 public:
  RECORD(MatchDeeds);

 private:
  void onStart() override;
  void hear(const IGameMessage& message) const;

  Subscription listening;
};

}  // namespace framework::menus
