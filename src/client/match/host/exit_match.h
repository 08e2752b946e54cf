#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "client/match/match.h"
#include "foundation/commands/decorators.h"

// The ways off the playmat. Run them with Execute(): they outlive its scene.

namespace client::match {

class GameOptionsData;

// The service, outside of any scene, that takes over when the menus' scene has been loaded after a match. The curtain
// stays down until the steps end, so they only start what is to be shown.
class IMenuFlows {
 public:
  virtual ~IMenuFlows() = default;
  virtual Steps<Wait> RunPostMatchFlow(std::shared_ptr<const GameOptionsData> options) = 0;
  virtual Steps<Wait> RunLandingFlow() = 0;
  // Over the running match, which goes on; it ends when they have closed. Menus without settings show nothing.
  virtual Steps<Wait> RunSettingsFlow() { co_return; }
  // Has the user sign in, if that isn't done. Menus without a form for it show nothing.
  virtual Steps<Wait> RunSignInFlow() { co_return; }
  // What the results tell of a challenge that was won, by its scenario: how, and what is open now. A dominance card
  // wins without the challenge's own goal.
  virtual std::string TextOfVictory(const std::string& /*scenario*/, bool /*byDominance*/, bool /*isFirst*/) const {
    return {};
  }
};

// The one way off the playmat, whoever takes it and why. Nothing more is played, and the steps lead away; they outlive
// the match. While somebody is leaving already they aren't run, and the answer has ended.
RoutineHandle LeaveMatch(Steps<Wait> way);

// For those steps: `next` follows once `parting` has ended, be that the host's leave or a message that is read. Who is
// led to another match meanwhile stays there.
Steps<Wait> GoOnAfter(Steps<Wait> parting, Steps<Wait> next);

// The player leaves: gives up, or has the match kept for later. Where the rules have ended it, and only its last turns
// are still being shown, those are skipped for the results.
Steps<Wait> KavonExitMatch(bool resign);

// Tells the player why the game service has ended the match, given the service's own words, and returns to the menus.
Steps<Wait> KavonLeaveMatchDueToError(std::string errorKey);

// The key of the sentence that stands for those words.
std::string_view DisconnectReason(std::string_view errorKey);

// Nothing may begin to play against a scene that is about to go, not even what has yet to arrive.
void StopPump();

// Stops the pump, if there is one, and changes to the first screen of the menus.
Steps<Wait> ReturnToLanding();

// Has steps begin when the curtain is down, and ends when it has gone again.
FailableDecorator BehindCurtain();

}  // namespace client::match
