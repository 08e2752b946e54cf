/*
 * Brings the user back to a match that goes on without them. One routine at a time does the work:
 * it looks for a match, offers one, reminds of one, or enters one, and starting another stops it.
 * An offer leads on to entering the match or to a later reminder, and a failed entry leads back to
 * an offer or a reminder, unless the failure is final. Except for entering, these steps wait until
 * the user is in the menus, outside of the settings.
 */
#include "client/match/online/missed_match.h"

#include <algorithm>
#include <memory>
#include <utility>

#include "client/match/host/exit_match.h"
#include "client/match/online/game_service.h"
#include "client/match/online/play_online_match.h"
#include "client/online/account/account_provider.h"
#include "client/shell/prompts/display_prompt.h"
#include "client/shell/scenes/whereabouts.h"
#include "client/shell/service/server_flows.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/decorators.h"
#include "foundation/commands/finder.h"
#include "foundation/commands/wait_command.h"
#include "platform/scene/scene_json.h"
#include "runtime/clock.h"

namespace client::match {
namespace {

constexpr double secondsBetweenChecks = 5;

bool mayLead() { return Whereabouts::InMenus() && !Whereabouts::InSettings(); }

}  // namespace

// A "yes" is accepted at once, a "no" only when `patience` is over. With a patience of 10 and
// quick answers, a "no" after 0 or 5 seconds is asked again, and one after 10 seconds counts. If
// the token is gone, the steps end and leave `hasSeat` as it was, so callers must handle nullopt.
Steps<Wait> FindSeat(GameID game, std::shared_ptr<std::optional<bool>> hasSeat, double patience) {
  const double late = Clock::Main().RealTime() + patience;
  while (AccountProvider::Token()) {
    const auto check = CheckActiveInGame(game);
    check->Ignore404 = true;
    co_yield check;
    const bool isSeated = check->Response().Success();
    if (isSeated || (HasDecided(check->Response()) && Clock::Main().RealTime() >= late)) {
      *hasSeat = isSeated;
      co_return;
    }
    co_yield RealSeconds{secondsBetweenChecks};
  }
}

MissedMatch& MissedMatch::Find() { return Finder::FindOrThrow<MissedMatch>(); }

void MissedMatch::onUpdate() {
  const AccountID now = OnlineUser();
  // Signing out changes the ID too; seek() then ends without a request.
  if (std::exchange(user, now) != now) isDue = true;
  // The order matters: while other steps run, `isDue` isn't cleared, so the search is put off
  // rather than forgotten.
  if (seeking.Ended() && std::exchange(isDue, false)) startOver(seek());
}

void MissedMatch::Offer(GameID game, std::string message) { startOver(offer(game, std::move(message))); }

void MissedMatch::Lead(GameID game) { startOver(lead(game)); }

// Without an answer from the service the match is offered right away. After other failures the
// reason is shown first, and a reminder follows unless the code is one of those in `last`, for
// which trying again is pointless.
void MissedMatch::TellOfFailure(GameID game, const ErrorInfo& failure) {
  if (failure.Code == KvlWebRequestCommand::NetworkError) return Offer(game, "disconnect.noanswer");
  ShowEnteringFailure(failure);
  const int last[] = {KavonPlayTurnCommand::GameEnded, PlayMatchCommand::AlreadyEntering,
                      PlayVarneOnlineMatch::Insecure};
  if (!std::ranges::count(last, failure.Code)) startOver(remind(game));
}

// The steps that call this may be those that run, and then go no further.
void MissedMatch::startOver(Steps<Wait> steps) {
  seeking.Stop();
  seeking = Start(std::move(steps));
}

Steps<Wait> MissedMatch::seek() {
  while (true) {
    co_yield Until{mayLead};
    if (!OnlineUser()) co_return;
    const auto looking = std::make_shared<KavonCheckForReconnectableLiveGameCommand>();
    co_yield looking;
    // A failed search is repeated after a pause. Success ends the search, whether or not there was
    // a match.
    if (looking->Status().Succeeded()) co_return;
    co_yield RealSeconds{secondsBetweenChecks};
  }
}

Steps<Wait> MissedMatch::offer(GameID game, std::string message) {
  co_yield Until{mayLead};
  const auto question = std::make_shared<ConfirmOrDenyPrompt>(message);
  question->WithFlavor("WayBack");
  const RoutineHandle asking = Execute(DisplayKavonPrompt(KavonModalScope::MenusModals, question));
  // There is time to read it.
  const RoutineHandle finding = Execute(AsCommand(RealSeconds{secondsBetweenChecks}) |
                                        Then(FindSeat(game, std::make_shared<std::optional<bool>>())));
  // Both end with these steps, which may be dropped for another match.
  const Subscription both(question.get(), [asking, finding](void*) {
    finding.Stop();
    asking.Stop();
  });
  while (!question->Resolved() && !asking.Ended() && !finding.Ended()) co_yield NextFrame{};
  // It may also have gone with its scene, before its turn came.
  const bool isFound = finding.Ended();
  // `isFound` has to be read before this, so that it tells of a search that ended by itself. The
  // open question is then resolved with it: true leads the user back, false reminds them later.
  finding.Stop();
  if (!question->Resolved()) question->Resolve(isFound);
  co_yield question->Result ? lead(game) : remind(game);
}

Steps<Wait> MissedMatch::remind(GameID game) {
  const auto hasSeat = std::make_shared<std::optional<bool>>();
  do {
    co_yield RealSeconds{secondsBetweenChecks};
    co_yield Until{mayLead};
    co_yield FindSeat(game, hasSeat);
    // Neither a "no" nor a missing answer after signing out is worth a question.
    if (!hasSeat->value_or(false)) co_return;
  } while (!mayLead());
  const auto question = std::make_shared<ConfirmOrDenyPrompt>("disconnect.answers");
  co_yield DisplayKavonPrompt(KavonModalScope::MenusModals, question);
  if (question->Result) co_yield lead(game);
}

Steps<Wait> MissedMatch::lead(GameID game) {
  std::shared_ptr<KavonPlayTurnCommand> returning;
  do {
    if (!AccountProvider::Token()) {
      co_yield ShowMessage("disconnect.signedout");
      if (auto* menus = Finder::TryFind<IMenuFlows>()) co_yield menus->RunSignInFlow();
      if (!AccountProvider::Token()) co_return;
    }
    returning = std::make_shared<KavonPlayTurnCommand>(game);
    co_yield returning | WithServerSpinner();
  } while (returning->Status().Failed() && !AccountProvider::Token());
  // This may start other steps in place of these, which then go no further, so it has to stay the
  // last action.
  if (returning->Status().Failed()) TellOfFailure(game, returning->Status());
}

DESCRIBE_RECORD(MissedMatch, void)

}  // namespace client::match
