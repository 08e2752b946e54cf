#pragma once

// How far a game has come is never kept in a running action, but as a number: the turn location. Each step looks at it
// first and is left out when it is done, so the same rules play a fresh turn, one that was resumed, and one that was
// taken back. Saved matches hold these numbers, so they never change.
namespace game {

// The turn location of a player. Between the start of a phase and its end, each faction has numbers of its own.
namespace Checkpoints {

inline constexpr int TurnStart = 0;
inline constexpr int ServicesOffer = 3;
inline constexpr int BirdsongCards = 5;  // the window for cards that act at the start of birdsong
inline constexpr int Birdsong = 10;      // the faction takes over
inline constexpr int BirdsongDone = 300;
inline constexpr int Daylight = 310;  // the faction takes over
inline constexpr int DaylightDone = 600;
inline constexpr int Evening = 610;  // the faction takes over, and ends the turn at a number of its own

// Never stored: what every player reads once the game is over. It is past every step, so that all loops end.
inline constexpr int GameOver = 99999;

}  // namespace Checkpoints

// The turn location of the playmat. Between the first two and the last, the factions set up, each with numbers of its
// own; see KavonMatch::NextSetupPlayerTurnNumForFaction().
namespace SetupCheckpoints {

inline constexpr int NotStarted = 0;
inline constexpr int HandsDealt = 1;
inline constexpr int CompleteInOldSaves = 40;
inline constexpr int Complete = 290;

}  // namespace SetupCheckpoints

}  // namespace game
