#pragma once

#include "game/rules/first_time_hints.h"
#include "tutorials/tutorials.h"

// Hints that a player gets the first time that they matter, in any match.
//
// The rules send a hint each time that it matters, in a sequence that carries the hint's key. The client remembers the
// keys on the device, and skips the sequences that it has played before. Computer players get no hints, and neither do
// people who share a device.
namespace tutorials::TutorialCampaignEmitter {

ActionPtr Tell(FirstTimeHints hint, PlayerEntity& player, const Aim& about);
// Hides a hint that stays on the screen while the player chooses. The client always carries this out, even if it has
// skipped the hint.
ActionPtr HideDialog(FirstTimeHints hint, PlayerEntity& player, const Aim&);

}  // namespace tutorials::TutorialCampaignEmitter
