#pragma once

#include <concepts>
#include <memory>
#include <string>
#include <vector>

#include "game/filters/selection_filtering.h"
#include "tutorials/script/premises.h"
#include "tutorials/script/stage.h"

namespace tutorials {

// An event of the rules, and what must hold at that moment: "PostCraft", or {"PostCraft", OnTurn(2)}.
struct Trigger {
  Trigger(const char* event, std::convertible_to<Premise> auto... premises)
      : event(event), premises{Premise(std::move(premises))...} {}

  std::string event;
  std::vector<Premise> premises;
};

// A lesson's reaction to an event: when `trigger` happens, `beats` are performed, such as dialogs and highlights. The
// game goes on when all beats are done.
struct Cue {
  enum class Kind { Once, EveryTime, Always };

  Kind kind;
  int number;  // saved matches contain the numbers of the cues that have run, so it may never change
  Trigger trigger;
  std::vector<Beat> beats;
};

// Reacts only the first time that `trigger` happens.
Cue Once(int number, Trigger trigger, std::vector<Beat> beats);
// Reacts each time that `trigger` happens. But if it has reacted before the player leaves the match, it doesn't react
// any more after the match is resumed.
Cue EveryTime(int number, Trigger trigger, std::vector<Beat> beats);
// Reacts each time that `trigger` happens, also in a resumed match.
Cue Always(Trigger trigger, std::vector<Beat> beats);

template <std::derived_from<KavonPlayerSelectionFiltering> Filters>
std::unique_ptr<PlayerSelectionFiltering> MakeFilters(KavonMatch& match) {
  return std::make_unique<Filters>(match);
}

// The script of a lesson. It doesn't control its match, but reacts to events of the rules. It has no state: the playmat
// stores how far the learner has come. The learner is the first person at the table.
struct Lesson {
  // The objectives that the learner must complete to win. If empty, the match is won as usual.
  std::vector<int> wonBy;
  // Creates the filters that lead the learner and the computer players to the situations that the lesson's texts
  // describe.
  std::unique_ptr<PlayerSelectionFiltering> (*filters)(KavonMatch&) = MakeFilters<KavonPlayerSelectionFiltering>;
  // Performed before anything else, and in a new match only. A resumed match still has the effects of these beats,
  // unless later ones have undone them.
  std::vector<Beat> opening;
  // If an event triggers several cues, they run in this order.
  std::vector<Cue> cues;
};

// Returns the action that adds a lesson to a match. In a resumed match, it also shows again what the lesson was asking
// for. The learner's win condition is set by the call itself, not by the action.
ActionPtr GetLessonAction(Lesson lesson, KavonMatch& match, bool isResume);

// Registers a lesson as the script of a scenario. `write` returns the lesson.
void AddLesson(std::string scenarioName, Lesson (*write)());

}  // namespace tutorials
