/*
 * Takes the player off the playmat, whether by choice or because of an error. KavonExitMatch() and
 * KavonLeaveMatchDueToError() hand their steps to LeaveMatch(), which allows one departure at a
 * time per host, stops the pump and runs them. The steps are built with GoOnAfter(): first the
 * parting, then a change to the menus' scene behind a curtain, where IMenuFlows opens a screen if
 * it is found. PlayMatchCommand also uses ReturnToLanding() when entering a match has failed.
 */
#include "client/match/host/exit_match.h"

#include <string_view>
#include <utility>
#include <vector>

#include "client/match/board/board_pointer.h"
#include "client/match/data/game_options_data.h"
#include "client/match/data/playmat_data.h"
#include "client/match/host/varne_match.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/online/own_matches.h"
#include "client/match/pump/match_hub.h"
#include "client/match/pump/message_consumer.h"
#include "client/match/results/game_results.h"
#include "client/shell/prompts/display_prompt.h"
#include "client/shell/scenes/change_scene.h"
#include "client/shell/scenes/whereabouts.h"
#include "client/ui/prompts/stock_prompts.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "foundation/localization/localizer.h"
#include "runtime/log.h"
#include "runtime/scene.h"

namespace client::match {
namespace {

// The unnamed parameter lives in the coroutine's frame, so the token is held until `way` has ended
// or the routine is dropped.
Steps<Wait> withToken(Steps<Wait> way, std::shared_ptr<void>) { co_yield Each(std::move(way)); }

Steps<Wait> returnAfterMatch(std::shared_ptr<const GameOptionsData> options) {
  co_yield KavonChangeScene(KavonSceneNames::Menus, /*forced=*/true);
  if (auto* menus = Finder::TryFind<IMenuFlows>()) co_yield menus->RunPostMatchFlow(options);
}

Steps<Wait> leaveByChoice(bool resign) {
  VarneMatch& host = Finder::FindOrThrow<VarneMatch>();
  const auto options = Shared(KavonMatchHub::Get().Options());
  options->Resigned = resign;
  // Only the return is behind the curtain. The parting runs before it, so a message such as the
  // one about a failed save isn't hidden.
  co_yield Each(GoOnAfter(resign ? host.Resign() : host.LeavePlaymatWithoutResigning(),
                          StepsOf(returnAfterMatch(options) | BehindCurtain())));
}

Steps<Wait> exitScene() {
  LogError("[KavonLeaveMatchDueToError] Exiting scene.");
  co_yield ReturnToLanding() | BehindCurtain();
}

Steps<Wait> leaveDueToError(std::string errorKey) {
  const std::string_view reason = DisconnectReason(errorKey);
  LogError("[KavonLeaveMatchDueToError] {} errorKey: {}", reason, errorKey);
  const LocalizedString text("disconnect.information", {L::LT(reason)});
  const CommandPtr telling = DisplayKavonPrompt(
      KavonModalScope::Application,
      std::make_shared<FlavoredDismissablePrompt>(
          text, LocalizedString(), std::vector<std::string>{PromptFlavors::GenericPrompt, "MatchError"}));
  co_yield Each(GoOnAfter(StepsOf(telling), exitScene()));
}

}  // namespace

void StopPump() {
  // Neither object has to exist: PlayMatchCommand::enterMatch() also calls this when the player
  // comes from the menus.
  if (auto* consumer = Finder::TryFind<KavonMatchMessageConsumer>()) {
    consumer->TerminateEarly();
    consumer->Suspend();
  }
  if (auto* board = Finder::TryFind<QuibClickAndDrag>()) board->disableSelections = true;
}

std::string_view DisconnectReason(std::string_view errorKey) {
  if (errorKey == "Idle timeout") {
    // Without entities, for example before the first state has arrived, the phase is unknown and
    // the general text is used.
    const KavonEntities* entities = TryMatchEntities();
    const bool inSetup = entities && entities->Playmat()->GetOne<TurnPhaseData>().Phase() == Phases::Setup;
    return inSetup ? "prompt.time.out.removed.setup" : "prompt.time.out.removed";
  }
  static constexpr std::pair<std::string_view, std::string_view> reasons[] = {
      {"Duplicate connection", "disconnect.duplicateLogin"},
      {"Couldn't activate player.", "multiplayer.live.matchResigned"},
      {"Timed out", "multiplayer.live.matchResigned"},
      {"Player Cannot Be Activated", "multiplayer.live.matchResigned"},
      {"Connection timed out", "rankedselect.errors.connectfailed"},
      {"Reloaded in vain", "disconnect.reloadedInVain"},
  };
  // The whole text must match, including case: "Timed out" gives "multiplayer.live.matchResigned",
  // but "timed out" gives the default.
  for (const auto& [error, reason] : reasons) {
    if (error == errorKey) return reason;
  }
  return "disconnect.defaultReason";
}

FailableDecorator BehindCurtain() {
  return WithSpinner(KavonModalScope::Curtain, std::make_shared<FlavoredSpinner>(PromptFlavors::GameStart),
                     /*waitForDisplayed=*/true);
}

Steps<Wait> ReturnToLanding() {
  StopPump();
  co_yield KavonChangeScene(KavonSceneNames::Menus, /*forced=*/true);
  if (auto* menus = Finder::TryFind<IMenuFlows>()) co_yield menus->RunLandingFlow();
}

Steps<Wait> GoOnAfter(Steps<Wait> parting, Steps<Wait> next) {
  // While another match is being entered, it is still open whether this one stays. So the loop
  // waits for the outcome: if entering was refused, the host still exists and `next` runs. If the
  // playmat was replaced, the host is gone, the reference is empty and `next` is dropped.
  const Ref<VarneMatch> host = &Finder::FindOrThrow<VarneMatch>();
  co_yield std::move(parting);
  while (Whereabouts::Now() == Place::EnteringMatch) co_yield NextFrame{};
  if (host) co_yield Each(std::move(next));
}

RoutineHandle LeaveMatch(Steps<Wait> way) {
  const auto departure = std::make_shared<bool>();
  if (auto* host = Finder::TryFind<VarneMatch>()) {
    if (host->Leaving()) return {};
    // Set before the steps start, so that a second call made meanwhile finds the host leaving and
    // returns above.
    host->departure = departure;
  }
  StopPump();
  return Execute(withToken(std::move(way), departure));
}

Steps<Wait> KavonExitMatch(bool resign) {
  const KavonMatchHub& hub = KavonMatchHub::Get();
  const auto* host = Finder::TryFind<VarneMatch>();
  const auto results = Finder::FindOrThrow<KavonGameMessageQueue>().Results();
  // Results count only when the host, if there is one, is up to date. Otherwise the match is left
  // as if there were none.
  if (results && (!host || host->ServiceIsUpToDate())) {
    co_yield std::make_shared<GameResultsCommand>(results);
  } else if (resign && !hub.Options().IsOfflineMatch() && Finder::FindOrThrow<VarneMatch>().Leaving()) {
    // The match is being left already. But if the connection is lost meanwhile, the user would be led back to the
    // match, unless it has been given up.
    if (!OwnMatches::Find().HasGivenUp(hub.Game())) co_yield OwnMatches::Find().GiveUp(hub.Game(), Seat::Running);
  } else {
    co_yield LeaveMatch(leaveByChoice(resign));
  }
}

Steps<Wait> KavonLeaveMatchDueToError(std::string errorKey) {
  co_yield LeaveMatch(leaveDueToError(std::move(errorKey)));
}

}  // namespace client::match
