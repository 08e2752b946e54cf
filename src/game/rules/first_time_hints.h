#pragma once

#include <functional>
#include <string_view>

#include "engine/actions/action.h"
#include "game/game.h"

namespace engine {
class PlayerEntity;
}

namespace game {

// Hints that a person gets the first time that they matter.
enum class FirstTimeHints {
  MartialLaw,
  WarriorSupply,
  BaseRemoved,
  FiveSupporters,
  FirstLostSympathy,
  OutrageSeeHand,
  NoRoosts,
  FirstLostGarden,
  NoItemToCraft,
  FirstTimeDiscarding,
  FirstScoredBattleVP,
  FirstRollCappedByWarriors,
  FirstDieSwap,
  FirstDefenselessEnemy,
  MoveToKeepArea,
  WendrikSelect,
  WendrikDefenseless,
  WendrikItemAcquire,
  WendrikAlly,
  WendrikAllyAttack,
  WendrikFirstTimeRevoltDamage,
  WendrikFirstTimeExploreChoice,
  WendrikRepairBrokenItem,
  WendrikSlipWarning,
  BuyEbblingServices,
  TwoWendrikInformation,
};

// clang-format off
// By these names a device remembers which hints it has shown, so they must never change.
inline constexpr std::string_view FirstTimeHintKeys[] = {
    "MartialLaw", "WarriorSupply", "BaseRemoved", "FiveSupporters", "FirstLostSympathy", "OpenOutrageHand{0}",
    "NoRoosts", "FirstLostGarden", "NoItemToCraft", "FirstTimeDiscarding", "FirstScoredBattleVP",
    "FirstRollCappedByWarriors", "FirstDieSwap", "FirstDefenselessEnemy", "MoveToKeep", "WendrikSelect",
    "WendrikDefenseless", "TeaPot", "CoinStack", "WendrikAlly", "WendrikAllyAttack", "WendrikFirstTimeRevoltDamage",
    "WendrikFirstTimeExploreChoice", "WendrikRepairBrokenItem", "WendrikSlipWarning", "BuyFirstEbblingService",
    "TwoWendrikInformation"};
// clang-format on

// Shows a hint to a player, unless it was shown before: `co_yield FirstTimeHint(FirstTimeHints::NoRoosts, player);`. If
// the hint is about a clearing, an item or another player, pass that as `about`.
ActionPtr FirstTimeHint(FirstTimeHints hint, PlayerEntity& player, Aim about = {});
// Takes away a hint that stays on the screen while the player chooses.
ActionPtr HideFirstTimeHint(FirstTimeHints hint, PlayerEntity& player);

// The two functions that show and hide the hints. RegisterTutorials() sets them when the program starts. If they are
// empty, no hints are shown.
using HintTeller = std::function<ActionPtr(FirstTimeHints hint, PlayerEntity& player, const Aim& about)>;
inline HintTeller tellFirstTimeHint;
inline HintTeller hideFirstTimeHint;

}  // namespace game
