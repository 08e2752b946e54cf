#pragma once

#include <optional>

#include "engine/actions/action.h"
#include "game/game.h"

// The progress of a battle. The record of the battle (CombatInfo) has two numbers for it: a server phase and a display
// phase. Saved games and clients rely on the values of both.
namespace game {

class KavonMatch;

// The server phase is the next step of a battle. If the match is interrupted, the battle is resumed at this step.
namespace ServerPhases {

inline constexpr int None = 0;  // there is no battle
inline constexpr int ChooseAllies = 100;
inline constexpr int PayBattleCosts = 110;
inline constexpr int OfferAmbush = 120;
inline constexpr int OfferCounterAmbush = 121;
inline constexpr int DiscardAmbush = 122;
inline constexpr int AmbushDamage = 123;
inline constexpr int EnlistWarden = 124;
inline constexpr int DiceRoll = 130;
inline constexpr int AttackerInterrupts = 140;
inline constexpr int DefenderInterrupts = 141;
inline constexpr int AttackerDamage = 150;
inline constexpr int DefenderDamage = 151;

}  // namespace ServerPhases

// What the scene of the battle shows.
namespace DisplayPhases {

inline constexpr int None = 0;
inline constexpr int Started = 1;
inline constexpr int AmbushSelection = 2;
inline constexpr int Fight = 3;
inline constexpr int InterruptsSelection = 4;
inline constexpr int DamageAllocation = 5;

}  // namespace DisplayPhases

// Returns the server phase of the battle in progress, or ServerPhases::None if there is none.
int CurrentBattlePhase(const KavonMatch& match);

struct BattlePhase {
  std::optional<int> display;
  std::optional<int> server;
};
// Moves the battle to another phase, and saves the game:
//
//   co_yield SetBattlePhase(match, {.server = ServerPhases::DiceRoll});
ActionPtr SetBattlePhase(KavonMatch& match, BattlePhase phase);

// Writes the record of the battle after it was changed in place, and saves the game.
ActionPtr WriteBattle(KavonMatch& match);
// Replaces the record of the battle with an empty one, as it is between battles, and saves the game.
ActionPtr ForgetBattle(KavonMatch& match);

}  // namespace game
