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

// A computer player turns against whoever is about to win, and well before it would itself. Nothing is remembered from
// one question to the next: a move and the battle after it come about because each of their questions finds the same
// intervention to be the best.
namespace AntiLeaderUtils {

// How the best intervention that has something to say to the question steers it, in the attributes of a filter. Empty
// when there is none.
MutableAttributes GetBestInterventionSelectionFilterAttrs(AIProfile& profile, const SelectionMessage& question);

// What the faction's position promises for its next turn.
double ExpectedPointsPerTurn(KavonPlayerEntity& player);
// Infinite for a player that expects no points.
double ExpectedTurnsToWin(KavonPlayerEntity& player);
// Whether the target is a rival that is strong enough to be hurt without being crippled.
bool MayInterveneAgainstPlayer(const KavonPlayerEntity& source, KavonPlayerEntity& target);

}  // namespace AntiLeaderUtils

}  // namespace ai
