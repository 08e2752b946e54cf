#pragma once

#include <gtest/gtest.h>

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "client/match/match.h"
#include "foundation/commands/error_info.h"
#include "game/enums.h"
#include "game/setup/match_init_data.h"
#include "runtime/event.h"
#include "support/temporary_folder.h"

namespace foundation {
class SeededRandom;
}
namespace game {
class KavonMatch;
}

namespace client::match {

class KavonEntities;
class SelectionNode;

// The client without a screen, with the program's own content and English texts, in a home folder of its own. It
// starts matches as the menus do. Waiting costs no time, and every run is the same.
//
//   StartMatch(Settings({Person(Factions::OstrelBryx), Computer(Factions::SkerraDynasties)}));
//   while (RunToQuestion() && Question()->Kind() != "ChooseClearingToMoveTo") AnswerAtRandom();
//
// The test fails for any warning or error in the log that it doesn't take.
class ClientMatchTest : public testing::Test {
 protected:
  struct Seat {
    Factions faction;
    bool isPerson;
  };
  static Seat Person(Factions faction) { return {faction, true}; }
  static Seat Computer(Factions faction) { return {faction, false}; }

  ClientMatchTest();
  ~ClientMatchTest() override;

  // Ends the program and starts it again. Only its files are left.
  void Restart();

  // A solo match of these seats in this order, or pass-and-play where several are persons. From here on, all chance
  // comes from the seed.
  std::shared_ptr<KavonMatchInitData> Settings(const std::vector<Seat>& seats, int seed = 1,
                                               MapLayout map = MapLayout::Fall);
  // Runs PlayOfflineMatch to its end.
  ErrorInfo StartMatch(std::shared_ptr<KavonMatchInitData> settings);

  // Runs frames until the condition holds. Answers false when so many seconds of game time pass first.
  bool RunUntil(const std::function<bool()>& condition, double limit = 600);
  void RunFor(double seconds);
  // Until all that the rules have told is played, and a person is asked or the results are in. Answers whether a person
  // is asked, and fails the test when nothing moves for a minute. It clicks away curtains and revealed hands.
  bool RunToQuestion();

  // The node that waits for the player, or none.
  SelectionNode* Question() const;
  // Makes one random step in it, past any view: chooses and advances, or now and then cancels.
  void AnswerAtRandom();

  // Of the running match.
  KavonEntities& Tree() const;
  KavonMatch& Rules() const;

  // The warnings and errors so far, which are then forgiven.
  std::vector<std::string> TakeComplaints();
  // Writes what the screen shows now, at 1280 by 720.
  void SavePicture(const std::string& file);

 private:
  struct Program;

  TemporaryFolder home;
  std::vector<std::string> complaints;
  Subscription log;
  std::unique_ptr<SeededRandom> chance;
  std::unique_ptr<Program> program;
};

}  // namespace client::match
