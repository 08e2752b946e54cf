/*
 * Shows announcements from the operator of the service in two ways. One component fetches a
 * message of the day over the web and shows it in a box on the screen; the other listens to the
 * session and opens a dialog for each message it lets through. Both pick texts by the current
 * locale and shorten them with cutToFit().
 */
#include "client/menus/news/announcements.h"

#include <fmt/format.h>

#include <cstddef>
#include <memory>
#include <string>

#include "client/core/localization/text_localization.h"
#include "client/online/publications/system_messages.h"
#include "client/online/session/session_provider.h"
#include "client/online/web/web_request.h"
#include "client/shell/service/server_flows.h"
#include "client/shell/settings/prefs.h"
#include "foundation/commands/command_util.h"
#include "foundation/localization/localizable_text.h"
#include "foundation/util/text.h"
#include "platform/device/local_formats.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/label.h"
#include "runtime/clock.h"

namespace client::menus {
namespace {

std::string localeName() { return EnumUtil::ToString(TextLocalization::CurrentLocale); }

// Shortens an announcement, because the banner or dialog grows with the text, and its buttons must stay within reach.
std::string cutToFit(const std::string& text) {
  constexpr std::size_t longestAnnouncement = 400;
  return Ellipsify(text, longestAnnouncement, "…");
}

}  // namespace

Steps<Wait> ShowSystemMessageBehaviour::fetch() {
  if (Prefs().VersionURL.Get().empty()) co_return;
  // The path is appended directly, so VersionURL has to end with a slash. The time in the query
  // makes each address different, which keeps caches from answering with an old copy.
  const auto request = std::make_shared<KvlWebRequestCommand>(HttpRequest{
      .address = fmt::format("{}motd/motd.json?{}", Prefs().VersionURL.Get(), Clock::Main().UtcMilliseconds()),
      .onlyReads = true});
  request->Ignore404 = true;
  co_yield request;
  MessageOfTheDay message;
  // If the request or the parsing fails, the box is left as it was.
  if (!request->Response().Success() || !JSON::TryDeserialize(request->Response().Text(), message)) co_return;

  const std::string text = TextFor(message.MessageMap, localeName());
  shownDate = std::to_string(message.Date);
  // A dismissed message stays hidden only while its date is the same, so one with another date
  // appears again. A severe message ignores the dismissal, and its button for that is hidden
  // below.
  if (text.empty() || (!message.IsSevere() && shownDate == Prefs().DismissedMOTD.Get())) co_return;
  messageLabel->SetText(ShortUtcDate(message.Date, localeName()) + " : " + cutToFit(text));
  urgencyContainer->SetActive(message.IsSevere());
  dontShowAgain->SetActive(!message.IsSevere());
  // Comes last, so that the box appears with its contents complete.
  messageBox->SetActive(true);
}

void ShowSystemMessageBehaviour::Event_DontShowAgain() {
  // Only one date is remembered, and dismissing a later message overwrites it.
  Prefs().DismissedMOTD.Set(shownDate);
  messageBox->SetActive(false);
}

void SystemMessageAlerts::onStart() {
  SessionProvider& hub = SessionProvider::Find();
  // The callbacks use `this`, so the listeners are kept in a member of the component. This kind of
  // message carries a single key or text, while the other carries a bundle from which the text for
  // the locale is taken.
  listening.push_back(
      hub.AddListener<SystemMessage>([this](std::shared_ptr<SystemMessage> pushed) { announce(pushed->Message); }));
  listening.push_back(hub.AddListener<SystemMessageULB>(
      [this](std::shared_ptr<SystemMessageULB> pushed) { announce(TextFor(pushed->Message.Bundle, localeName())); }));
}

void SystemMessageAlerts::announce(const std::string& keyOrText) {
  const std::string text = cutToFit(LocalizableText(keyOrText).DisplayText());
  // The text is tested first, so an empty message doesn't use up an interruption. If none can be
  // acquired, the message is dropped and not shown later.
  if (!text.empty() && interruptions.TryAcquire())
    Execute(ShowMessage(text, "news.announcement", KavonModalScope::Application));
}

DESCRIBE_RECORD(ShowSystemMessageBehaviour, void, MEMBER(messageBox, "messageBox"),
                MEMBER(urgencyContainer, "urgencyContainer"), MEMBER(dontShowAgain, "dontShowAgain"),
                MEMBER(messageLabel, "messageLabel"), OPERATION(Event_DontShowAgain, "Event_DontShowAgain"))
DESCRIBE_RECORD(SystemMessageAlerts, void)

}  // namespace client::menus
