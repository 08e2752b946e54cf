#pragma once

#include <string>

#include "client/core/logging/log_dispatcher.h"

namespace client::core {

// Opens the panel that shows the log when a failure is logged: it sets a parameter of its object's animator. There must
// be a LogDispatcher on its object or above.
class LogAutoOpen : public Component {
 public:
  std::string openParam = "Open";

  RECORD(LogAutoOpen);

 protected:
  virtual bool shouldOpen() const { return true; }

 private:
  void onEnable() override;
  void onDisable() override { listening.reset(); }

  Subscription listening;
};

}  // namespace client::core
