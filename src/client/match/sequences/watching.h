#pragma once

#include <optional>
#include <string>

#include "client/match/match.h"
#include "client/ui/entities/entity_component.h"

// Who plays at this device, and who only watches.

namespace client::match {

bool IsComputer(const EntityComponent& player);
// Returns whether the player is an opponent that plays by a script. In a cooperative match, all of these are one team.
bool IsAutomated(const EntityComponent& player);

// Returns the name to show. A computer player has the name of its faction, even if it has taken over the seat of a
// person.
std::string NameOf(const EntityComponent& player);

// Returns whether `player` wins together with the player who holds the device, as a member of one team or a coalition.
bool IsPartner(const EntityComponent& player);

// Returns how the player's faction stands to the wanderer who holds the device: 0 is hostile, and above 3 allied.
// Returns nullopt if no wanderer holds the device, or if `player` is another wanderer.
std::optional<int> RelationshipTo(const EntityComponent& player);

// Whether the turn on the screen is that of the person who holds the device.
bool IsOwnTurn();

// Whether a pile is the hand of whoever holds the device.
bool IsOwnHand(EntityID pile);

// Returns whether a person at this device plays the seat of `account`.
bool IsPlayedHere(AccountID account);

}  // namespace client::match
