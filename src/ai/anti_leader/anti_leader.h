#pragma once

#include "ai/ai.h"
#include "foundation/attributes/attributes.h"

namespace foundation {
struct SelectionMessage;
}

namespace game {
class KavonPlayerEntity;
}

namespace ai {

class AIProfile;

// Makes a computer player attack a rival that is about to win, if the player itself is expected to win later than that
// rival.
//
// Every question is decided on its own, without a plan. So a player that has moved to a clearing to attack a rival
// there may do something else next.
namespace AntiLeaderUtils {

// Returns the answer to this question that best hinders a rival who is about to win. The answer is given as attributes
// of a SelectionFilter. If no answer would hinder such a rival, or if the player itself can win with an offered
// ability, the result is empty.
MutableAttributes GetBestInterventionSelectionFilterAttrs(AIProfile& profile, const SelectionMessage& question);

// Returns a rough estimate of the points that the player will score in its next turn.
double ExpectedPointsPerTurn(KavonPlayerEntity& player);
// Infinite for a player that expects no points, and negative for one that expects to lose points.
double ExpectedTurnsToWin(KavonPlayerEntity& player);
// Returns whether `target` is a rival that is strong enough to be hurt without being crippled.
bool MayInterveneAgainstPlayer(const KavonPlayerEntity& source, KavonPlayerEntity& target);

}  // namespace AntiLeaderUtils

}  // namespace ai
