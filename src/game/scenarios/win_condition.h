#pragma once

#include <functional>
#include <memory>

#include "engine/actions/action.h"
#include "game/game.h"

namespace game {

class KavonPlayerEntity;

// The points that a player needs to win, unless the settings of the match or of the player say otherwise.
constexpr int UsualScoreToWin = 30;

// Decides whether a player has won. Conditions store nothing about a match, so players and matches may share them. A
// scenario gives a player another condition by setting KavonPlayerEntity::altWinCondition, and does so again when the
// match is resumed.
class IWinCondition {
 public:
  virtual ~IWinCondition() = default;

  // Returns whether the player has won by now.
  virtual bool DidWin(KavonPlayerEntity& player) const = 0;
  // Runs before a player who has won is declared the winner, for example to add a log entry.
  virtual Steps<ActionPtr> ExtraActions(KavonPlayerEntity*) const { co_return; }
};
using WinConditionPtr = std::shared_ptr<const IWinCondition>;

// Holds for a player with enough points who hasn't activated a dominance card.
class ScoreWinCondition : public IWinCondition {
 public:
  bool DidWin(KavonPlayerEntity& player) const override;
};

// Holds at the start of the player's turn if the player fulfills an activated dominance card. Adds a log entry, because
// the points don't explain the win.
class DominanceCoalitionWinCondition : public IWinCondition {
 public:
  bool DidWin(KavonPlayerEntity& player) const override;
  Steps<ActionPtr> ExtraActions(KavonPlayerEntity* player) const override;
};

// In a cooperative game, requires that all other players except automated opponents have enough points, too. Then they
// win together. Always holds for automated opponents, who need nobody else.
class CoopWinCondition : public IWinCondition {
 public:
  bool DidWin(KavonPlayerEntity& player) const override;
  Steps<ActionPtr> ExtraActions(KavonPlayerEntity* player) const override;
};

// The player wins when the lesson's objective with the ID `objective` is completed. `showScores` says whether the match
// results show the points.
class CompletedObjectiveWinCondition : public IWinCondition {
 public:
  CompletedObjectiveWinCondition(int objective, bool showScores) : objective(objective), showScores(showScores) {}

  bool DidWin(KavonPlayerEntity& player) const override;
  Steps<ActionPtr> ExtraActions(KavonPlayerEntity* player) const override;

 private:
  int objective;
  bool showScores;
};

// A condition that is checked by a function.
class AdHocWinCondition : public IWinCondition {
 public:
  explicit AdHocWinCondition(std::function<bool(KavonPlayerEntity& player)> check) : check(std::move(check)) {}

  bool DidWin(KavonPlayerEntity& player) const override { return check(player); }

 private:
  std::function<bool(KavonPlayerEntity& player)> check;
};

namespace WinConditionUtils {

// Combine two conditions: both, at least one, or exactly one of them must hold. The second isn't checked if the first
// one decides. Or() and XOr() run ExtraActions() of the first condition that holds.
WinConditionPtr And(WinConditionPtr first, WinConditionPtr second);
WinConditionPtr Or(WinConditionPtr first, WinConditionPtr second);
WinConditionPtr XOr(WinConditionPtr first, WinConditionPtr second);

// The win conditions of usual and of cooperative games, unless a scenario sets another one.
WinConditionPtr DefaultWinCondition();
WinConditionPtr CoopWinCondition();

}  // namespace WinConditionUtils

}  // namespace game
