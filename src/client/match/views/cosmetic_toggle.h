#pragma once

#include "client/match/match.h"
#include "foundation/json/class_info.h"
#include "runtime/component.h"
#include "runtime/event.h"

namespace client::match {

// Beside a Toggle: whether this device shows the dynasties' warriors in their other look. Those on the table keep the
// one that they have.
class CosmeticToggle final : public Component {
 public:
  RECORD(CosmeticToggle);

 private:
  void onStart() override;

  Subscription changes;
};

}  // namespace client::match
