/*
 * Keeps the menus in step with the game server. GameServerNews listens to its messages and turns
 * them into popups, matches to enter and the state of the user's wait in a queue; it also suspends
 * the message queue while a scene loads. ServerNewsText works by polling instead: in each frame it
 * builds its text from one source, such as RemainingWait() for the queue, and changes the label's
 * text only if the result differs. ServerVersionNumberText asks for the version once, when it
 * starts.
 */
#include "framework/menus/service/server_news.h"

#include <fmt/format.h>

#include <algorithm>
#include <chrono>
#include <cmath>
#include <memory>
#include <utility>

#include "client/core/logging/foreign_text.h"
#include "client/core/scene/or_throw.h"
#include "client/menus/account/push_registration.h"
#include "client/menus/lobby/match_found.h"
#include "client/menus/lobby/play_queue.h"
#include "client/online/account/account_provider.h"
#include "client/online/publications/system_messages.h"
#include "client/online/web/client_version.h"
#include "client/online/web/notifications.h"
#include "client/online/web/server_version.h"
#include "client/shell/scenes/change_scene.h"
#include "client/shell/service/server_flows.h"
#include "client/shell/settings/prefs.h"
#include "client/ui/text/rich_text_localizer.h"
#include "engine/tc_attributes.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "foundation/commands/sequences/sequence_command_factory.h"
#include "foundation/localization/localizable_text.h"
#include "foundation/localization/localizer.h"
#include "foundation/messages/lobby.h"
#include "foundation/util/text.h"
#include "framework/menus/dialogs/notices.h"
#include "framework/menus/options/account_prefs.h"
#include "framework/online/account/achievements.h"
#include "framework/online/account/server_settings.h"
#include "framework/online/line/game_server.h"
#include "framework/online/service/message_of_the_day.h"
#include "framework/online/service/notices.h"
#include "framework/online/service/queues.h"
#include "framework/online/service/text_releases.h"
#include "framework/online/service/timers.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/label.h"
#include "runtime/clock.h"
#include "runtime/log.h"
#include "runtime/scene.h"

namespace framework::menus {
namespace {

// "2:05:09"
std::string clockText(std::chrono::milliseconds time) {
  // Rounds up, so that the clock doesn't reach zero before the time is over: 1 ms gives 0:00:01,
  // and 7,508,200 ms gives 7,509 seconds, shown as 2:05:09.
  const auto seconds = std::chrono::ceil<std::chrono::seconds>(time).count();
  return fmt::format("{}:{:02}:{:02}", seconds / 3600, seconds / 60 % 60, seconds % 60);
}

std::string countdown() {
  const auto* timers = Finder::TryFind<Timers>();
  const std::optional<TimerEvent> next = timers ? timers->Next() : std::nullopt;
  // The server may name the event by a localization key. Any other name is shown as it is.
  return next ? LocalizableText(next->Name).DisplayText() + ' ' + clockText(next->RemainingTime) : "";
}

std::string noticeCount() {
  const Notifications& notifications = Notifications::Find();
  // Notifications that aren't initialized yet give no text, just as an empty list does, so no
  // provisional count appears.
  if (!AccountPrefs().CountNotices.Get() || !notifications.Initialized() || notifications.All().empty()) return "";
  const std::size_t count = notifications.All().size();
  return count == 1 ? L::LT("framework.notices.one") : L::LT("framework.notices", {std::to_string(count)});
}

std::string queueText() {
  const auto* news = Finder::TryFind<GameServerNews>();
  const std::optional<double> wait = news ? news->RemainingWait() : std::nullopt;
  if (!wait) return "";
  // Rounds up to whole minutes: 61 seconds give 2 and 60 give 1. The result is 0 only if the wait
  // is exactly 0, which RemainingWait() returns once the estimate has passed; the "longer" text
  // then replaces the number.
  const int minutes = static_cast<int>(std::ceil(*wait / 60));
  return minutes == 0   ? L::LT("framework.queue.longer")
         : minutes == 1 ? L::LT("framework.queue.one")
                        : L::LT("framework.queue", {std::to_string(minutes)});
}

// Returns only what the user should know: that the connection is slow or has broken, or why there is none.
std::string connectionText() {
  const auto* server = Finder::TryFind<GameServer>();
  // Without a token or a configured address no connection is to be expected, so its absence isn't
  // reported.
  if (!server || !AccountProvider::Token() || GameServerPrefs().GameServerURL.Get().empty()) return "";
  const NetworkHealth health = server->Health();
  if (health == NetworkHealth::Good) return "";
  // The reason for the absence completes the key only if the connection is down and the cause
  // isn't a passing one. Otherwise the name of the health does, so each value of either enum that
  // gets here needs its own localized text.
  const bool isKnown = health == NetworkHealth::Disconnected && server->WhyAway() != Absence::Passing;
  return L::LT("framework.connection." +
               (isKnown ? EnumUtil::ToString(server->WhyAway()) : EnumUtil::ToString(health)));
}

// Shows the UpgradeDialog as soon as the user is at the home screen, which contains it.
Steps<Wait> demandUpgrade() {
  while (!Finder::TryFind<UpgradeDialog>()) co_yield NextFrame{};
  // The loop may have waited for many frames, and the dialog may have been opened in the meantime.
  if (DialogRenderer::IsOpen<UpgradeDialog>()) co_return;
  auto& dialog = Finder::FindOrThrow<UpgradeDialog>();
  // The dialog isn't awaited, so this routine completes while it is still open. A later demand can
  // then start a new routine, which ends at the check above.
  dialog.Start(dialog.ShowOnStack());
}

// Shows the UpgradeDialog when the server demands a newer version.
class Demands final : public IMessageToCommandFactory {
 public:
  CommandPtr Create(const ObjectPtr& message) override {
    const auto demand = std::dynamic_pointer_cast<UpgradeClient>(message);
    if (!demand) return nullptr;
    LogInfo("The game server wants a newer client: {}", ForLog(demand->reason.DisplayText()));
    // A demand that is still waiting for the home screen makes further ones superfluous. The
    // pointer is weak so as not to keep the command alive; an expired one counts as finished.
    if (const CommandPtr before = telling.lock(); before && !before->Completed()) return nullptr;
    const CommandPtr command = AsCommand(demandUpgrade());
    telling = command;
    return command;
  }

 private:
  std::weak_ptr<Command> telling;
};

}  // namespace

void GameServerNews::onAwake() {
  // The lambda captures nothing, so it doesn't depend on this component's lifetime.
  AccountProvider::Find().AddFacets = [](DataComposition& account) {
    account.Add<ServerSettingsData>(TCAttributes::AccountSettings);
  };
}

void GameServerNews::onStart() {
  // The SessionProvider that the game's own services listen to.
  const Ref<SessionProvider> matches = &SessionProvider::Find();
  // Tests the Ref for each message, because the SessionProvider may be gone by the time one
  // arrives.
  const auto passOn = [matches](const auto& message) {
    if (matches) matches->DispatchOfflineMessage(message);
  };
  auto& server = OrThrow(Object().Find<GameServer>());
  server.MessageFactory = std::make_shared<Demands>();
  // The limiter keeps a burst of refused settings from opening a message for each.
  const auto refuse = [this] {
    if (refusals.TryAcquire()) Execute(ShowMessage("framework.options.refused"));
  };
  listening = {
      OrThrow(Object().Find<ServerSettingStorage>()).OnRefused.Listen(refuse),
      server.AddListener<SystemMessage>([passOn](const std::shared_ptr<SystemMessage>& news) { passOn(news); }),
      server.AddListener<SystemMessageULB>([passOn](const std::shared_ptr<SystemMessageULB>& news) { passOn(news); }),
      server.AddListener<MatchQueueEntered>([this](const MatchQueueEntered& queue) {
        // These two fields belong together: RemainingWait() ignores the end of the wait unless the
        // current account is the one stored here. The end is a point in time, so entering at 100
        // with an estimate of 45 seconds stores 145.
        waiting = AccountProvider::ID();
        waitEnds = Clock::Main().RealTime() + queue.estimatedWaitTime;
        // Without the home screen there is no popup, but the matchmaking screen shows that the user waits.
        if (auto* dialog = Finder::TryFind<QueuePopup>()) dialog->QueueSuccessful();
      }),
      server.AddListener<MatchFound>([this](const MatchFound& found) {
        // Clears the wait without endWait(), since a found match must not be announced as a
        // failure or a departure. Queue updates that follow find no wait and stay silent. This
        // happens even if the limiter then refuses to enter the match.
        waitEnds.reset();
        if (starts.TryAcquire()) EnterFoundMatch(found.gameID);
      }),
      server.AddListener<SessionProvider::Connected>([this] { Start(registerDevice()); }),
      // Losing the session doesn't end the wait. In the next session, this list tells whether the user has kept their
      // place.
      server.AddListener<QueueList>([this](const QueueList& list) {
        if (list.queues.empty()) endWait(&QueuePopup::QueueFailed);
      }),
      Finder::FindOrThrow<PlayQueue>().OnQueueUpdated.Listen([this] {
        // LeaveQueueButton also raises this event for queues that PlayQueue doesn't know, so the
        // event alone doesn't prove that the wait is over.
        if (!Finder::FindOrThrow<PlayQueue>().IsWaiting()) endWait(&QueuePopup::QueueLeft);
      })};
}

Steps<Wait> GameServerNews::registerDevice() {
  const auto token = std::make_shared<std::string>();
  co_yield Each(FetchPushToken(token));
  auto& server = OrThrow(Object().Find<GameServer>());
  // The session may have ended while the token was being fetched, so it is checked only now.
  if (token->empty() || !server.Initialized()) co_return;
  const auto device = std::make_shared<RegisterDeviceForPushNotifications>();
  device->deviceType = "GCM";
  device->deviceID = *token;
  server.Write(device);
}

void GameServerNews::endWait(void (QueuePopup::*tell)()) {
  // Tests whether there is a value, not how large it is: an overrun wait gives 0 and must still be
  // ended and announced.
  if (!RemainingWait()) return;
  // Reset before the popup is told, so that a further call caused by it finds no wait and
  // announces nothing twice.
  waitEnds.reset();
  if (auto* dialog = Finder::TryFind<QueuePopup>()) (dialog->*tell)();
}

void GameServerNews::onUpdate() {
  const std::uint64_t texts = OrThrow(Object().Find<LocalizationProvider>()).Version();
  const bool isBetweenScenes = !Finder::FindOrThrow<SceneChangeModel>().LoadingScene.empty();
  // Acts only when the state changes: the suspension is taken once, held for the whole scene
  // change and released by assigning null.
  if (isBetweenScenes != static_cast<bool>(quiet))
    quiet = isBetweenScenes ? OrThrow(Object().Find<GameServer>()).SuspendQueue() : nullptr;
  // Stores the new version and compares the old one in a single step, so the localizers are
  // refreshed once per change. Work that is needed in every frame has to stand above this return.
  if (std::exchange(shownTexts, texts) == texts) return;
  for (RichTextLocalizer* localizer : Scenes::Main().FindAll<RichTextLocalizer>()) localizer->Refresh();
}

void GameServerNews::TakeOverNotifications() const {
  if (GameServerPrefs().GameServerURL.Get().empty()) return;
  Notifications::Find().SetSource(std::make_unique<DroskNotificationsSource>(
      OrThrow(Object().Find<GameServer>()),
      [](const Notification& notice) { return notice.NotificationType == NotificationTypes::AutoAcknowledge; }));
}

// With an end at 145, the result is 15 at time 130 and 0 at time 150. It stays 0 until the wait is
// reset, because only a missing wait or another account gives nullopt.
std::optional<double> GameServerNews::RemainingWait() const {
  return waitEnds && waiting == AccountProvider::ID()
             ? std::optional(std::max(0.0, *waitEnds - Clock::Main().RealTime()))
             : std::nullopt;
}

void ServerNewsText::onUpdate() {
  // The panel grows with its texts, so long ones would push its buttons off the screen.
  const std::string current = Ellipsify(text(), 200, "…");
  // Must come before the comparison: `shown` is empty at first, so an empty first text would
  // return early and leave the label visible.
  label->Object().SetActive(!current.empty());
  if (current == shown) return;
  shown = current;
  label->SetText(shown);
}

std::string ServerNewsText::text() const {
  switch (kind) {
    case ServerNewsKind::MessageTitle:
    case ServerNewsKind::MessageBody: {
      auto* motd = Finder::TryFind<DroskMotd>();
      if (!motd || !AccountPrefs().MessageOfTheDay.Get()) return "";
      // Requested only after the preference has been checked, so this component asks for no
      // message that the user doesn't want to see.
      motd->Request();
      return kind == ServerNewsKind::MessageTitle ? motd->Title() : motd->Body();
    }
    case ServerNewsKind::Achievement: {
      auto* achievements = Finder::TryFind<AchievementStatuses>();
      if (!achievements) return "";
      achievements->Request();
      const AchievementStatus* done = achievements->JustCompleted();
      return done && done->Achievement.name
                 ? L::LT("framework.achievement.completed", {done->Achievement.name->DisplayText()})
                 : "";
    }
    case ServerNewsKind::Notices:
      return noticeCount();
    case ServerNewsKind::Countdown:
      return countdown();
    case ServerNewsKind::Queue:
      return queueText();
    case ServerNewsKind::Connection:
      return connectionText();
  }
  // The switch covers every kind, so this is reached only if `kind` holds a value outside the
  // enum.
  return "";
}

void ServerVersionNumberText::onStart() {
  auto& label = OrThrow(Object().Find<Label>());
  // Keeps the label's initial text from showing until the answer arrives.
  label.SetText("");
  Start(ServerVersion::GetCurrentServerVersionThen(
      Prefs().GameURL.Get(), ClientVersion::Main().Client, [this, &label](const std::string& answer) {
        std::string version = answer;
        // Removes all quotation marks, not just an outer pair, so an answer of "1.2" in quotes is
        // shown as 1.2.
        std::erase(version, '"');
        label.SetText(L::LT(prefixLocaleKey) + ' ' + Ellipsify(version, 40, "…"));
      }));
}

DESCRIBE_RECORD(GameServerNews, void)
DESCRIBE_RECORD(ServerNewsText, void, MEMBER(kind, "kind"), MEMBER(label, "label"))
DESCRIBE_RECORD(ServerVersionNumberText, void, MEMBER(prefixLocaleKey, "prefixLocaleKey"))

}  // namespace framework::menus
