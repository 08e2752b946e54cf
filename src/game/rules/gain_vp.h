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
  // Several gains under one node add up in its VictoryPoints, which is what taking the step back has to know.
  UndoNode* undoNode = nullptr;
  // Where on the board the points are shown, if anywhere.
  Entity* boardSource = nullptr;
  std::string boardFXName = FXNames::VPOnBoard;
};

// Scores points for a player; nothing else does. The cause tells the game's results what they were for:
//
//   co_yield GainVP(player, 2, "build", {.reportLog = false, .undoNode = &undo, .boardSource = &sawmill});
//
// Then it looks whether the player has won. Nothing at all happens for a player who has activated a dominance card, or
// whom the scenario allows no points.
ActionPtr GainVP(KavonPlayerEntity& player, int amount, std::string cause, ScoringOptions options = {});
// What that will really be, for a text that tells it: 0 for such a player.
int PointsToScore(const KavonPlayerEntity& player, int amount);

// Takes points back from the current player, who undoes the step that gave them. The results go on counting them.
ActionPtr UndoGainVP(int vpGained, KavonMatch& match, Entity* boardTarget = nullptr);

}  // namespace game
