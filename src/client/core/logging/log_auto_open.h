#pragma once

#include <string>

#include "client/core/logging/log_dispatcher.h"

namespace client::core {

// Decides whether the LogAutoOpen on the same object may open the log panel.
class IDebugLogOpenControl {
 public:
  virtual ~IDebugLogOpenControl() = default;
  virtual bool ShouldOpen() const = 0;
};

// Opens the log panel when an error, a failed assertion or an exception is logged, by setting a parameter of the
// animator on its object. There must be a LogDispatcher on this object or above it.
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
