#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "client/match/match.h"
#include "foundation/commands/decorators.h"

// Functions that leave the playmat, the scene of a match. Run them with Execute(), because routines of that scene end
// with it.

namespace client::match {

class GameOptionsData;

// The service that takes over when the menus' scene has been loaded after a match. It outlives the scenes. A curtain
// hides the change of scenes until the steps of RunPostMatchFlow() or RunLandingFlow() end. So these steps only open a
// screen, and don't wait for the user.
class IMenuFlows {
 public:
  virtual ~IMenuFlows() = default;
  virtual Steps<Wait> RunPostMatchFlow(std::shared_ptr<const GameOptionsData> options) = 0;
  virtual Steps<Wait> RunLandingFlow() = 0;
  // Shows the settings over the running match, and ends when they have closed. Does nothing for menus without settings.
  virtual Steps<Wait> RunSettingsFlow() { co_return; }
  // Asks the user to sign in, unless they are signed in. Does nothing for menus without a form for it.
  virtual Steps<Wait> RunSignInFlow() { co_return; }
  // Returns the text of the results screen about a challenge that was won. With `isFirst`, the text also names the
  // challenges that this victory has unlocked. `byDominance` means that the player has won by a dominance card, and not
  // by reaching the challenge's own goal.
  virtual std::string TextOfVictory(const std::string& /*scenario*/, bool /*byDominance*/, bool /*isFirst*/) const {
    return {};
  }
};

// Leaves the match, for whatever reason: stops playing it, and runs the steps `way`, which lead elsewhere and outlive
// the match. If the match is being left already, the steps don't run, and the returned handle has ended.
RoutineHandle LeaveMatch(Steps<Wait> way);

// Returns steps for LeaveMatch(). They run `parting`, such as VarneMatch::Resign() or a message to the player, and then
// `next`. If the player has entered another match in the meantime, `next` is skipped, so that the player stays in that
// match.
Steps<Wait> GoOnAfter(Steps<Wait> parting, Steps<Wait> next);

// Leaves the match because the player wants to. With `resign` they give it up, otherwise it is kept for later, unless
// it is live. If the rules have ended it, and only its last turns are still being shown, skips these and shows the
// results.
Steps<Wait> KavonExitMatch(bool resign);

// Tells the player why the match can't go on, and returns to the menus. `errorKey` is usually the error message of the
// game service.
Steps<Wait> KavonLeaveMatchDueToError(std::string errorKey);

// Returns the localization key of the sentence that explains this error to the player.
std::string_view DisconnectReason(std::string_view errorKey);

// Stops showing the events of the match, including those that arrive later, and makes the board ignore clicks. Called
// before the match's scene is unloaded.
void StopPump();

// Calls StopPump(), and changes to the first screen of the menus.
Steps<Wait> ReturnToLanding();

// Runs steps behind a curtain. They begin when it is down, and the command ends when it has gone again.
FailableDecorator BehindCurtain();

}  // namespace client::match
