#pragma once

#include "client/core/logging/error_reporter.h"
#include "foundation/json/class_info.h"
#include "foundation/util/enum_names.h"
#include "framework/online/online.h"

namespace framework::online {

VORN_ENUM(NetworkHealth, Good, Warning, Error, Disconnected);

// A connection that knows its health and latency.
class INetworkStatusSource {
 public:
  virtual ~INetworkStatusSource() = default;

  virtual NetworkHealth Health() const = 0;
  // In milliseconds; -1 while it isn't known.
  virtual int LantecyAverage() const = 0;
};

// The service that reports the health and latency of the INetworkStatusSource on the same object, for example to error
// reports.
class NetworkStatusProvider final : public Component, public INetworkLatency {
 public:
  NetworkHealth Health() const { return source().Health(); }
  int LatencyAverage() const override { return source().LantecyAverage(); }

  RECORD(NetworkStatusProvider);

 private:
  const INetworkStatusSource& source() const;
};

}  // namespace framework::online
