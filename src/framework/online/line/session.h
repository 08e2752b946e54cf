#pragma once

#include <memory>
#include <string>
#include <vector>

#include "client/online/session/drosk_session.h"
#include "foundation/commands/failable.h"
#include "framework/online/line/socket.h"

namespace framework::online {

// A session that a game server has granted. The login has to be complete before a SessionProvider gets the session,
// because the SessionProvider takes all messages, even the answers to the login.
class DroskSession final : public IAsyncDroskSession {
 public:
  DroskSession(std::unique_ptr<DroskSocket> socket, const GrantedSession& granted);

  // The ways to sign in that the server accepts: "platform", "sha1".
  const std::vector<std::string> ValidAuthTypes;
  // nullptr until the session is signed in.
  std::shared_ptr<AuthenticationSuccessful> Authentication;

  bool Active() const override { return socket->Active(); }
  bool Reconnecting() const override { return socket->Reconnecting(); }
  std::string Version() const override { return version; }
  // Throws until the session is signed in.
  const SerializableAccount& Account() const override;
  int LatencyAverage() const override { return socket->LatencyAverage(); }
  double ElapsedSeconds() const override;
  DroskTime ServerTimeNow() const override;

  void Write(ObjectPtr message) override { socket->Write(message); }
  // If this returns a Notification, the next call returns the message inside it.
  ObjectPtr GetNextMessage() override;
  ObjectPtr TryDequeueSilentReconnectEvent() override { return socket->TryDequeueSilentReconnectEvent(); }

  void Close(DisconnectReasons reason) override;
  DisconnectReasons DisconnectReason() const override;
  int SocketError() const override { return socket->SocketError(); }
  std::exception_ptr Exception() const override { return socket->Exception(); }

 private:
  const std::unique_ptr<DroskSocket> socket;
  const std::string version;
  const DroskTime serverTimeAtStart;
  const double start;
  DisconnectReasons reason = DisconnectReasons::UNKNOWN;
  ObjectPtr payload;
};

// Connects to a game server, and asks it for a session.
class OpenSession final : public IFailable {
 public:
  // Throws std::invalid_argument when the address isn't like "tls://host:port".
  OpenSession(const std::string& address, TlsSettings tls);

  ErrorInfo Status() const override { return error; }
  // nullptr after a failure.
  std::shared_ptr<DroskSession> Session;
  // Set if the server demands a newer client instead of granting a session.
  std::shared_ptr<UpgradeClient> Demand;

 private:
  Steps<Wait> execute() override;

  std::unique_ptr<DroskSocket> socket;
  ErrorInfo error;
};

}  // namespace framework::online
