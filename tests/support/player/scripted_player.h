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

// Plays the running match like a person who doesn't know the rules: it moves the pointer to something that glows or to
// a usable button, picked at random, and presses there. Now and then it cancels, undoes, hovers, drags a card, or opens
// a panel. Once in each kind of question and at each curtain it tries Escape, which must neither answer the question
// nor open the curtain. It sees whether it is being asked and whether a click had an effect, but never what is offered.
//
// If a lesson or a hint shows a dialog, the player reads it first and presses its button. If a lesson points at
// something, the player presses there.
class ScriptedPlayer {
 public:
  explicit ScriptedPlayer(int seed) : chance(seed) {}

  // Called with a name for each screen and prompt when it stands still. When new faults are found, called with
  // "fault-N", where N is the number of the first new fault.
  std::function<void(const std::string& name)> onScreen;

  // Whether the computer tells the player what to choose where no lesson does. Random choices win no match.
  bool takesAdvice = false;
  // Whether the player tries something else half of the time before it does what a lesson says.
  bool strays = false;
  // What the player presses with. Random choices are always made with the pointer.
  Hands hands = Hands::Pointer;
  // If this is set, Play() also pauses when it returns true. It is called between two steps and while others play.
  std::function<bool()> pauseWhen;
  // How many seconds of game time the player waits for something to move before it gives up.
  double patience = 60;
  // Whether the player often opens pages just to look at them, which takes most of its time.
  bool isCurious = true;

  enum class End { MatchOver, Paused, Stuck };
  // Plays until the match is over, the player can't go on, or this many more questions have been answered and the next
  // one is open.
  End Play(int questions);

  // Returns each fault once, with the question at which it was first seen.
  const std::vector<std::string>& Faults() const { return faults; }
  // Returns the keys of the dialogs that the player has read, in that order.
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
  // How many times in a row pressing a control had no effect on the question. The keys are the controls' wordings.
  std::map<std::string, int> idlePresses;

  // The advice for the open question, once the player has asked for it.
  std::optional<Advice> advice;
  // How often each choice was advised in each turn.
  std::map<std::pair<int, std::string>, int> timesAdvised;

  std::string situation;
  // What a lesson showed when the player last looked.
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
