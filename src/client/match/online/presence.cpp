/*
 * Shows who is present in a match and how the connection is doing. Session messages reach
 * PlayerOnlineStatusMonitor, which stores a status per player and raises an event; each
 * KavonOnlineStatusListener then works out a status word and switches its badges by it.
 * TakeoverNotice and ConnectivityIcon don't wait for events but compare the match with remembered
 * values at each update. The two remaining components decide once, at their start, whether their
 * object is active.
 */
#include "client/match/online/presence.h"

#include <memory>

#include "client/core/data/text_data.h"
#include "client/core/data/value_data.h"
#include "client/match/data/game_options_data.h"
#include "client/match/data/piece_data.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/online/online_host.h"
#include "client/match/pump/match_hub.h"
#include "client/match/sequences/banner.h"
#include "client/match/sequences/watching.h"
#include "client/online/session/session_provider.h"
#include "client/shell/prompts/display_prompt.h"
#include "client/shell/prompts/prompter.h"
#include "client/shell/service/foreign_words.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "foundation/localization/localizer.h"
#include "foundation/messages/live_match.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/label.h"
#include "platform/ui/rich_text.h"
#include "runtime/clock.h"

namespace client::match {
namespace {

// Shows a banner that says that this player has left. Before that, waits until no dialog is open, because the user
// couldn't read the banner behind it.
Steps<Wait> tellOfTakeover(std::string name) {
  while (DialogIsOpen()) co_yield NextFrame{};
  // The name is a by-value parameter, so it lives in the coroutine while this waits for dialogs,
  // even though the caller's map entry is gone by then.
  const std::string title = L::LT("banner.seattaken.title", {AsPlainText(ShownName(name))});
  const Banner banner("SeatTakenPrompt", Compose(BasicName(title)));
  co_yield Each(banner.Close());
}

}  // namespace

// Until a join or leave message has come for a player, the kind of match decides: online in a live
// match, offline in any other.
bool PlayerOnlineStatusMonitor::IsOnline(AccountID player) const {
  const auto found = playerStatus.find(player);
  return found == playerStatus.end() ? KavonMatchHub::Get().Options().IsLive() : found->second;
}

void PlayerOnlineStatusMonitor::onStart() {
  SessionProvider& session = SessionProvider::Find();
  listening = {
      session.AddListener<GameSessionJoined>(
          [this](const GameSessionJoined& news) { set(news.playerAccountID, true); }),
      session.AddListener<GameSessionLeft>([this](const GameSessionLeft& news) { set(news.playerAccountID, false); })};
}

// Listeners are notified even if the value is the same as before.
void PlayerOnlineStatusMonitor::set(AccountID player, bool online) {
  playerStatus[player] = online;
  OnStatusChanged.Raise();
}

void KavonOnlineStatusListener::start() {
  monitor = Finder::TryFind<PlayerOnlineStatusMonitor>();
  if (monitor) listening = monitor->OnStatusChanged.Listen([this] { DirtyUpdate(); });
}

// The returned word is also the name of a badge object and the end of a tooltip key, so the three
// have to change together. An empty result means that there is nothing to show: no player or
// monitor, an offline match, or the local player's own seat.
std::string KavonOnlineStatusListener::status() const {
  const EntityComponent* player = Data();
  if (!player || !monitor || KavonMatchHub::Get().Options().IsOfflineMatch()) return "";
  if (player == MatchEntities().GetActiveLocalPlayer()) return "";
  if (!IsComputer(*player)) return monitor->IsOnline(player->OwningPlayerID()) ? "Online" : "Offline";
  if (IsAutomated(*player)) return "Automated";
  // A seat that a computer has taken over still has the name of the person.
  return player->GetOne<NameLookup>().Name() == NameOf(*player) ? "Computer" : "Left";
}

void KavonOnlineStatusListener::DirtyUpdate() {
  const std::string shown = status();
  // At most the badges named like the status stay active. With "Left", for example, the badge
  // "Online" is switched off.
  for (const auto& badge : Object().Children()) badge->SetActive(badge->Name() == shown);
}

std::string KavonOnlineStatusListener::GetLocalizedTooltip() {
  const std::string shown = status();
  // Data() can be dereferenced here because status() returns an empty string when there is no
  // player. "Left" leads to the key "tooltip.presence.Left".
  return shown.empty() ? "" : L::LT("tooltip.presence." + shown, {AsPlainText(Data()->GetOne<NameLookup>().Name())});
}

void KavonOnlineStatusListener::Event_ShowChatSocialPrompt() const {
  const EntityComponent& player = *Data();
  const auto offer = std::make_shared<FlavoredDismissablePrompt>(
      Compose(IDComponent(player.OwningPlayerID()), BasicName(player.GetOne<NameLookup>().Name())),
      std::vector<std::string>{"ChatSocialPrompt"});
  Execute(DisplayKavonPrompt(KavonModalScope::MenusModals, offer));
}

// Remembers the name of each seat while a person holds it. When a computer holds the seat,
// extract() removes the entry, so a takeover is announced once, and a seat that was a computer's
// from the start has no entry and no banner. If a person is seen there again, the name is stored
// anew. The local player's entry is removed without a banner.
void TakeoverNotice::onUpdate() {
  const KavonEntities* entities = TryMatchEntities();
  if (!entities) return;
  for (const EntityComponent* player : entities->AllPlayers()) {
    if (!IsComputer(*player)) {
      persons.try_emplace(player, player->GetOne<NameLookup>().Name());
    } else if (const auto left = persons.extract(player); left && player != entities->GetActiveLocalPlayer()) {
      Start(tellOfTakeover(left.mapped()));
    }
  }
}

void SetActiveInRanked::onStart() {
  const auto* host = Finder::TryFind<VarneMatch>();
  // The flag selects which case shows the object. In a live match the condition is false, so the
  // object is hidden if activeInRanked is true and shown if it is false. Having no host counts
  // like a live match.
  Object().SetActive((host && host->User() && !host->IsLive()) == activeInRanked);
}

void EnableOnLiveGames::onStart() {
  const auto* host = Finder::TryFind<VarneOnlineMatch>();
  Object().SetActive(host && host->IsLive());
}

void ConnectivityIcon::onUpdate() {
  const auto* host = Object().Find<VarneOnlineMatch>();
  const double now = Clock::Main().UnscaledTime();
  // Keeps the time at which a condition began and clears it as soon as the condition ends, so
  // short spells don't add up. An interruption that begins at 10.0 counts from 10.5 on; if it ends
  // at 10.3, the next one starts from zero.
  const auto lasts = [now](std::optional<double>& since, bool holds, double seconds) {
    since = holds ? since.value_or(now) : std::optional<double>();
    return since && now - *since >= seconds;
  };
  const bool isInterrupted = lasts(interruptedAt, host && host->Interrupted(), 0.5);
  // Computed separately from the line above, because inside a single || expression this timer
  // wouldn't be updated during an interruption.
  const bool isSilent = lasts(silentSince, host && host->AwaitsService(), 3);
  notice->SetActive(isInterrupted || isSilent);
  // If both conditions hold, the text about reconnecting wins.
  text->SetText(L::LT(isInterrupted ? "match.reconnecting" : "prompt.spinner.waitingforserver"));
}

// The quoted names are separate from the identifiers, so renaming a member in the code leaves its
// string as it was.
DESCRIBE_RECORD(PlayerOnlineStatusMonitor, void)
DESCRIBE_RECORD(KavonOnlineStatusListener, void, OPERATION(Event_ShowChatSocialPrompt, "Event_ShowChatSocialPrompt"))
DESCRIBE_RECORD(TakeoverNotice, void)
DESCRIBE_RECORD(SetActiveInRanked, void, MEMBER(activeInRanked, "activeInRanked"))
DESCRIBE_RECORD(EnableOnLiveGames, void)
DESCRIBE_RECORD(ConnectivityIcon, void, MEMBER(notice, "notice"), MEMBER(text, "text"))

}  // namespace client::match
