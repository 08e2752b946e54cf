/*
 * Tells from the board whether a planned march has been made, and merges two plans of one move
 * each. Progress isn't recorded: a plan asks its last defined move, which compares its goal with
 * the warriors now present. Merging returns a new plan and leaves both inputs unchanged.
 */
#include "ai/ostrel/march_plan.h"

#include <fmt/format.h>

#include <algorithm>

#include "foundation/util/text.h"
#include "game/board/kavon_board.h"
#include "game/board/piece_counts.h"

namespace ai::ostrel {

int MarchOrders::AmountToMarch(const KavonPlayerEntity& player) const {
  // With a goal of 5 and 3 warriors present, 2 are missing. A surplus or an unset destination
  // gives 0, so an empty order counts as met.
  return destination ? std::max(finalAmount - PlayerWarriors(*destination, player), 0) : 0;
}

std::string MarchOrders::ToString() const {
  return fmt::format("[[MOVE FROM {} TO {} FOR {}]]", origin ? origin->ToString() : "[No Origin]",
                     destination ? destination->ToString() : "[No Destination]", finalAmount);
}

std::string AttackOrders::ToString() const {
  return fmt::format("[[ATTACK {} AT {}]]", TextOf(target), clearing->ToString());
}

bool MarchAndAttackPlan::MarchOrdersMet(const KavonPlayerEntity& player) const {
  return (secondMarch.IsDefined() ? secondMarch : firstMarch).OrdersMet(player);
}

MarchAndAttackPlan MarchAndAttackPlan::CombinePlans(const MarchAndAttackPlan& other) const {
  const auto isOneMove = [](const MarchAndAttackPlan& plan) {
    return plan.firstMarch.IsDefined() && !plan.secondMarch.IsDefined();
  };
  const bool clash = firstMarch.origin == other.firstMarch.origin ||
                     firstMarch.destination == other.firstMarch.destination || (attack && other.attack);
  if (turn != other.turn || !isOneMove(*this) || !isOneMove(other) || clash) return *this;
  // This plan's move comes first. The score is the higher one, not the sum: 7 and 4 give 7.
  return {.label = label + "+" + other.label,
          .turn = turn,
          .firstMarch = firstMarch,
          .secondMarch = other.firstMarch,
          .attack = attack ? attack : other.attack,
          .score = std::max(score, other.score)};
}

std::string MarchAndAttackPlan::ToString() const {
  return fmt::format("{} on {}: {} -> {} -> {}", label, turn, firstMarch.ToString(), secondMarch.ToString(),
                     attack ? attack->ToString() : "[No Attack]");
}

}  // namespace ai::ostrel
