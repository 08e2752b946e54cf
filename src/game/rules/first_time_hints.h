#pragma once

#include <functional>
#include <string_view>

#include "engine/actions/action.h"
#include "game/game.h"

namespace engine {
class PlayerEntity;
}

namespace game {

// What a person is told the first time that it matters.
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
// By these names a device remembers what it has told, so none may ever change.
inline constexpr std::string_view FirstTimeHintKeys[] = {
    "MartialLaw", "WarriorSupply", "BaseRemoved", "FiveSupporters", "FirstLostSympathy", "OpenOutrageHand{0}",
    "NoRoosts", "FirstLostGarden", "NoItemToCraft", "FirstTimeDiscarding", "FirstScoredBattleVP",
    "FirstRollCappedByWarriors", "FirstDieSwap", "FirstDefenselessEnemy", "MoveToKeep", "WendrikSelect",
    "WendrikDefenseless", "TeaPot", "CoinStack", "WendrikAlly", "WendrikAllyAttack", "WendrikFirstTimeRevoltDamage",
    "WendrikFirstTimeExploreChoice", "WendrikRepairBrokenItem", "WendrikSlipWarning", "BuyFirstEbblingService",
    "TwoWendrikInformation"};
// clang-format on

// Tells a player, unless that has happened before: `co_yield FirstTimeHint(FirstTimeHints::NoRoosts, player);`. Some
// hints are about something: a clearing, an item, another player.
ActionPtr FirstTimeHint(FirstTimeHints hint, PlayerEntity& player, Aim about = {});
// Takes away a hint that stays on the screen while the player chooses.
ActionPtr HideFirstTimeHint(FirstTimeHints hint, PlayerEntity& player);

// Make and hide the hints. The lessons set these when the program starts; without them, nobody is told anything.
using HintTeller = std::function<ActionPtr(FirstTimeHints hint, PlayerEntity& player, const Aim& about)>;
inline HintTeller tellFirstTimeHint;
inline HintTeller hideFirstTimeHint;

}  // namespace game
