#pragma once

#include <string>

#include "client/core/logging/log_dispatcher.h"

namespace client::core {

// On the object of a LogAutoOpen: decides whether that may open anything.
class IDebugLogOpenControl {
 public:
  virtual ~IDebugLogOpenControl() = default;
  virtual bool ShouldOpen() const = 0;
};

// Opens the panel that shows the log when a failure is logged: it sets a parameter of its object's animator. There must
// be a LogDispatcher on its object or above.
class LogAutoOpen : public Component {
 public:
  std::string openParam = "Open";

 protected:
  virtual bool shouldOpen() const;

 private:
  void onEnable() override;
  void onDisable() override { listening.reset(); }

  Subscription listening;
};

}  // namespace client::core
