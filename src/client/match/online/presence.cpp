#include "client/match/online/presence.h"

#include "client/core/data/text_data.h"
#include "client/match/data/game_options_data.h"
#include "client/match/data/piece_data.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/online/online_host.h"
#include "client/match/pump/match_hub.h"
#include "client/match/sequences/watching.h"
#include "client/online/session/session_provider.h"
#include "foundation/commands/finder.h"
#include "foundation/localization/localizer.h"
#include "foundation/messages/live_match.h"
#include "game/setup/faction_utils.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/rich_text.h"
#include "runtime/clock.h"

namespace client::match {

bool PlayerOnlineStatusMonitor::IsOnline(AccountID player) const {
  const auto found = playerStatus.find(player);
  return found != playerStatus.end() && found->second;
}

void PlayerOnlineStatusMonitor::onStart() {
  SessionProvider& session = SessionProvider::Find();
  listening = {
      session.AddListener<GameSessionJoined>(
          [this](const GameSessionJoined& news) { set(news.playerAccountID, true); }),
      session.AddListener<GameSessionLeft>([this](const GameSessionLeft& news) { set(news.playerAccountID, false); })};
}

void PlayerOnlineStatusMonitor::set(AccountID player, bool online) {
  playerStatus[player] = online;
  OnStatusChanged.Raise();
}

void KavonOnlineStatusListener::start() {
  monitor = Finder::TryFind<PlayerOnlineStatusMonitor>();
  if (monitor) listening = monitor->OnStatusChanged.Listen([this] { DirtyUpdate(); });
}

std::string KavonOnlineStatusListener::status() const {
  const EntityComponent* player = Data();
  if (!player || !monitor || KavonMatchHub::Get().Options().IsOfflineMatch()) return "";
  if (player == MatchEntities().GetActiveLocalPlayer()) return "";
  if (!IsComputer(*player)) return monitor->IsOnline(player->OwningPlayerID()) ? "Online" : "Offline";
  return FactionUtils::IsTickwellFaction(player->GetOne<FactionData>().Faction().value_or(Factions::Invalid))
             ? "Automated"
             : "Computer";
}

void KavonOnlineStatusListener::DirtyUpdate() {
  const std::string shown = status();
  for (const auto& badge : Object().Children()) badge->SetActive(badge->Name() == shown);
}

std::string KavonOnlineStatusListener::GetLocalizedTooltip() {
  const std::string shown = status();
  return shown.empty() ? "" : L::LT("tooltip.presence." + shown, {AsPlainText(Data()->GetOne<NameLookup>().Name())});
}

void ConnectivityIcon::onUpdate() {
  const auto* host = Object().Find<VarneOnlineMatch>();
  const double now = Clock::Main().UnscaledTime();
  if (!host || !host->Interrupted())
    interruptedAt.reset();
  else if (!interruptedAt)
    interruptedAt = now;
  notice->SetActive(interruptedAt && now - *interruptedAt >= 0.5);
}

DESCRIBE_RECORD(PlayerOnlineStatusMonitor, void)
DESCRIBE_RECORD(KavonOnlineStatusListener, void)
DESCRIBE_RECORD(ConnectivityIcon, void, MEMBER(notice, "notice"))

}  // namespace client::match
