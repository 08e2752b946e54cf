#pragma once

#include <optional>
#include <string>

#include "ai/ai.h"
#include "foundation/util/decimal.h"
#include "game/enums.h"

namespace game {
class KavonBoardNode;
class KavonPlayerEntity;
}  // namespace game

// The industrial faction plans one action ahead: the two moves of a march, and the battle that they lead to.
namespace ai::ostrel {

// One move of a march, or none. It stores how many warriors the destination should have afterwards, not how many move.
// So the board shows whether the move has been made.
struct MarchOrders {
  KavonBoardNode* origin = nullptr;
  KavonBoardNode* destination = nullptr;
  int finalAmount = 0;  // the warriors that the destination is to hold afterwards

  bool IsDefined() const { return origin && destination; }
  // Returns how many warriors are still missing in the destination.
  int AmountToMarch(const KavonPlayerEntity& player) const;
  bool OrdersMet(const KavonPlayerEntity& player) const { return AmountToMarch(player) == 0; }

  std::string ToString() const;
};

struct AttackOrders {
  KavonBoardNode* clearing;
  Factions target;

  bool operator==(const AttackOrders&) const = default;
  std::string ToString() const;
};

struct MarchAndAttackPlan {
  std::string label;  // the aim of the plan
  int turn = 0;       // the turn in which the plan was made
  MarchOrders firstMarch;
  MarchOrders secondMarch;
  std::optional<AttackOrders> attack;
  Decimal score;

  // Returns whether the last planned move has been made. If two moves are planned, the first isn't checked, because its
  // warriors may have left again with the second.
  bool MarchOrdersMet(const KavonPlayerEntity& player) const;
  // Returns both plans as one march if they are for the same turn, each has only one move, at most one has an attack,
  // and they have different origins and destinations. Otherwise returns this plan unchanged.
  MarchAndAttackPlan CombinePlans(const MarchAndAttackPlan& other) const;

  std::string ToString() const;
};

}  // namespace ai::ostrel
