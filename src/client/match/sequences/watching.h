#pragma once

#include <string>

#include "client/match/match.h"
#include "client/ui/entities/entity_component.h"

// Whether the person at the device acts, or looks on.

namespace client::match {

bool IsComputer(const EntityComponent& player);
// One of the opponents that play by a script. All of them are one side.
bool IsAutomated(const EntityComponent& player);

// A computer has that of its faction, also at a seat that a person has left.
std::string NameOf(const EntityComponent& player);

// Whether the player wins together with whoever holds the device: in one team, or in coalition.
bool IsPartner(const EntityComponent& player);

// Whether the turn on the screen is that of the person who holds the device.
bool IsOwnTurn();

// Whether a pile is the hand of whoever holds the device.
bool IsOwnHand(EntityID pile);

// Whether somebody at the device plays that seat.
bool IsPlayedHere(AccountID account);

}  // namespace client::match
