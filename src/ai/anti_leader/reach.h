#pragma once

#include <functional>
#include <vector>

#include "ai/ai.h"
#include "game/board/kavon_board.h"
#include "game/entities/kavon_player_entity.h"

namespace ai {

// Where a player can attack this turn. Create it for each question, because it becomes wrong when the board changes.
class Reach {
 public:
  explicit Reach(KavonPlayerEntity& source);

  using Clearings = std::function<bool(const Entity& clearing)>;
  struct Troop {
    KavonBoardNode* node = nullptr;
    int warriors = 0;
  };

  KavonPlayerEntity& source;
  const std::vector<Entity*> battleTargets;

  // Returns whether the player could attack anybody in the clearing now, without moving first.
  bool CanAttackIn(const Entity& clearing) const;
  // Returns whether the player could attack `target` now, in a clearing for which `among` returns true.
  bool CanAttackTarget(const KavonPlayerEntity& target, const Clearings& among) const;
  // Returns whether the player could attack `target` after a move to a clearing for which `among` returns true.
  // Clearings in which the player already has a troop don't count.
  bool CanMoveToTarget(const KavonPlayerEntity& target, const Clearings& among) const;
  // Returns the largest troop that can move and is next to the clearing; of equal ones, the first. Returns an empty
  // troop if there is none.
  Troop LargestNeighbor(const Entity& clearing) const;

 private:
  std::vector<Troop> troops;
};

// Returns whether the player's decree has a battle card of exactly this suit. Only one faction has a decree.
bool HasBattleCardFor(const KavonPlayerEntity& player, Suits suit);

}  // namespace ai
