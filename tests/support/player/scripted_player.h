#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "foundation/util/seeded_random.h"
#include "runtime/event.h"
#include "support/player/advice.h"
#include "support/player/hands.h"
#include "support/player/sight.h"
#include "support/player/turn_times.h"

namespace client::match {

class KavonMatchMessageConsumer;
class KavonSelectionResponder;

// Plays the running match as a person would who doesn't know the rules: it moves the pointer to something that glows
// or to a live button, picked by chance, and presses there. Now and then it cancels, undoes, hovers, drags a card, or
// opens a panel. Once in each kind of question and at each curtain it tries Escape, which must answer and uncover
// nothing. It sees whether it is being asked and whether a click had an effect, but never what is offered.
//
// Where a lesson or a hint speaks, it reads that first and presses its button; and where one points, it presses there.
class ScriptedPlayer {
 public:
  explicit ScriptedPlayer(int seed) : chance(seed) {}

  // With a name for each screen and prompt, whenever it stands still; and with "fault-N" for each new fault.
  std::function<void(const std::string& name)> onScreen;

  // Chance wins no match. With this the computer tells it what to choose where no lesson does, and it presses that.
  bool takesAdvice = false;
  // Every other time, before it does what a lesson tells it, it tries something else and comes back.
  bool strays = false;
  // What it presses with. Chance always has the pointer.
  Hands hands = Hands::Pointer;
  // Where there is one, it also pauses as soon as this holds between two steps, or while others play.
  std::function<bool()> pauseWhen;
  // How many seconds of game time it waits for something to move.
  double patience = 60;
  // Without this it hardly ever opens a page just to look at it, which takes most of its time.
  bool isCurious = true;

  enum class End { MatchOver, Paused, Stuck };
  // Plays until the match is over, it can't go on, or so many more questions have been answered and the next one
  // stands.
  End Play(int questions);

  // Each once, with the step at which it was first seen.
  const std::vector<std::string>& Faults() const { return faults; }
  // The keys of the dialogs that it has read, in that order.
  const std::vector<std::string>& DialogsRead() const { return read; }
  const std::vector<TurnTimes::Turn>& TurnsWatched() const { return turnTimes.Turns(); }
  int Questions() const { return answered; }
  int Clicks() const { return clicks; }

 private:
  bool isOver() const;
  bool waitForMyTurn();
  bool takeStep();
  void inspect();
  void tryEscape(const std::string& where);
  bool followLesson();
  void followAdvice();
  void stray();
  void press(vec2 point, const std::string& name);
  bool act();
  double appeal(const Sighted& thing) const;
  void use(const Sighted& thing);
  void closePage();
  void drag(const Sighted& card);
  void wait(double seconds);
  void watch();
  void show(const std::string& name);
  void report(const std::vector<std::string>& found);

  SeededRandom chance;
  Ref<KavonMatchMessageConsumer> pump;
  Ref<KavonSelectionResponder> responder;
  // How often a control with this wording was pressed without getting the match on, since it last did.
  std::map<std::string, int> idlePresses;

  // For the open question, once it has been asked for.
  std::optional<Advice> advice;
  // By turn and choice.
  std::map<std::pair<int, std::string>, int> timesAdvised;

  std::string situation;
  // What a lesson showed when it last looked.
  std::string lessonSeen;
  std::set<std::string> promptsSeen;
  std::set<std::string> escaped;
  std::vector<IPrompt*> promptsStanding;
  std::vector<EntityID> copiesBefore, copiesMade;
  bool questionHasEnded = false;
  std::uint64_t sequences = 0;

  TurnTimes turnTimes;

  std::set<std::string> known;
  std::vector<std::string> faults;
  std::vector<std::string> read;
  int answered = 0;
  int clicks = 0;
};

}  // namespace client::match
