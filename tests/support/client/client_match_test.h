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

// Runs the client without a screen, with the program's own content and English texts, in a home folder of its own. It
// starts matches as the menus do. Waiting costs no time, and every run is the same.
//
//   StartMatch(Settings({Person(Factions::OstrelBryx), Computer(Factions::SkerraDynasties)}));
//   while (RunToQuestion() && Question()->Kind() != "ChooseClearingToMoveTo") AnswerAtRandom();
//
// The test fails if there is a warning or an error in the log that TakeComplaints() hasn't returned.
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

  // Returns the settings of a match with these players, in this order: a solo match, or pass-and-play if several of
  // them are persons. Also seeds all random numbers from here on.
  std::shared_ptr<KavonMatchInitData> Settings(const std::vector<Seat>& seats, int seed = 1,
                                               MapLayout map = MapLayout::Fall);
  // Runs PlayOfflineMatch until the match has begun or can't begin, and returns its status.
  ErrorInfo StartMatch(std::shared_ptr<KavonMatchInitData> settings);

  // Runs frames until the condition holds. Returns false if that takes more than `limit` seconds of game time.
  bool RunUntil(const std::function<bool()>& condition, double limit = 600);
  void RunFor(double seconds);
  // Runs until the client has played everything that the rules have sent, and either a person is asked or the match is
  // over. Returns whether a person is asked. Fails the test if nothing moves for a minute. Dismisses curtains, revealed
  // hands and hints on the way.
  bool RunToQuestion();

  // Returns the step of a question that waits for the player's choice, or nullptr.
  SelectionNode* Question() const;
  // Takes one random step in the open question, without using the screen: chooses and advances, or sometimes cancels.
  void AnswerAtRandom();

  // Return the client's entities and the rules of the running match.
  KavonEntities& Tree() const;
  KavonMatch& Rules() const;

  // Returns the warnings and errors logged so far, and forgets them, so that they don't fail the test.
  std::vector<std::string> TakeComplaints();
  // Saves a picture of the screen, 1280 by 720 pixels large unless the window was resized.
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
