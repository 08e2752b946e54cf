#pragma once

// Numbers of the rules that computer players or screens have to know as well.
namespace game {

// In a clearing with this many warriors of one other faction, the insurgents pay more for sympathy.
inline constexpr int WarriorsForMartialLaw = 3;
// How many items a wanderer refreshes in birdsong, and how many more for each tea pot.
inline constexpr int ItemsRefreshed = 3, RefreshesPerTeaPot = 2;
// The number of clearings that count as the north. On both maps, they are the first ones.
inline constexpr int NorthernClearings = 4;

}  // namespace game
