/*
 * Builds a lesson with one cue: whenever the game starts, Ostrel addresses an Ostrel Bryx learner,
 * and Skerra any other.
 */
#include "tutorials/lessons/lessons.h"
#include "tutorials/script/screenplay.h"

namespace tutorials {

Lesson PracticeGame() {
  const auto openingLine = [](const Stage& stage) {
    const Speaker speaker = stage.learner.faction == Factions::OstrelBryx ? Ostrel : Skerra;
    return speaker.Says("practice.openingLine")(stage);
  };
  return {.cues = {EveryTime(1000, "GameStarted", {openingLine})}};
}

}  // namespace tutorials
