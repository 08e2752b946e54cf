#pragma once

#include <string_view>

#include "game/enums.h"

namespace engine {
class Entity;
}

// Finds what a developer names in a cheat command. Any part of a word is enough, in any letter case; where it is part
// of several, the first one counts.
namespace game {

class KavonMatch;
class KavonPlayerEntity;

namespace CheatUtils {

// The player of a faction, by the name of the faction; or none.
KavonPlayerEntity* GetPlayerForFactionString(const KavonMatch& match, std::string_view text);

// A zone of the player, or the common deck. Any text that names no zone stands for the hand. A zone that the player
// doesn't have is an error: std::invalid_argument is thrown.
Entity& GetZoneForString(KavonPlayerEntity& player, std::string_view text);

// "sympathy", "keep", "wood" or "tradepost": the keep wherever it is, of the others the next one of the supply; or
// none. Without a suit, a trade post may have any.
Entity* GetTokenForString(const KavonMatch& match, std::string_view text, Suits suit = Suits::Invalid);

}  // namespace CheatUtils

}  // namespace game
