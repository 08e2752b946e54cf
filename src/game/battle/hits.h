#pragma once

#include "game/match/kavon_action.h"

// Determines how many hits each side deals in the battle in progress, and in which order the sides take them.
namespace game {

// The highest face of a die; the lowest is 0.
inline constexpr int MaxRoll = 3;

// Records which player takes the higher die, and the most hits that each side can roll: one for each of its warriors,
// up to MaxRoll.
ActionPtr SetPreRollInfo(KavonMatch& match);

// Rolls the two dice and gives one to each side, and adds the hits that aren't rolled.
class DiceRoll : public KavonAction {
 public:
  using KavonAction::KavonAction;

  // These can lead to first-time hints: a roll was cut to the number of warriors, or the dice were swapped.
  bool wasAttackerCappedRoll = false;
  bool wasDefenderCappedRoll = false;
  bool swappingDiceFavoringAttacker = false;

 private:
  Steps<ActionPtr> execute() override;
  Steps<ActionPtr> throwDice();
  Steps<ActionPtr> countHits();
};

// Deals the hits, first to the attacker, then to the defender. The player class of each side decides which pieces are
// removed.
class PerformBattle : public KavonAction {
 public:
  using KavonAction::KavonAction;

  // Makes the attacker take `hits` hits, which may also be those of an ambush.
  virtual Steps<ActionPtr> RunAttackDamage(int hits);
  // Makes the defender take `hits` hits.
  virtual Steps<ActionPtr> RunDefenderDamage(int hits);

 protected:
  Steps<ActionPtr> execute() override;
};

}  // namespace game
