/*
 * Asks a game server for a session and then represents that session. OpenSession writes its
 * request, then reads once per frame until a grant, a demand for a newer client, a closed socket
 * or the timeout ends the wait. On a grant it hands its socket over to a new DroskSession, which
 * reads and writes through it from then on.
 */
#include "framework/online/line/session.h"

#include <algorithm>
#include <cstdint>
#include <stdexcept>
#include <utility>

#include "client/core/localization/text_localization.h"
#include "client/online/web/client_version.h"
#include "client/online/web/notification.h"
#include "foundation/util/text.h"
#include "platform/device/device.h"
#include "platform/net/address.h"
#include "runtime/clock.h"

namespace framework::online {
namespace {

constexpr double grantTimeout = 30;
// In milliseconds since 1970. The server may send any number, but the system's clock can't represent much later times.
constexpr std::int64_t latestTime = 9'000'000'000'000;

std::vector<std::string> authTypesIn(const GrantedSession& granted) {
  const std::string* types = granted.options.Find("ValidAuthTypes");
  // A server that doesn't list its ways to sign in accepts the user's token.
  if (!types) return {"platform"};
  // The parts are views into the text of the message, so they are copied into strings that can
  // outlive it.
  const std::vector<std::string_view> parts = Split(*types, ',');
  return {parts.begin(), parts.end()};
}

}  // namespace

DroskSession::DroskSession(std::unique_ptr<DroskSocket> granted, const GrantedSession& info)
    : ValidAuthTypes(authTypesIn(info)),
      socket(std::move(granted)),
      version(info.version),
      serverTimeAtStart(std::chrono::milliseconds(std::clamp<std::int64_t>(info.serverTime, 0, latestTime))),
      start(Clock::Main().RealTime()) {
  // Until this call the socket has no session to resume, and a break would close it for good.
  socket->SetSession(info);
}

double DroskSession::ElapsedSeconds() const { return Clock::Main().RealTime() - start; }

DroskTime DroskSession::ServerTimeNow() const {
  // If the server granted the session at 1,000,000 ms, the result 2.5 seconds later is 1,002,500
  // ms.
  return serverTimeAtStart + std::chrono::milliseconds(static_cast<std::int64_t>(ElapsedSeconds() * 1000));
}

const SerializableAccount& DroskSession::Account() const {
  if (!Authentication) throw std::logic_error("This session isn't signed in.");
  return Authentication->account;
}

ObjectPtr DroskSession::GetNextMessage() {
  if (payload) return std::exchange(payload, nullptr);
  const ObjectPtr message = socket->Read();
  // The caller gets nullptr, as if no message waited, and learns the cause from
  // DisconnectReason().
  if (std::dynamic_pointer_cast<AccountDuplicateLogin>(message)) {
    Close(DisconnectReasons::DuplicateLogin);
    return nullptr;
  }
  if (const auto notification = std::dynamic_pointer_cast<Notification>(message)) payload = notification->Payload();
  return message;
}

void DroskSession::Close(DisconnectReasons why) {
  // The first known reason wins, so a later Close() can't hide a DuplicateLogin.
  if (reason == DisconnectReasons::UNKNOWN) reason = why;
  socket->Close();
}

DisconnectReasons DroskSession::DisconnectReason() const {
  if (reason != DisconnectReasons::UNKNOWN || Active()) return reason;
  // A network break alone sets no exception and therefore counts as ReadNull.
  return Exception() ? DisconnectReasons::Error : DisconnectReasons::ReadNull;
}

OpenSession::OpenSession(const std::string& address, TlsSettings tls) {
  const Address parts(address);
  const auto port = TryParseNumber<std::uint16_t>(parts.port);
  if (parts.scheme != "tls" || !port) throw std::invalid_argument("This is no address of a game server: " + address);
  socket = std::make_unique<DroskSocket>(parts.host, *port, std::move(tls));
}

Steps<Wait> OpenSession::execute() {
  const auto request = std::make_shared<outgoing::RequestSession>();
  request->connectionInfo = {
      .hostName = "foo",
      .countryCode = EnumUtil::ToString(TextLocalization::CurrentLocale),
      .clientParameters = {{"clientVersion", ClientVersion::Main().Version},
                           {"clientPlatform", EnumUtil::ToString(Device::Main().facts.platform)}}};
  // The line may still be connecting. The socket then keeps the request and sends it once the line
  // opens.
  socket->Write(request);

  const double deadline = Clock::Main().RealTime() + grantTimeout;
  std::shared_ptr<GrantedSession> granted;
  while (!granted && !Demand && socket->Active() && Clock::Main().RealTime() < deadline) {
    co_yield NextFrame{};
    // Messages after the grant are left for the session.
    for (ObjectPtr answer; !granted && !Demand && (answer = socket->Read());) {
      // Both casts give nullptr for other messages, so whatever arrives before the grant is
      // dropped.
      granted = std::dynamic_pointer_cast<GrantedSession>(answer);
      Demand = std::dynamic_pointer_cast<UpgradeClient>(answer);
    }
  }
  // A demand for a newer client also ends in the error branch, so callers should look at Demand to
  // tell it from a lost connection.
  if (granted)
    Session = std::make_shared<DroskSession>(std::move(socket), *granted);
  else
    error = {CoreErrors::GENERIC_DISCONNECTED, socket->Exception()};
}

}  // namespace framework::online
