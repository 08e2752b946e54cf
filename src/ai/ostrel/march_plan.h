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

// One move, or none. It names the goal rather than the step, so the board tells whether it has been made.
struct MarchOrders {
  KavonBoardNode* origin = nullptr;
  KavonBoardNode* destination = nullptr;
  int finalAmount = 0;  // the warriors that the destination is to hold afterwards

  bool IsDefined() const { return origin && destination; }
  // The warriors that are still missing there.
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
  std::string label;  // its aim
  int turn = 0;       // in which it was made
  MarchOrders firstMarch;
  MarchOrders secondMarch;
  std::optional<AttackOrders> attack;
  Decimal score;

  // Only the last move is looked at: it may have taken away what the first one brought.
  bool MarchOrdersMet(const KavonPlayerEntity& player) const;
  // Two plans of one move each fill one march, if they don't get in each other's way. Else this plan as it is.
  MarchAndAttackPlan CombinePlans(const MarchAndAttackPlan& other) const;

  std::string ToString() const;
};

}  // namespace ai::ostrel
