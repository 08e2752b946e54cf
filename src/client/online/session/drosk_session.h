#pragma once

#include <chrono>
#include <exception>
#include <memory>
#include <string>

#include "client/online/online.h"
#include "foundation/json/class_info.h"
#include "foundation/util/enum_names.h"

namespace client::online {

struct SerializableAccount;

VORN_ENUM(DisconnectReasons, UNKNOWN, Error, Logout, DuplicateLogin, Timeout, DataError, ReadNull);

// A moment on a server's clock.
using DroskTime = std::chrono::sys_time<std::chrono::milliseconds>;

// A session with a game server, as the main thread sees it.
class IAsyncDroskSession {
 public:
  virtual ~IAsyncDroskSession() = default;

  virtual bool Active() const = 0;
  // Its line has broken and is being mended. What is written meanwhile isn't lost.
  virtual bool Reconnecting() const = 0;
  // What the server calls this session.
  virtual std::string Version() const = 0;
  virtual const SerializableAccount& Account() const = 0;
  // In milliseconds.
  virtual int LatencyAverage() const = 0;
  virtual double ElapsedSeconds() const = 0;
  virtual DroskTime ServerTimeNow() const = 0;

  virtual void Write(ObjectPtr message) = 0;
  // Each takes the oldest that waits, or answers none.
  virtual ObjectPtr GetNextMessage() = 0;
  virtual ObjectPtr TryDequeueSilentReconnectEvent() = 0;

  // Only the first reason counts.
  virtual void Close(DisconnectReasons reason) = 0;
  // Why it has ended. The error is a socket's, 0 for none.
  virtual DisconnectReasons DisconnectReason() const = 0;
  virtual int SocketError() const = 0;
  virtual std::exception_ptr Exception() const = 0;
};

}  // namespace client::online
