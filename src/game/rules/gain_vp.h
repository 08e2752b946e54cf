#pragma once

#include <string>

#include "engine/actions/action.h"
#include "game/match/presentation_names.h"

namespace engine {
class UndoNode;
}

namespace game {

class KavonMatch;
class KavonPlayerEntity;

struct ScoringOptions {
  bool reportLog = true;
  // The undo node of the step. The points are added to its VictoryPoints, so that undoing the step can subtract them.
  UndoNode* undoNode = nullptr;
  // Where on the board the points are shown, if anywhere.
  Entity* boardSource = nullptr;
  std::string boardFXName = FXNames::VPOnBoard;
};

// Scores points for a player. No other function does. `cause` tells the match results what the points were for:
//
//   co_yield GainVP(player, 2, "build", {.reportLog = false, .undoNode = &undo, .boardSource = &sawmill});
//
// Then this checks whether the player has won. It does nothing for a player who has activated a dominance card, or who
// can't score in this scenario.
ActionPtr GainVP(KavonPlayerEntity& player, int amount, std::string cause, ScoringOptions options = {});
// Returns the points that GainVP() would really score, for texts that announce them. This is 0 for a player who can't
// score.
int PointsToScore(const KavonPlayerEntity& player, int amount);

// Subtracts points from the current player, who undoes the step that scored them. The statistics of the match
// (KavonPlayerEntity::pointSources) still count these points.
ActionPtr UndoGainVP(int vpGained, KavonMatch& match, Entity* boardTarget = nullptr);

}  // namespace game
