/*
 * Keeps the message of the day and picks its text for the current language. The server answers the
 * request with a Motd or a NoMotdSet, and both take the same path: store the message, then report
 * the data as loaded.
 */
#include "framework/online/service/message_of_the_day.h"

#include "client/core/localization/text_localization.h"
#include "client/online/session/session_provider.h"
#include "foundation/json/json.h"

namespace framework::online {
namespace {

std::string textOf(const TextBundle& texts) {
  return texts.DisplayText(EnumUtil::ToString(TextLocalization::CurrentLocale));
}

}  // namespace

// The language is looked up on each call, so a later change of CurrentLocale takes effect without
// a new request.
std::string DroskMotd::Title() const { return textOf(motd.title); }

std::string DroskMotd::Body() const { return textOf(motd.message); }

void DroskMotd::listenTo(SessionProvider& hub) {
  const auto take = [this](const Motd& message) {
    motd = message;
    arrived();
  };
  // NoMotdSet stores an empty message. This also counts as loaded, so the source doesn't ask again
  // during the session.
  listening = {hub.AddListener<Motd>(take), hub.AddListener<NoMotdSet>([take] { take({}); })};
}

DESCRIBE(GetMotd, NetworkMessageEvent)
// clang-format off
DESCRIBE(Motd, NetworkMessageEvent,
         MEMBER(messageID, "messageID"),
         MEMBER(title, "title"),
         MEMBER(message, "message"))
// clang-format on
DESCRIBE(NoMotdSet, NetworkMessageEvent)
DESCRIBE_RECORD(DroskMotd, void)

}  // namespace framework::online
