#pragma once

// Numbers of the rules that computer players and screens have to know as well.
namespace game {

// So many warriors of one other faction make sympathy dearer.
inline constexpr int WarriorsForMartialLaw = 3;
// What a wanderer refreshes in birdsong.
inline constexpr int ItemsRefreshed = 3, RefreshesPerTeaPot = 2;
// Those of the top row, which are the first of both maps.
inline constexpr int NorthernClearings = 4;

}  // namespace game
