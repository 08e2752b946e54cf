#pragma once

#include "game/enums.h"

namespace game {

class KavonPlayerEntity;

// Whether two players win together: in coalition, or in one team. Nobody is their own partner.
bool ArePartners(const KavonPlayerEntity& player, const KavonPlayerEntity& other);
// The same with whoever plays that faction, if anybody does.
bool ArePartners(const KavonPlayerEntity& player, Factions other);

}  // namespace game
