#pragma once

#include "game/rules/first_time_hints.h"
#include "tutorials/tutorials.h"

// What a person is told the first time that it matters, in any match.
//
// The rules tell it each time, in a sequence that carries the hint's key. It is the device that remembers the keys, and
// drops the sequences that it has played before. Computers are told nothing, and neither are people who share a device.
namespace tutorials::TutorialCampaignEmitter {

ActionPtr Tell(FirstTimeHints hint, PlayerEntity& player, const Aim& about);
// Takes away a hint that stays while the player chooses. This has no key: it is played whether the hint was or not.
ActionPtr HideDialog(FirstTimeHints hint, PlayerEntity& player, const Aim&);

}  // namespace tutorials::TutorialCampaignEmitter
