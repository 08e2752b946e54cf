#pragma once

#include <functional>
#include <string_view>

#include "engine/actions/action.h"
#include "game/enums.h"

// Cheats, which a developer types, and what they find by its name. Any part of a word is enough, in any letter case;
// where it is part of several, the first one counts.
namespace game {

class KavonMatch;
class KavonPlayerEntity;

namespace CheatUtils {

// What a line does to the match that is being played, on its thread for cheats:
//
//   card FACTION ZONE NAME   puts a new card into a zone: "card ostrel hand ambushfox"
//   drop FACTION ZONE        takes the first card of a zone out of the game
//   token NAME CLEARING      fetches a token to a clearing: "token keep 3"
//
// Any other line, or one that names what isn't there, is an error: std::invalid_argument is thrown.
ActionPtr ReadCheat(KavonMatch& match, std::string_view line);

// The player of a faction, by the name of the faction; or none.
KavonPlayerEntity* GetPlayerForFactionString(const KavonMatch& match, std::string_view text);

// A zone of the player, or the common deck. Any text that names no zone stands for the hand. A zone that the player
// doesn't have is an error: std::invalid_argument is thrown.
Entity& GetZoneForString(KavonPlayerEntity& player, std::string_view text);

// "sympathy", "keep", "wood" or "tradepost": the keep wherever it is, of the others the next one of the supply; or
// none. Without a suit, a trade post may have any.
Entity* GetTokenForString(const KavonMatch& match, std::string_view text, Suits suit = Suits::Invalid);

// What a cheat calls for each card that it has put into a zone, or taken out of it. Only the personality of an
// automated opponent has to be told; for any other zone there is nothing to call.
using CardHook = std::function<void(Entity& card)>;
CardHook GetOnCreateForZone(KavonPlayerEntity& player, const Entity& zone);
CardHook GetOnRemoveForZone(KavonPlayerEntity& player, const Entity& zone);

}  // namespace CheatUtils

}  // namespace game
