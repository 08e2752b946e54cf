#pragma once

// The progress of a match is never kept in a running action, but as a number, the turn location. Each step checks it
// first and is skipped if it is already done. So the same code plays a new turn, a resumed one, and one in which steps
// were undone. Saved matches contain these numbers, so they must never change.
namespace game {

// Values of a player's turn location, which says how far the player's turn has come. Each faction has further values
// for the steps of its own phases. In birdsong, for example, they are between 10 and 300.
namespace Checkpoints {

inline constexpr int TurnStart = 0;
inline constexpr int ServicesOffer = 3;
inline constexpr int BirdsongCards = 5;  // the player may use cards that act at the start of birdsong
inline constexpr int Birdsong = 10;      // the faction's own part of birdsong begins
inline constexpr int BirdsongDone = 300;
inline constexpr int Daylight = 310;  // the faction's own part of daylight begins
inline constexpr int DaylightDone = 600;
// The faction's own part of the evening begins. There is no constant for the end of the turn, because its number
// depends on the faction.
inline constexpr int Evening = 610;

// The turn location of every player once the game is over. It is past every step, so that all loops end. It is never
// stored.
inline constexpr int GameOver = 99999;

}  // namespace Checkpoints

// Values of the playmat's turn location, which says how far the set-up of the game has come. Between HandsDealt and
// Complete, the factions set up. Each faction has values of its own for this: see
// KavonMatch::NextSetupPlayerTurnNumForFaction().
namespace SetupCheckpoints {

inline constexpr int NotStarted = 0;
inline constexpr int HandsDealt = 1;
inline constexpr int CompleteInOldSaves = 40;
inline constexpr int Complete = 290;

}  // namespace SetupCheckpoints

}  // namespace game
