/*
 * Passes messages to listeners from two sources: a game server's session, which onUpdate() empties
 * once a frame, and callers of DispatchOfflineMessage(). Both go through deliver(), which starts a
 * command first, while Connected, Disconnected and reconnect events go straight to dispatch().
 * Terminate() merely asks the session to close; onUpdate() notices the end, delivers what is left,
 * announces Disconnected and lets go of the session.
 */
#include "client/online/session/session_provider.h"

#include <stdexcept>
#include <utility>

#include "client/core/app/device_identifier.h"
#include "client/core/localization/text_localization.h"
#include "client/online/account/account.h"
#include "foundation/analytics/analytics.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "foundation/commands/sequences/sequence_command_factory.h"
#include "foundation/json/json.h"
#include "foundation/messages/message.h"
#include "platform/device/device.h"
#include "runtime/clock.h"
#include "runtime/log.h"

namespace client::online {
namespace {

// Returns a new object with what JSON keeps of the message. Anything that can't be read back as a
// NetworkMessageEvent throws, with its JSON in the text.
ObjectPtr throughJson(const ObjectPtr& message) {
  Value copy;
  JSON::TryDeserialize(JSON::ToJSON(Value(message)), copy);
  if (ObjectPtr read = copy.AsObject<NetworkMessageEvent>()) return read;
  throw std::runtime_error(" Got :" + (copy.IsNull() ? "" : JSON::ToJSON(copy)));
}

}  // namespace

SessionProvider& SessionProvider::Find() { return Finder::FindOrThrow<SessionProvider>(); }

void SessionProvider::DispatchOfflineMessage(ObjectPtr message, bool sanitize) {
  deliver(sanitize ? throughJson(message) : std::move(message), /*logUnhandled=*/true);
}

void SessionProvider::deliver(const ObjectPtr& message, bool logUnhandled) {
  // Both a missing factory and a factory that returns null mean that no command is started; the
  // listeners are called either way.
  if (const CommandPtr command = MessageFactory ? MessageFactory->Create(message) : nullptr) Execute(command);
  dispatch(message, logUnhandled);
}

void SessionProvider::dispatch(const ObjectPtr& message, bool logUnhandled) {
  const ClassInfo& type = message->Class();
  if (!eventHandlers.DispatchEvent(message) && logUnhandled) LogWarning("Dropping unhandled event: {}", type.name);
}

void SessionProvider::Initialize(std::shared_ptr<IAsyncDroskSession> newSession) {
  // This asks for an active session, so one that has ended may be replaced before onUpdate() has
  // let go of it.
  if (Initialized()) throw std::logic_error("Close the prevous connection before opening a new connection!");
  session = std::move(newSession);
  dispatch(std::make_shared<Connected>(), /*logUnhandled=*/true);
}

void SessionProvider::Write(ObjectPtr message) {
  if (!Initialized()) throw std::logic_error("Session not initialized.");
  Session().Write(std::move(message));
}

IAsyncDroskSession& SessionProvider::Session() const {
  if (!session) throw std::logic_error("Session not initialized.");
  return *session;
}

SerializableAccount SessionProvider::Account() const { return Session().Account(); }

void SessionProvider::Terminate(DisconnectReasons reason) {
  // The pointer stays, because onUpdate() still needs the session for its last messages and the
  // reason of its end.
  if (session) session->Close(reason);
}

void SessionProvider::Logout() {
  const DeviceFacts& device = Device::Main().facts;
  Value::Map data;
  data["occured"] = Clock::Main().LocalMilliseconds();
  if (session) data["session_id"] = session->Version();
  data["device_id"] = DeviceUniqueIdentifier::ID();
  data["device_type"] = device.type;
  data["client_platform"] = device.platform;
  data["locale"] = TextLocalization::SystemLocale();
  AnalyticsSingleton::GetManager().LogAnalyticsMessage(
      std::make_shared<BaseAnalyticsMessage>("AccountLogout", std::move(data)));
  Terminate(DisconnectReasons::Logout);
}

std::shared_ptr<SessionProvider::Disconnected> SessionProvider::GenerateDisconnect(DisconnectReasons reason,
                                                                                   int socketError,
                                                                                   std::exception_ptr exception,
                                                                                   int latency, double sessionLength) {
  const auto event = std::make_shared<Disconnected>();
  event->Reason = reason;
  event->SocketError = socketError;
  event->Exception = std::move(exception);
  event->RecentLatencySamples = {latency};
  event->SessionLength = sessionLength;
  return event;
}

void SessionProvider::onUpdate() {
  // Keeps the session alive, because a listener may replace it.
  const std::shared_ptr<IAsyncDroskSession> pumped = session;
  if (!pumped) return;
  // Checked before the messages are delivered, because the session may end meanwhile. Its last messages are then
  // delivered in the next frame, before Disconnected, instead of being lost.
  const bool active = pumped->Active();
  // A listener may call SuspendQueue(), which ends this loop.
  while (queueHold.use_count() == 1) {
    // This point is reached while queueHold has one owner, the hub itself; each Subscription from
    // SuspendQueue() adds another.
    const ObjectPtr message = pumped->GetNextMessage();
    if (!message) break;
    deliver(message, /*logUnhandled=*/false);
  }
  while (const ObjectPtr event = pumped->TryDequeueSilentReconnectEvent()) dispatch(event, /*logUnhandled=*/true);
  // If the session ends while frame 10 delivers, `active` is still true and this returns; frame 11
  // reads false, delivers the rest and goes on to Disconnected.
  if (active) return;
  dispatch(GenerateDisconnect(pumped->DisconnectReason(), pumped->SocketError(), pumped->Exception(),
                              pumped->LatencyAverage(), pumped->ElapsedSeconds()),
           /*logUnhandled=*/true);
  // A listener of Disconnected may have called Initialize() with a new session, which must stay.
  // Until here, listeners could still reach the old one through Session().
  if (session == pumped) session = nullptr;
}

void SessionProvider::onDestroy() {
  // Cleared first, so that nothing the close sets off can reach a listener.
  eventHandlers.Clear();
  if (session) session->Close(DisconnectReasons::Logout);
}

DESCRIBE(SessionProvider::Connected, KVLEvent)
DESCRIBE(SessionProvider::Disconnected, KVLEvent)
DESCRIBE_RECORD(SessionProvider, void)

}  // namespace client::online
