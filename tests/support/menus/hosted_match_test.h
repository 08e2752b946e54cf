#pragma once

#include <memory>
#include <string>

#include "foundation/commands/failable.h"
#include "support/menus/online_test.h"
#include "support/player/scripted_player.h"

namespace client::menus {

// Ada's client in a match that the stand-in hosts, where Bob and a computer sit as well.
class HostedMatchTest : public OnlineTest {
 protected:
  HostedMatchTest() { framesPerSecond = 20; }
  // It ends on the landing menu.
  void LaunchAsAda();

  // Bob's answers are given for him.
  standin::HostedGame& Host(std::string matchType = "Live", standin::Texts options = {});
  // These run to their end.
  ErrorInfo Run(FailablePtr command);
  ErrorInfo Enter(const standin::HostedGame& game);
  // An address that leads into the game of this session.
  static std::string LinkTo(const std::string& session, const standin::Account& account);

  // Until a question stands on the screen, with the curtain gone.
  bool RunToQuestion();
  // Fails the test where the client's tree is not the service's. The rules must be waiting, and all be played.
  void ExpectTreeOf(standin::HostedGame& game);

  struct Match {
    int questions = 3000;
    // On average.
    double secondsBetweenCuts = 20;
    // The chance of each fault, for each frame of the service.
    double repeats = 0.05, reorders = 0.05;
    // After each so many questions the connection is lost for good, so that the match is reloaded.
    int reloadEvery = 40;
  };
  // The scripted player plays; at each question, and at the end, the trees are compared.
  match::ScriptedPlayer::End Play(standin::HostedGame& game, const Match& plan);

  standin::Account& ada = service.accounts.Add("Ada");
  standin::Account& bob = service.accounts.Add("Bob");
  std::string adasFaction = "OstrelBryx";
  match::ScriptedPlayer player{1};
};

}  // namespace client::menus
