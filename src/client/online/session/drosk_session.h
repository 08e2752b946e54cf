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

// A session with a game server. Used on the main thread, so no function waits for the server.
class IAsyncDroskSession {
 public:
  virtual ~IAsyncDroskSession() = default;

  virtual bool Active() const = 0;
  // Returns whether the connection has broken and is being restored. Messages that are written meanwhile aren't lost.
  virtual bool Reconnecting() const = 0;
  // Returns the version that the server sent when it opened the session, for logs and analytics.
  virtual std::string Version() const = 0;
  virtual const SerializableAccount& Account() const = 0;
  // In milliseconds.
  virtual int LatencyAverage() const = 0;
  virtual double ElapsedSeconds() const = 0;
  virtual DroskTime ServerTimeNow() const = 0;

  virtual void Write(ObjectPtr message) = 0;
  // These two remove and return the oldest message or event that is waiting, or return nullptr.
  virtual ObjectPtr GetNextMessage() = 0;
  virtual ObjectPtr TryDequeueSilentReconnectEvent() = 0;

  // Later calls don't change the reason.
  virtual void Close(DisconnectReasons reason) = 0;
  // Why the session has ended. SocketError() is 0 if the reason wasn't an error of the socket.
  virtual DisconnectReasons DisconnectReason() const = 0;
  virtual int SocketError() const = 0;
  virtual std::exception_ptr Exception() const = 0;
};

}  // namespace client::online
