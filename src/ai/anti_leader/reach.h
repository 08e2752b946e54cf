#pragma once

#include <functional>
#include <vector>

#include "ai/ai.h"
#include "game/board/kavon_board.h"
#include "game/entities/kavon_player_entity.h"

namespace ai {

// Where a player can strike this turn. It is found once for a question, and holds until the board changes.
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

  // Whether the player could attack anybody there now.
  bool CanAttackIn(const Entity& clearing) const;
  // Whether it could attack the target in one of these clearings: now, or after a move to where it has no troop yet.
  bool CanAttackTarget(const KavonPlayerEntity& target, const Clearings& among) const;
  bool CanMoveToTarget(const KavonPlayerEntity& target, const Clearings& among) const;
  // The first of the largest troops next to a clearing that can move; an empty one when there is none.
  Troop LargestNeighbor(const Entity& clearing) const;

 private:
  std::vector<Troop> troops;
};

// Whether the faction of the decree has a card of that very suit for a battle.
bool HasBattleCardFor(const KavonPlayerEntity& player, Suits suit);

}  // namespace ai
