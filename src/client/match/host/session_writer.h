#pragma once

#include "client/match/match.h"
#include "foundation/json/value.h"

namespace client::match {

// The way from the client to whoever runs the rules: the device itself, or the game service.
class ISessionWriter {
 public:
  virtual ~ISessionWriter() = default;

  // Sends a message. Local rules run on inside this call; what they tell is only queued.
  virtual void Write(Value message) = 0;
};

}  // namespace client::match
