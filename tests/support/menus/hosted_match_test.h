#pragma once

#include <memory>
#include <string>

#include "foundation/commands/failable.h"
#include "support/menus/online_test.h"
#include "support/player/scripted_player.h"

namespace client::menus {

// For tests in which the client of a user called Ada plays a match that the stand-in hosts. A user called Bob and one
// computer player have the other seats.
class HostedMatchTest : public OnlineTest {
 protected:
  HostedMatchTest() { framesPerSecond = 20; }
  // Starts the client and signs in as Ada. Afterwards, the landing menu is open.
  void LaunchAsAda();

  // Starts a match at the service, in which the computer answers for Bob. The client doesn't join the match until
  // Enter() is called.
  standin::HostedGame& Host(std::string matchType = "Live", standin::Texts options = {});
  // Run() executes the command, waits until it has ended, and returns its status. Enter() does this with the command
  // that joins the match.
  ErrorInfo Run(FailablePtr command);
  ErrorInfo Enter(const standin::HostedGame& game);
  // Returns an address that opens the client in the match of this session, signed in with this account.
  static std::string LinkTo(const std::string& session, const standin::Account& account);

  // Runs until the match asks Ada something and no curtain hides the table. Returns false if that takes too long.
  bool RunToQuestion();
  // Expects the client's tree of entities to equal the service's. Call this only when the rules wait for an answer and
  // the client has played all messages.
  void ExpectTreeOf(standin::HostedGame& game);

  struct Match {
    // Play() stops after this many questions.
    int questions = 3000;
    // The connection breaks at random times, this far apart on average.
    double secondsBetweenCuts = 20;
    // The chances that a frame from the service comes twice, or after the next one.
    double repeats = 0.05, reorders = 0.05;
    // Once in this many questions the connection is lost for good, and the client has to reload the match.
    int reloadEvery = 40;
  };
  // Makes the scripted player play the match, and compares the client's entities with the service's at each question
  // and at the end.
  match::ScriptedPlayer::End Play(standin::HostedGame& game, const Match& plan);

  standin::Account& ada = service.accounts.Add("Ada");
  standin::Account& bob = service.accounts.Add("Bob");
  std::string adasFaction = "OstrelBryx";
  match::ScriptedPlayer player{1};
};

}  // namespace client::menus
