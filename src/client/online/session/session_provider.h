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

// The hub through which every message reaches its listeners, whether a server, a socket or a match in this process has
// sent it: whoever listens needn't know which.
//
//   heard = SessionProvider::Find().AddListener<SequenceMessage>([this](std::shared_ptr<SequenceMessage> message)
//   {...});
//
// It may hold a session with a game server, whose messages it hands on once a frame.
class SessionProvider : public DataProvider, public ISessionWriter {
 public:
  struct Connected : KVLEvent {
    DESCRIBED(Connected);
  };
  struct Disconnected : KVLEvent {
    DisconnectReasons Reason = DisconnectReasons::UNKNOWN;
    int SocketError = 0;
    std::exception_ptr Exception;
    // In milliseconds, and in seconds.
    std::vector<int> RecentLatencySamples;
    double SessionLength = 0;

    DESCRIBED(Disconnected);
  };

  // That of the scenes, of whatever subclass. Throws when there is none.
  static SessionProvider& Find();

  // Delivers a message that didn't come from the session. All listeners have run when this returns; that there were
  // none is logged as a warning. With `sanitize` they get what is left of it after the way through its JSON text, and
  // what doesn't come back as a message throws.
  void DispatchOfflineMessage(ObjectPtr message, bool sanitize = false);
  EventHandlers& Listeners() final { return eventHandlers; }

  // Makes commands of some messages, which are started before the listeners hear of those. There may be none.
  std::shared_ptr<IMessageToCommandFactory> MessageFactory;
  // What the session brings waits for as long as the answer is held, but for the session's own end.
  [[nodiscard]] Subscription SuspendQueue() { return queueHold; }

  // Takes over a session, and announces Connected. Throws while another one is active.
  void Initialize(std::shared_ptr<IAsyncDroskSession> newSession);
  bool Initialized() const override { return session && session->Active(); }
  // These three throw without a session.
  void Write(ObjectPtr message) override;
  virtual IAsyncDroskSession& Session() const;
  virtual SerializableAccount Account() const;
  // Closes the session, if there is one. Disconnected follows in the next frame.
  virtual void Terminate(DisconnectReasons reason);
  virtual void Logout();

  RECORD(SessionProvider);

 protected:
  // Also starts the message's command.
  void deliver(const ObjectPtr& message, bool logUnhandled);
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
