#pragma once

#include "game/match/kavon_action.h"

// The arithmetic of the battle in progress: how many hits each side deals, and in which order they fall.
namespace game {

// The highest face of a die; the lowest is 0.
inline constexpr int MaxRoll = 3;

// Notes down who takes the higher die, and that neither side rolls more hits than it has warriors.
ActionPtr SetPreRollInfo(KavonMatch& match);

// Rolls the two dice and gives one to each side, and adds the hits that aren't rolled.
class DiceRoll : public KavonAction {
 public:
  using KavonAction::KavonAction;

  // What a beginner may have to be told afterwards.
  bool wasAttackerCappedRoll = false;
  bool wasDefenderCappedRoll = false;
  bool swappingDiceFavoringAttacker = false;

 private:
  Steps<ActionPtr> execute() override;
  Steps<ActionPtr> throwDice();
  Steps<ActionPtr> countHits();
};

// Deals the hits: first to the attacker, then to the defender. Which pieces fall is up to their seat.
class PerformBattle : public KavonAction {
 public:
  using KavonAction::KavonAction;

  // The attacker takes so many hits, which may be those of an ambush.
  virtual Steps<ActionPtr> RunAttackDamage(int hits);
  // The defender does.
  virtual Steps<ActionPtr> RunDefenderDamage(int hits);

 protected:
  Steps<ActionPtr> execute() override;
};

}  // namespace game
