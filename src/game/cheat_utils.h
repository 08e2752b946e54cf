#pragma once

#include <functional>
#include <string_view>

#include "engine/actions/action.h"
#include "game/enums.h"

// Cheats that a developer types, and the functions that find a player, a zone or a token by the name typed there. Any
// part of a name is enough, in any letter case. If several names contain it, the first of them counts.
namespace game {

class KavonMatch;
class KavonPlayerEntity;

namespace CheatUtils {

// Returns the action that carries out a cheat in the match, to be run on MatchThread::Cheats:
//
//   card FACTION ZONE NAME   puts a new card into a zone: "card ostrel hand ambushfox"
//   drop FACTION ZONE        takes the first card of a zone out of the game
//   token NAME CLEARING      moves a token to a clearing: "token keep 3"
//
// Throws std::invalid_argument for any other line, and for one that names something that doesn't exist. But an unknown
// zone stands for the hand.
ActionPtr ReadCheat(KavonMatch& match, std::string_view line);

// Returns the player of the faction with this name, or nullptr.
KavonPlayerEntity* GetPlayerForFactionString(const KavonMatch& match, std::string_view text);

// Returns the player's zone with this name, or the shared deck for "deck". If there is no zone with this name in the
// game, returns the hand. Throws std::invalid_argument if the zone exists in the game, but this player has no such
// zone.
Entity& GetZoneForString(KavonPlayerEntity& player, std::string_view text);

// Returns the token called "sympathy", "keep", "wood" or "tradepost", or nullptr if there is none. The keep may be
// anywhere. For the other names, this returns the next token in the supply. `suit` is the suit of the trade post;
// Suits::Invalid allows any suit.
Entity* GetTokenForString(const KavonMatch& match, std::string_view text, Suits suit = Suits::Invalid);

// A function that a cheat calls for each card that it has put into a zone, or taken out of it. If the zone holds the
// difficulty and trait cards of an automated opponent, the functions below return a hook that updates the opponent. For
// any other zone, they return an empty function.
using CardHook = std::function<void(Entity& card)>;
CardHook GetOnCreateForZone(KavonPlayerEntity& player, const Entity& zone);
CardHook GetOnRemoveForZone(KavonPlayerEntity& player, const Entity& zone);

}  // namespace CheatUtils

}  // namespace game
