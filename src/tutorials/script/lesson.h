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

// A row of a lesson: when this happens, do that. The rule that fired the event goes on when all beats are done.
struct Cue {
  enum class Kind { Once, EveryTime, Always };

  Kind kind;
  int number;  // saved matches hold those of the cues that have run, so it may never change
  Trigger trigger;
  std::vector<Beat> beats;
};

// The first time only.
Cue Once(int number, Trigger trigger, std::vector<Beat> beats);
// Each time. But once it has run, it doesn't come back in a match that is resumed.
Cue EveryTime(int number, Trigger trigger, std::vector<Beat> beats);
// Each time, whatever has been. It needs no number.
Cue Always(Trigger trigger, std::vector<Beat> beats);

template <std::derived_from<KavonPlayerSelectionFiltering> Filters>
std::unique_ptr<PlayerSelectionFiltering> MakeFilters(KavonMatch& match) {
  return std::make_unique<Filters>(match);
}

// A lesson doesn't drive its match, and keeps nothing: it listens to the events of the rules, and how far it has come
// is in the playmat. The learner is the first person at the table.
struct Lesson {
  // The objectives that win it together. Without any, the game is won as usual.
  std::vector<int> wonBy;
  // What leads the learner and the computer to the situations that the texts speak of.
  std::unique_ptr<PlayerSelectionFiltering> (*filters)(KavonMatch&) = MakeFilters<KavonPlayerSelectionFiltering>;
  // Before anything else, and in a new match only: a resumed one has their effects, or has rightly lost them since.
  std::vector<Beat> opening;
  // Of those that an event triggers, the upper one runs first.
  std::vector<Cue> cues;
};

// The rules that a lesson adds to a match. The learner gets the lesson's way to win at once. In a resumed match,
// the learner is asked again for what the lesson was waiting for.
ActionPtr GetLessonAction(Lesson lesson, KavonMatch& match, bool isResume);

// Enters it as the script of a scenario.
void AddLesson(std::string scenarioName, Lesson (*write)());

}  // namespace tutorials
