#include "game/factions/tickwell/vornbotic_player.h"
#include "tutorials/lessons/lessons.h"
#include "tutorials/script/screenplay.h"

// In this lesson, the automated opponent has the first turn. It draws a card as its order, and crafts the item on it.
// The lesson's remaining explanations follow right after that. The learner plays the Skerra, and always chooses freely.
namespace tutorials {
namespace {

Entity* FirstTrait(const Stage& stage) {
  return dynamic_cast<VornboticPlayer&>(Require(Seat(Factions::MechanicalOstrel), stage)).traits.at(0);
}

}  // namespace

// clang-format off

Lesson AutomatedLesson() {
  using namespace TutorialConstants;
  enum Goal { ScorePoints = 101 };

  const Subject opponent = Seat(Factions::MechanicalOstrel);

  Together showPriorities;
  Together hidePriorities;
  for (int clearing = 0; clearing < 12; ++clearing) {
    showPriorities.steps.push_back(Highlight(8 + clearing, PriorityNumber).On(Node(clearing)));
    hidePriorities.steps.push_back(Hide(8 + clearing));
  }

  return {
    .wonBy = {ScorePoints},
    .opening = {Disable(Playmat, {"Tooltips"})},
    .cues = {
      Once(1008, "GameStarted", {Skerra.Says("Tickwell.tutorial.intro"), Skerra.Says("Tickwell.tutorial.leader")}),
      Once(1000, "PreDrawOrder", {Skerra.Says("Tickwell.tutorial.orders")}),
      Once(1001, "CraftingCard", {Skerra.Says("Tickwell.tutorial.crafting")}),

      // ---- The page of the opponent. Its cards can be magnified only while tooltips are enabled.

      Once(1002, "PostCraft", {
        Skerra.Asks(1, "Tickwell.tutorial.powers.1").AboveReveals(),
        CallToAction(2, OpenInfoPanel).On(opponent),
        Hide(1),
      }),
      Once(1003, {"PostCraft", OnTurn(0)}, {Reenable(Playmat, {"Tooltips"})}),
      Once(1004, "PostCraft", {
        Focus(20, "power_focus"),
        Skerra.Says("Tickwell.tutorial.powers.2").AboveReveals(),
        Hide(20),
        Focus(202, "trait_focus"),
        Skerra.Asks(300, "Tickwell.tutorial.traits").AboveReveals(),
        CallToAction(4, PromptZarqEntity).On(FirstTrait),
        Hide(202, 4, 300),
        Skerra.Says("Tickwell.tutorial.turnorder").WithID(301).AboveReveals(),
        CallToAction(5, DayNightCycle).On(opponent),
        Hide(5, 301),
        CallToAction(6, DayNightCycle).On(opponent),
        Hide(6),
        CallToAction(7, ResolveDialog).On(opponent),
        Hide(2, 7),
      }),
      Once(1005, {"PostCraft", OnTurn(0)}, {Disable(Playmat, {"Tooltips"})}),

      // ---- The board, and the goal

      Once(1006, "PostCraft", {
        showPriorities,
        Skerra.Says("Tickwell.tutorial.priority"),
        hidePriorities,
        Skerra.Says("Tickwell.tutorial.ending"),
      }),
      Once(1007, "PostCraft", {
        SetObjectiveWithCurrentScore({ScorePoints, "Tickwell.tutorial.goal.10vp", 0, 10}),
        Reenable(Playmat, {"Tooltips"}),
      }),
      Always("PostScore", {UpdateScoreForObjective(ScorePoints)}),
      Always("UndoAbilityPlayed", {UpdateScoreForObjective(ScorePoints)}),
      Always("LeaderSelection", {UpdateScoreForObjective(ScorePoints)}),
    },
  };
}

// clang-format on

}  // namespace tutorials
