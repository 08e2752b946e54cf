#include "client/match/online/demand_timer.h"
#include "client/match/online/game_chat.h"
#include "client/match/online/interactions.h"
#include "client/match/online/next_game.h"
#include "client/match/online/online_host.h"
#include "client/match/online/own_matches.h"
#include "client/match/online/pbm_host.h"
#include "client/match/online/presence.h"
#include "client/match/online/turn_timers.h"
#include "client/match/pump/command_tables.h"
#include "client/match/pump/match_hub.h"
#include "foundation/commands/atomic_action.h"
#include "foundation/commands/finder.h"
#include "platform/scene/components.h"

namespace client::match {
namespace {

// Leaves the match when the service has taken the user's seat because they did nothing.
struct IdleResignFromGameCommand : AtomicAction {
  explicit IdleResignFromGameCommand(const IdleResignFromGame&)
      : AtomicAction([] {
          Finder::FindOrThrow<VarneOnlineMatch>().LeaveMatchDueToError("Idle timeout");
          OwnMatches::Find().Hear(KavonMatchHub::Get().Game(), Seat::Gone);
        }) {}
};

// Lets the host on this device send the user's turn to the service, and draws attention to the button that leads to the
// next game.
struct PBMTurnFinishedCommand : AtomicAction {
  explicit PBMTurnFinishedCommand(const PBMTurnFinished& turn)
      : AtomicAction([game = turn.gameID] {
          if (game == KavonMatchHub::Get().Game())
            Finder::FindOrThrow<VarneMatch>().Write(std::make_shared<PlayPBMTurn>(game));
          if (auto* next = Finder::TryFind<PlaymatNextGameButton>()) next->Hint();
        }) {}
};

}  // namespace

void RegisterOnlineMatch() {
  components::Register<KavonTimerManager, AnimateTimer, OnDemandAnimateTimer, PlayerOnlineStatusMonitor,
                       KavonOnlineStatusListener, ConnectivityIcon, TakeoverNotice, EnableOnLiveGames,
                       SetActiveInRanked, AsyncMatchTurnObserver, NextGameProvider, PlaymatNextGameButton, OwnMatches,
                       GameChatProvider, OpponentInteractions>();
  classes::Register<PBMTurnFinished, PlayPBMTurn>();
  MessageCommands::Register<IdleResignFromGame, IdleResignFromGameCommand>();
  MessageCommands::Register<PBMTurnFinished, PBMTurnFinishedCommand>();
}

}  // namespace client::match
