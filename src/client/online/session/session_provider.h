#pragma once

#include <exception>
#include <memory>
#include <vector>

#include "client/core/data/data_provider.h"
#include "client/core/events/event_bus.h"
#include "client/online/session/drosk_session.h"
#include "client/online/session/session_writer.h"

namespace foundation {
class IMessageToCommandFactory;
}

namespace client::online {

// The hub that brings messages to their listeners. A listener needn't know whether a server, a socket or a match in
// this process has sent a message.
//
//   heard = SessionProvider::Find().AddListener<SequenceMessage>([this](std::shared_ptr<SequenceMessage> message)
//   {...});
//
// The hub may have a session with a game server, whose messages it delivers once a frame.
class SessionProvider : public DataProvider, public ISessionWriter {
 public:
  struct Connected : KVLEvent {
    DESCRIBED(Connected);
  };
  struct Disconnected : KVLEvent {
    DisconnectReasons Reason = DisconnectReasons::UNKNOWN;
    int SocketError = 0;
    std::exception_ptr Exception;
    // RecentLatencySamples are in milliseconds, SessionLength is in seconds.
    std::vector<int> RecentLatencySamples;
    double SessionLength = 0;

    DESCRIBED(Disconnected);
  };

  // Returns the SessionProvider in the current scenes, or an object of a subclass. Throws if there is none.
  static SessionProvider& Find();

  // Delivers a message that didn't come from the session. When this returns, all listeners have run; if there are none,
  // that is logged as a warning. With `sanitize`, the message is first converted to JSON and back, so it loses whatever
  // JSON doesn't keep. This throws if the result isn't a message.
  void DispatchOfflineMessage(ObjectPtr message, bool sanitize = false);
  EventHandlers& Listeners() final { return eventHandlers; }

  // Creates commands for some messages. A command is started before the listeners get its message. May be null.
  std::shared_ptr<IMessageToCommandFactory> MessageFactory;
  // Holds back the messages of the session while the returned Subscription exists. The session's end and its reconnects
  // are still announced.
  [[nodiscard]] Subscription SuspendQueue() { return queueHold; }

  // Takes over a session, and announces Connected. Throws while another one is active.
  void Initialize(std::shared_ptr<IAsyncDroskSession> newSession);
  bool Initialized() const override { return session && session->Active(); }
  // These three throw without a session.
  void Write(ObjectPtr message) override;
  virtual IAsyncDroskSession& Session() const;
  virtual SerializableAccount Account() const;
  // Closes the session, if there is one. The event Disconnected follows at the next update.
  virtual void Terminate(DisconnectReasons reason);
  virtual void Logout();

  RECORD(SessionProvider);

 protected:
  // Starts the command that the MessageFactory creates for the message, if any, and then calls dispatch().
  void deliver(const ObjectPtr& message, bool logUnhandled);
  // Calls the listeners. If there are none and `logUnhandled` is true, logs a warning.
  void dispatch(const ObjectPtr& message, bool logUnhandled);
  static std::shared_ptr<Disconnected> GenerateDisconnect(DisconnectReasons reason, int socketError = 0,
                                                          std::exception_ptr exception = nullptr, int latency = 0,
                                                          double sessionLength = 0);

  void onUpdate() override;
  void onDestroy() override;

 private:
  EventHandlers eventHandlers;
  std::shared_ptr<IAsyncDroskSession> session;
  const Subscription queueHold = std::make_shared<bool>();
};

}  // namespace client::online
