#pragma once

#include "foundation/json/class_info.h"
#include "foundation/messages/message.h"
#include "framework/menus/menus.h"
#include "runtime/component.h"

namespace framework::menus {

// On the table of a match: tells the challenge tracker what the persons at this device do there.
class MatchDeeds final : public Component {
 public:
  RECORD(MatchDeeds);

 private:
  void onStart() override;
  void hear(const IGameMessage& message) const;

  Subscription listening;
};

}  // namespace framework::menus
