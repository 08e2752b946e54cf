#pragma once

#include "client/match/match.h"
#include "platform/ui/event_data.h"

namespace client::match {

// Turns the wheel over the board into a zoom. Clicks and drags are delivered by the event system.
class QuibClickAndDrag final : public Component {
 public:
  RECORD(QuibClickAndDrag);

 private:
  void onUpdate() override;
};

}  // namespace client::match
