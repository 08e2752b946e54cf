#pragma once

#include <functional>
#include <memory>

#include "engine/actions/action.h"
#include "game/game.h"

namespace game {

class KavonPlayerEntity;

// Unless the settings of the match or of a seat say otherwise.
constexpr int UsualScoreToWin = 30;

// Whether a player has won. Conditions keep nothing of a match, so players and matches may share them. A scenario gives
// a player another one than all have by KavonPlayerEntity::altWinCondition, also when it is resumed.
class IWinCondition {
 public:
  virtual ~IWinCondition() = default;

  // As of now.
  virtual bool DidWin(KavonPlayerEntity& player) const = 0;
  // What runs before a player who did is declared the winner.
  virtual Steps<ActionPtr> ExtraActions(KavonPlayerEntity*) const { co_return; }
};
using WinConditionPtr = std::shared_ptr<const IWinCondition>;

// Enough points. Whoever has activated a dominance card can't win by them.
class ScoreWinCondition : public IWinCondition {
 public:
  bool DidWin(KavonPlayerEntity& player) const override;
};

// Dominance at the start of the player's turn. The log tells of it: the points don't.
class DominanceCoalitionWinCondition : public IWinCondition {
 public:
  bool DidWin(KavonPlayerEntity& player) const override;
  Steps<ActionPtr> ExtraActions(KavonPlayerEntity* player) const override;
};

// In a cooperative game: that all persons on the player's side have enough points. They win together. Automated
// opponents need nobody else.
class CoopWinCondition : public IWinCondition {
 public:
  bool DidWin(KavonPlayerEntity& player) const override;
  Steps<ActionPtr> ExtraActions(KavonPlayerEntity* player) const override;
};

// An objective of a lesson, by its id. The results may leave out the points.
class CompletedObjectiveWinCondition : public IWinCondition {
 public:
  CompletedObjectiveWinCondition(int objective, bool showScores) : objective(objective), showScores(showScores) {}

  bool DidWin(KavonPlayerEntity& player) const override;
  Steps<ActionPtr> ExtraActions(KavonPlayerEntity* player) const override;

 private:
  int objective;
  bool showScores;
};

// Whatever a function tells of a player.
class AdHocWinCondition : public IWinCondition {
 public:
  explicit AdHocWinCondition(std::function<bool(KavonPlayerEntity& player)> check) : check(std::move(check)) {}

  bool DidWin(KavonPlayerEntity& player) const override { return check(player); }

 private:
  std::function<bool(KavonPlayerEntity& player)> check;
};

namespace WinConditionUtils {

// Both; either; exactly one of them. The second isn't asked where the first decides. Of two that could do, the first
// that holds brings its extra actions.
WinConditionPtr And(WinConditionPtr first, WinConditionPtr second);
WinConditionPtr Or(WinConditionPtr first, WinConditionPtr second);
WinConditionPtr XOr(WinConditionPtr first, WinConditionPtr second);

// What wins a game, and a cooperative one, unless a scenario says otherwise.
WinConditionPtr DefaultWinCondition();
WinConditionPtr CoopWinCondition();

}  // namespace WinConditionUtils

}  // namespace game
